/*
 * Checks the tree of patterns against the router's own matching: every screen is reached by its
 * own path, typed paths lead to the expected pattern, and a group gives way to the screen at the
 * same path.
 */
import { expect, test } from 'vitest';
import { matchPatterns, patternOf, type RoutePattern, routePatterns } from './route-patterns.ts';

const all = (patterns: RoutePattern[]): RoutePattern[] => patterns.flatMap((one) => [one, ...all(one.children ?? [])]);

test('every screen stands in the tree once, and its own path leads to it', () => {
  const entries = all(routePatterns).filter(({ screen }) => screen);
  const screens = entries.map(({ screen }) => screen);
  expect(screens).toEqual([...new Set(screens)]);
  // A full path still holds names such as `:id`. The router takes that text as the parameter's
  // value, so it can be matched like a typed path.
  const isFound = ({ fullPath, screen }: RoutePattern) =>
    matchPatterns(fullPath)?.some(({ route }) => route.screen === screen);
  expect(entries.filter((entry) => !isFound(entry))).toEqual([]);
});

test.each([
  ['/', '/'],
  ['/home', '/home'],
  ['/HOME/', '/home'],
  ['/home/more', undefined],
  ['/protocol/runsheets/64b7', '/protocol/runsheets/:id'],
  ['/parts/part-create-multi', '/parts/part-create-multi'],
  ['/issue-manager/importissue', '/issue-manager/importIssue'],
  ['/templates/packages/create', '/templates/packages/create'],
  ['/system/server-data/data-overview/tyres/create', '/system/server-data/data-overview/tyres/create'],
  ['/specifications/chassis-specs', '/specifications/chassis-specs'],
  ['/admin/event-manager/events/edit', '/admin/event-manager/events/edit'],
  ['/specifications/chassis-specs/7/custom-specs/8', '/specifications/chassis-specs/:id/custom-specs/:customSpecId'],
])('%s is %s', (path, pattern) => expect(patternOf(path)).toBe(pattern));

// `/chat` has two entries, the group and its empty child with the screen; `chassis-specs` has only
// the group.
test('a screen of its own wins over the segment that groups it', () => {
  expect(matchPatterns('/chat')?.at(-1)?.route.screen).toBe('/chat/');
  expect(matchPatterns('/specifications/chassis-specs')?.at(-1)?.route.screen).toBeUndefined();
});
