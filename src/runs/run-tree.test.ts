/*
 * Builds small lists of runs, groups them into a tree by event, session and contestant, and
 * compares the labels on the way down to each run.
 */
import { expect, test } from 'vitest';
import { groupSheetsForTree, type RunTreeEntry } from './run-tree.ts';

/**
 * `NRun` is 2 throughout, so "Run 3 (2)" shows `NRunTiming` first and `NRun` in brackets.
 */
const run = (_id: string, event: string, startNumber: string, NRunTiming: number, info?: string) => ({
  _id,
  NRun: 2,
  NRunTiming,
  info,
  contestant: { _id: `c${startNumber}`, startNumber },
  session: { _id: `${event} FP1`, shortName: 'FP1', tSessionStart: event, event: { _id: event, name: event } },
});
const levels = ['session.event', 'session', 'contestant'] as const;
/**
 * Gives one line for each leaf, with the labels above it in front; an entry with children has no
 * line of its own.
 */
const flat = (entries: RunTreeEntry[]): string[] =>
  entries.flatMap(({ label, children }) => (children ? flat(children).map((rest) => `${label} / ${rest}`) : label));

test('runs of several events stand under their events', () => {
  const runs = [run('r1', 'Spa', '9', 1), run('r2', 'Spa', '10', 3), run('r3', 'Imola', '9', 1)];
  // The order isn't that of the input: Imola came last and stands first, and #10 stands before #9.
  expect(flat(groupSheetsForTree(runs, levels))).toEqual([
    'Imola / FP1 / #9 / Run 1 (2)',
    'Spa / FP1 / #10 / Run 3 (2)',
    'Spa / FP1 / #9 / Run 1 (2)',
  ]);
});

test("last year's event is told from this year's of the same name", () => {
  const of = (_id: string, season: string) => {
    const { session, ...rest } = run(_id, season, '7', 1);
    const event = { _id: season, name: 'Spa', season: { name: season, raceSeries: { name: 'GT' } } };
    return { ...rest, session: { ...session, event } };
  };
  // Both events are called Spa, so the series and season in the label are what tells them apart.
  expect(flat(groupSheetsForTree([of('r1', '2026'), of('r2', '2027')], levels))).toEqual([
    'GT 2026 Spa / FP1 / #7 / Run 1 (2)',
    'GT 2027 Spa / FP1 / #7 / Run 1 (2)',
  ]);
});

test('with a single event its level is left out, and the info shows', () => {
  const tree = groupSheetsForTree([run('r1', 'Spa', '7', 1, 'x'.repeat(31)), run('r2', 'Spa', '7', 2)], levels, true);
  // An info of 31 characters is cut to 30 and gets three dots. Without an info the label ends in a
  // blank.
  expect(flat(tree)).toEqual([`FP1 / #7 / Run 1 (${'x'.repeat(30)}...)`, 'FP1 / #7 / Run 2 ']);
  // The value of a contestant's entry joins the session's id and its own, which keeps the same car
  // apart in two sessions.
  expect(tree[0].children?.[0].value).toBe('Spa FP1-c7');
});
