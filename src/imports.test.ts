import { readdirSync, readFileSync } from 'node:fs';
import { posix, sep } from 'node:path';
import { expect, test } from 'vitest';

/** From the lowest up: a file imports from its own layer and from those before it. */
const layers = [
  /^src\/frame\/base\//,
  /^src\/api\//,
  /^src\/domain\//,
  /^src\/ui\//,
  /^src\/frame\/(?!routes\.tsx)/,
  /^src\/records\//,
  /^src\/(?!frame\/)[^/]+\//, // the areas
  /^src\/frame\/routes\.tsx/,
  /^src\/main\.tsx/,
];
const layerOf = (file: string) => layers.findIndex((layer) => layer.test(file));

test('imports point from the areas down to the base of the frame', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .map((file) => `src/${file.replaceAll(sep, '/')}`)
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|^src\/api\/generated\//.test(file));
  const wrong = files.flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(/(?:from |import |import\()'(\.[^']+)'/g)]
      .map(([, target]) => posix.join(posix.dirname(file), target))
      .filter((target) => layerOf(target) > layerOf(file))
      .map((target) => `${file} -> ${target}`),
  );
  expect(files.length).toBeGreaterThan(0);
  expect(wrong).toEqual([]);
});
