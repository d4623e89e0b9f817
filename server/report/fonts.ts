import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';

interface Face {
  css: string;
  ranges: [first: number, last: number][];
}

let faces: Face[] | undefined;

/** The program's typeface, in files for a part of the alphabet each. */
function readFaces(): Face[] {
  const { resolve } = createRequire(import.meta.url);
  return ['standard.css', 'standard-italic.css'].flatMap((name) => {
    const path = resolve(`@fontsource-variable/ibm-plex-sans/${name}`);
    const all = readFileSync(path, 'utf8').match(/@font-face\s*\{[^}]+\}/g) ?? [];
    return all.map((css) => {
      const file = /url\((.+?)\)/.exec(css)?.[1] ?? '';
      const font = readFileSync(join(dirname(path), file)).toString('base64');
      const range = /unicode-range:\s*([^;}]+)/.exec(css)?.[1] ?? 'U+0-10FFFF';
      return {
        css: css.replace(file, `data:font/woff2;base64,${font}`),
        ranges: range.split(',').map((part) => {
          const [first, last = first] = part.trim().slice(2).split('-');
          return [Number.parseInt(first, 16), Number.parseInt(last, 16)];
        }),
      };
    });
  });
}

/** The typeface with all letters of a text, so that names look alike on every machine and on paper. */
export function fontsFor(text: string): string {
  faces ??= readFaces();
  const codes = [...new Set(text)].map((character) => character.codePointAt(0) ?? 0);
  return faces
    .filter(({ ranges }) => codes.some((code) => ranges.some(([first, last]) => code >= first && code <= last)))
    .map(({ css }) => css)
    .join('\n');
}
