import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { posix } from 'node:path';
import { expect, test } from 'vitest';

/** An address of the page begins with "/". */
const isPath = (word: string) =>
  /^\w[\w.-]*(\/[\w.-]+)*\/?$/.test(word) && /\/|\.(css|graphql|js|json|md|mjs|tsx?)$/.test(word);

/** The files and folders that a page names, each with the places where its readers look for it. */
function namedIn(page: string): { name: string; places: string[] }[] {
  const text = readFileSync(page, 'utf8');
  const links = [...text.matchAll(/\]\(([^):#]+)\)/g)].map(([, link]) => link);
  // Folders of whoever uses the program begin so.
  const codes = [...text.matchAll(/`([^`]+)`/g)].map(([, code]) => code).filter((code) => !/^[~%]/.test(code));
  const words = codes.flatMap((code) => code.split(/\s+/)).filter(isPath);
  return [
    ...links.map((link) => ({ name: `${page}: ${link}`, places: [posix.join(posix.dirname(page), link)] })),
    ...words.map((word) => ({ name: `${page}: ${word}`, places: [word, `src/${word}`] })),
  ];
}

test('every file and folder that README and docs name is there', () => {
  const pages = readdirSync('docs').filter((name) => name.endsWith('.md'));
  const named = ['README.md', ...pages.map((name) => `docs/${name}`)].flatMap(namedIn);
  const missing = named.filter(({ places }) => !places.some((place) => existsSync(place)));
  expect(missing.map(({ name }) => name)).toEqual([]);
  expect(named.length).toBeGreaterThan(pages.length);
});
