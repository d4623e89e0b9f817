/*
 * Checks the pure functions behind the run tree: the limit on selections, the sorting of results,
 * the colour entries and the mileage. The data is made by small helpers that fill in just the
 * fields these functions read, some of them cast to the full types. A function that starts to read
 * another field therefore needs it added here, as the compiler won't complain.
 */
import { expect, test } from 'vitest';
import type { ColorSettings, LoadedRunSheet } from '../data/overview-data.ts';
import { classifySimResults } from './classifySimResults.ts';
import { contestantColorEntries, contestantColorsForMethodChange, sessionColorEntries } from './color-entries.ts';
import { limitSelection } from './limitSelection.ts';
import { kilometres, type MileageRun, summarizeMileage } from './mileage-summary.ts';

/**
 * The values are running numbers as texts, so the first and last one tell which part of a list was
 * kept.
 */
const items = (count: number, from = 0) => Array.from({ length: count }, (_, index) => ({ value: `${from + index}` }));

// In the second case 25 of the 30 new ones join the 20 from before, which makes 45, although the
// new ones stand in front. In the last, 5 of 6 places are taken, so only "100" of the three new
// ones gets in.
test.each([
  ['30 at once are too many', items(30), [], 25, '0 24', true],
  ['the 20 before stay, also behind 30 more', [...items(30, 100), ...items(20)], items(20), 45, '100 19', true],
  ['20 more than the 20 before are not', items(40), items(20), 40, '0 39', false],
  ['but they are where only 6 have room', [...items(3, 100), ...items(5)], items(5), 6, '100 4', true],
])('%s', (_, next, current, count, ends, isCut) => {
  // The expected count also picks the mode: 6 stands for the page-wide limit, every other count
  // for 25 new ones per choice.
  const isForAll = count === 6;
  const limited = limitSelection(next, current, isForAll ? 6 : 25, isForAll);
  const found = `${limited.runs[0].value} ${limited.runs.at(-1)?.value}`;
  expect([limited.runs.length, found, limited.isCut]).toEqual([count, ends, isCut]);
});

const lap = { simType: 'DYNAMIC_LAP' } as const;
const kinematics = { simType: 'KINEMATICS' } as const;
// The result without a type stays visible in the third case although only kinematics are allowed,
// hence 2 shown and 1 hidden.
test.each([
  [[], undefined, 0, ['No simulations']],
  [[lap, kinematics, { simType: null }], undefined, 3, []],
  [[lap, kinematics, { simType: null }], ['KINEMATICS'] as const, 2, ['1 hidden (Dynamic Lap)']],
  [[lap, null, null], ['KINEMATICS'] as const, 0, ['2 incomplete', '1 hidden (Dynamic Lap)']],
])('results of a run in the tree, and why others are missing', (results, allowed, shown, info) => {
  const classified = classifySimResults<{ simType: 'DYNAMIC_LAP' | 'KINEMATICS' | null }>(results, allowed);
  expect(classified.shown).toHaveLength(shown);
  expect(classified.info.map(({ label }) => label)).toEqual(info);
});

test('with a new method each contestant has a colour, unless somebody has taken it away', () => {
  // Here null is a colour that was taken away, and "gone" is a contestant that the stored list no
  // longer has, so it must be absent from the outcome.
  const settings: ColorSettings = {
    method: 'RAINBOW',
    contestant: { own: '#111111', none: null, gone: '#222222' },
    session: {},
  };
  // Only "new" has a stored colour. The empty text of "plain" leads to the red fallback.
  const stored = ['own', 'none', 'new', 'plain'].map((_id) => ({
    _id,
    startNumber: null,
    color: _id === 'new' ? '#333333' : '',
  }));
  const expected = { own: '#111111', none: null, new: '#333333', plain: '#FF0000' };
  expect(contestantColorsForMethodChange(stored, settings)).toEqual(expected);
});

test("nobody colours another car, or last year's session", () => {
  // Both runs share start number, event name and session name. They differ only in their ids and
  // the race series, so the series has to tell them apart.
  const run = (id: string, series: string) => {
    const event = { _id: id, name: 'Spa', season: { name: '2026', raceSeries: { name: series } } };
    const session = { _id: id, name: 'Race', event };
    const runSheet = { contestantID: id, contestant: { startNumber: '7' }, sessionID: id, session };
    return { runSheet } as unknown as LoadedRunSheet;
  };
  const runs = { a: run('a', 'GT'), b: run('b', 'Formula') };
  const numbers = Object.values(contestantColorEntries(runs)).map(({ startNumber }) => startNumber);
  expect(numbers).toEqual(['7 GT', '7 Formula']);
  const names = Object.values(sessionColorEntries(runs)).map(({ name }) => name);
  expect(names).toEqual(['GT 2026 Spa - Race', 'Formula 2026 Spa - Race']);
});

test('mileage by car, driver and session', () => {
  // Each run has five laps, of which the first "driven" ones have a lap number; those with 0
  // aren't expected to count.
  const run = (
    car: string,
    driver: string | null,
    session: string,
    mileage: number | null,
    fastestLap: number | null,
    driven = 3,
  ) =>
    ({
      _id: `${car}${driver}${session}`,
      mileage,
      fastestLap,
      laps: Array.from({ length: 5 }, (_, place) => ({
        NLapRunManual: place < driven ? place + 1 : 0,
        tLapManual: 95,
      })),
      NRun: 1,
      contestant: { _id: car, startNumber: car },
      driver: driver && { _id: driver, name: driver },
      session: { _id: session, name: session, shortName: null },
    }) as unknown as MileageRun;
  // Car 2 has 5000 + 2000 + 0 + 5345 = 12,345 metres and three runs of 3 laps, so 9. The run
  // without a driver stands before Ben's to show that it still ends up last.
  const [ten, two, nine] = summarizeMileage([
    run('2', 'Anna', 'Race', 5000, 0),
    run('2', null, 'Race', 2000, 95.2),
    run('2', 'Ben', 'FP', null, null, 0),
    run('2', 'Anna', 'Race', 5345, 94.8),
    run('9', 'Eve', 'FP', 1, null),
    run('10', 'Tim', 'FP', 1, null),
  ]);
  expect([ten, two, nine].map(({ startNumber }) => startNumber)).toEqual(['10', '2', '9']);
  expect(two).toMatchObject({ distance: 12_345, laps: 9 });
  expect(two.drivers.map(({ name, distance }) => `${name} ${kilometres(distance, 1)}`)).toEqual([
    ...['Anna 10.3km', 'Ben 0.0km', ' 2.0km'],
  ]);
  // In "Race" the 0 of the first run is ignored, so 94.8 wins over 95.2. "FP" has no lap time at
  // all and stays infinite.
  expect(two.sessions.map(({ name, laps, fastestLap }) => [name, laps, fastestLap])).toEqual([
    ['FP', 0, Number.POSITIVE_INFINITY],
    ['Race', 9, 94.8],
  ]);
});
