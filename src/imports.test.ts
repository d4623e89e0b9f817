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

const AREAS = layerOf('src/runs/run-tree.ts');

/** The areas, from the lowest up. What a lower one opens of a higher one, a registry loads by `import()`. */
const areas = [
  ...[
    'teamwork',
    'specifications',
    'workspace',
    'runs',
    'championship',
    'setup',
    'parts',
    'analysis',
    'weather',
    'bop',
    'reports',
    'simulation',
    'system',
    'planning',
    'jobs',
    'issues',
    'tyres',
    'runsheet',
    'dashboard',
  ],
  'profile',
];
const areaOf = (file: string) => areas.indexOf(file.split('/')[1]);

test('imports point from the areas down to the base of the frame, and from each area to lower ones', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .map((file) => `src/${file.replaceAll(sep, '/')}`)
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|^src\/api\/generated\//.test(file));
  const wrong = files.flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(/(from |import |import\()'(\.[^']+)'/g)]
      .map(([, how, target]) => ({ isLazy: how === 'import(', target: posix.join(posix.dirname(file), target) }))
      .filter(({ isLazy, target }) =>
        layerOf(target) === AREAS && layerOf(file) === AREAS
          ? !isLazy && areaOf(target) > areaOf(file)
          : layerOf(target) > layerOf(file),
      )
      .map(({ target }) => `${file} -> ${target}`),
  );
  expect(files.length).toBeGreaterThan(0);
  expect(files.filter((file) => layerOf(file) === AREAS && areaOf(file) < 0)).toEqual([]);
  expect(wrong).toEqual([]);
});
