/*
 * Checks how runs and simulation results get their colours and runs their numbers. Small builders
 * make maps with just the fields needed, and the outcomes are compared as lists or maps of
 * colours. Several tests feed a result back in and use `toBe`, because a map in which nothing
 * changes must stay the same object.
 */
import { expect, test } from 'vitest';
import {
  assignSimResultPaletteColors,
  colorLoadedRunSheets,
  effectiveSimResultColor,
  inheritSimResultColors,
  numberAndColorRunSheets,
} from './colouring.ts';
import type { ColorSettings, LoadedRunSheet, LoadedSimResult } from './overview-data.ts';

/**
 * A pair of id and loaded run, so that `runs` can build its map straight from a list of them.
 */
const run = (id: string, contestantID = 'car', startTime: string | null = null, color?: string) =>
  [
    id,
    { color, NRunConsecutive: 0, simResults: {}, runSheet: { _id: id, contestantID, sessionID: 'fp', startTime } },
  ] as const;
const runs = (...all: ReturnType<typeof run>[]) => Object.fromEntries(all) as unknown as Record<string, LoadedRunSheet>;
const colorsOf = (map: Readonly<Record<string, { color?: string }>>) =>
  Object.fromEntries(Object.entries(map).map(([id, { color }]) => [id, color]));

const settings = (more: Partial<ColorSettings>): ColorSettings => ({
  method: 'RAINBOW',
  contestant: {},
  session: {},
  ...more,
});
/**
 * No run is called 'none', so it takes no place: d gets place 0, c place 1, and e, which is in no
 * list, place 2.
 */
const context = { primary: 'a', secondary: 'b', treeRuns: ['d', 'c', 'none'] };

test.each([
  // main and compare run leave the list's colours to the others, the tree's runs first
  [undefined, ['#0077ff', '#f39900', '#ff3344', '#66ff33', '#fed700']],
  [settings({ runOverrides: { a: '#111111', e: '#222222' } }), ['#111111', '#f39900', '#ff3344', '#66ff33', '#222222']],
  // without a colour of the car a run keeps its own, or shows that one is missing
  [
    settings({ method: 'CONTESTANT', contestant: { x: '#333333', car: null } }),
    ['#444444', '#FF0000', '#FF0000', '#FF0000', '#333333'],
  ],
  [
    settings({ method: 'SESSION', session: { fp: '#555555' } }),
    ['#555555', '#555555', '#555555', '#555555', '#555555'],
  ],
])('runs are coloured by the method, and by hand', (colorSettings, colors) => {
  const all = runs(run('a', 'car', null, '#444444'), run('b'), run('c'), run('d'), run('e', 'x'));
  const colored = colorLoadedRunSheets(colorSettings, all, context);
  expect(Object.values(colorsOf(colored))).toEqual(colors);
  // This holds for missing colours too: the red given in the first pass is the run's own colour in
  // the second.
  expect(colorLoadedRunSheets(colorSettings, colored, context)).toBe(colored);
});

test('many runs all have colours of their own', () => {
  const treeRuns = Array.from({ length: 42 }, (_, place) => `r${place}`);
  const all = runs(...treeRuns.map((id) => run(id)));
  // Two runs take the colours of main and compare run, the other 40 the places 0 to 39, and no
  // colour may repeat.
  const colored = colorLoadedRunSheets(undefined, all, { primary: 'r0', secondary: 'r1', treeRuns: treeRuns.slice(2) });
  expect(new Set(Object.values(colorsOf(colored))).size).toBe(42);
});

test('the runs of a car are numbered in the order of time, those to come last', () => {
  const at = (hour: string) => `2024-06-15T${hour}:00:00Z`;
  const all = runs(
    run('late', '7', at('14')),
    run('next', '7'),
    run('first', '7', at('10')),
    run('other', '8', at('12')),
  );
  // Without a start time `next` comes after 10 and 14 o'clock, and `other` is counted by itself as
  // the only run of contestant 8.
  const numbered = numberAndColorRunSheets(settings({}))(all);
  expect(Object.values(numbered).map(({ NRunConsecutive }) => NRunConsecutive)).toEqual([2, 3, 1, 1]);
});

const sims = (ids: string) =>
  Object.fromEntries([...ids].map((id) => [id, { _id: id, runSheetID: `run ${id}` }])) as Record<
    string,
    LoadedSimResult
  >;

test('selected simulation results have colours as far apart as the palette allows', () => {
  const all = assignSimResultPaletteColors({ A: ['x', 'y'], B: ['y', 'z'] }, sims('xyz!'));
  expect(colorsOf(all)).toEqual({ x: '#0077ff', y: '#f39900', z: '#66ff33', '!': undefined });
  // x and z keep their colours, which are counted first; '#f39900', free since y left, is then the
  // first one with no use.
  const next = assignSimResultPaletteColors({ A: ['x', '!'], B: ['z'] }, all);
  // the colour that was given back
  expect(colorsOf(next)).toEqual({ x: '#0077ff', y: undefined, z: '#66ff33', '!': '#f39900' });
  expect(assignSimResultPaletteColors({ A: ['x', '!'], B: ['z'] }, next)).toBe(next);
});

test('where the server says so they have the colour of their run, and the same object for it each time', () => {
  const own = assignSimResultPaletteColors({ A: ['x', 'y'] }, sims('xyz'));
  // y has no loaded run and keeps its palette colour; z has one but isn't selected.
  const loaded = runs(run('run x', 'car', null, '#123456'), run('run z', 'car', null, '#123456'));
  const seen = inheritSimResultColors('INHERIT_FROM_RUN', { A: ['x', 'y'] }, loaded, own);
  expect(colorsOf(seen)).toEqual({ x: '#123456', y: '#f39900', z: undefined });
  expect(inheritSimResultColors('INHERIT_FROM_RUN', { A: ['x', 'y'] }, loaded, own).x).toBe(seen.x);
  expect(inheritSimResultColors('OWN_PALETTE', { A: ['x', 'y'] }, loaded, own)).toBe(own);
});

test('a colour chosen by hand wins, but only where something is drawn', () => {
  expect(effectiveSimResultColor({ color: '#1', manualColor: '#2' })).toBe('#2');
  // An empty `color` marks a result that isn't drawn.
  expect(effectiveSimResultColor({ color: '', manualColor: '#2' })).toBeUndefined();
});
