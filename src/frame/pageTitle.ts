/*
 * Builds the window title from the current path. The path becomes its route pattern, the longest
 * menu entry that leads it gives name and area, and what the pattern has beyond that entry names
 * the screen. The hook writes the result after each change of path.
 */
import { upperFirst, words } from 'es-toolkit';
import { useEffect } from 'react';
import { useLocation } from 'react-router';
import { patternOf } from './base/route-patterns.ts';
import { version } from './base/version.ts';
import { menuTitleEntries } from './menuRules.ts';

const segments = (path: string) => path.split('/').filter(Boolean);
const startCase = (segment: string) => words(segment).map(upperFirst).join(' ');

/** The menu's words for a path, from the screen to its area: "Run Sheet - Protocol". */
export function pageName(path: string) {
  const pattern = segments(patternOf(path) ?? path);
  if (pattern.length === 0) return 'Home';
  // Equally long entries go to the later one, because of >=. With no match the empty seed stays,
  // so all of the pattern counts as rest.
  const entry = menuTitleEntries()
    .map((one) => ({ ...one, own: segments(one.path) }))
    .filter(({ own }) => own.length > 0 && own.every((segment, i) => segment === pattern[i]))
    .reduce<{ own: string[]; name?: string; section?: string }>(
      (best, one) => (one.own.length >= best.own.length ? one : best),
      { own: [] },
    );
  const rest = pattern.slice(entry.own.length).filter((segment) => !segment.startsWith(':') && segment !== '*');
  const names = [startCase(rest.at(-1) ?? ''), entry.name, entry.section].filter(Boolean);
  // The Set keeps a screen named like its entry from showing the word twice.
  return [...new Set(names)].join(' - ') || 'Home';
}

export const pageTitle = (path: string) => `${pageName(path)} | VELMORA ${version}`;

/** Keeps the window's title in step with the path. */
export function usePageTitle() {
  const { pathname } = useLocation();
  useEffect(() => {
    document.title = pageTitle(pathname);
  }, [pathname]);
}
