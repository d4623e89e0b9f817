/*
 * Pins down the pure helpers behind the consumption tables: the lap count, the choice of layouts,
 * the lookup of an entry and the list of changes to save.
 */
import { expect, test } from 'vitest';
import { differences, findLayout, layoutsOfTrack, maxLapsForStart, type TrackLayout } from './consumptions.ts';

// Laps are cut to whole ones, not rounded: 0.98 / 0.041 is about 23.9 and gives 23. A start of 0
// gives 0 laps, but a requirement of 0 counts as unknown.
test.each([
  // kg of fuel
  [30, 2.4, 12],
  [60, 2.95, 20],
  // shares of the battery; in floating point the first quotient is 6.999999999999999
  [0.35, 0.05, 7],
  [0.98, 0.041, 23],
  [0, 2.4, 0],
  [30, 0, undefined],
  [30, null, undefined],
  [null, 2.4, undefined],
  [undefined, undefined, undefined],
])('%s at the start and %s a lap allow %s laps', (start, required, laps) => {
  expect(maxLapsForStart(start, required)).toBe(laps);
});

test('the layouts are those of the track that the first one is on', () => {
  const layouts = [
    { _id: 'a', trackID: 'ring' },
    { _id: 'b', trackID: 'oval' },
    { _id: 'c', trackID: 'ring' },
  ] as TrackLayout[];
  expect(layoutsOfTrack(layouts).map(({ _id }) => _id)).toEqual(['a', 'c']);
  // The first layout alone decides the track, so without its trackID the list is empty.
  expect(layoutsOfTrack([{ ...layouts[0], trackID: null }, layouts[1]])).toEqual([]);
  expect(layoutsOfTrack(null)).toEqual([]);
});

test('a layout has its own entry, or none', () => {
  const entries = [null, { trackLayoutID: 'a' }, { trackLayoutID: 'b' }];
  expect(findLayout(entries, 'b')).toBe(entries[2]);
  expect(findLayout(entries, 'c')).toBeUndefined();
});

test('only what differs is saved, so that a colleague keeps the rest', () => {
  const current = { fuelRequired: { PUSH: 2.7, COOL: 1.8, OUT: 2.2 }, SoCRequired: null };
  const source = { fuelRequired: { PUSH: 2.7, COOL: 1.9, OUT: null, IN: 0 }, SoCRequired: { __typename: 'RunEnergy' } };
  expect(differences(current, source)).toEqual([
    ['fuelRequired.COOL', 1.9],
    ['fuelRequired.OUT', null],
    ['fuelRequired.IN', 0],
  ]);
  // With nothing saved yet, OUT is left out, because null and a missing value count as equal; the
  // 0 of IN is a real value and stays.
  expect(differences(undefined, source)).toEqual([
    ['fuelRequired.PUSH', 2.7],
    ['fuelRequired.COOL', 1.9],
    ['fuelRequired.IN', 0],
  ]);
});
