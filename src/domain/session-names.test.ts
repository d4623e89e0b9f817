/*
 * Checks that names of sessions, cars and bulletins grow longer only where shorter ones would
 * clash. The small factories build records with the fields that naming reads, and three shared
 * events set up the clashes: Monza and Spa share a series, while two events of different series
 * are both called Monza.
 */
import { expect, test } from 'vitest';
import { bulletinNames, generateBopTrackerCols } from './bop-tracker.ts';
import { carNames, type NamedSession, sessionNames } from './session-names.ts';

const event = (_id: string, name: string, series: string, season = '2026') => ({
  _id,
  name,
  season: { name: season, raceSeries: { name: series } },
});
const session = (_id: string, of: ReturnType<typeof event>, name = 'Free Practice 1', shortName = 'FP1') =>
  ({ _id, name, shortName, event: of }) satisfies NamedSession;

const monza = event('m', 'Monza', 'GT');
const spa = event('s', 'Spa', 'GT');
const formula = event('f', 'Monza', 'Formula');

// Expected names follow the order in which ids first appear. In the third row both events are
// called Monza, so event names fall back to series, season and name, while FP1 itself stays short.
test.each<[string, NamedSession[], string[]]>([
  ['one event needs no name', [session('1', monza), session('2', monza, 'Race', 'R')], ['FP1', 'R']],
  ['two have theirs', [session('1', monza), session('2', spa)], ['Monza FP1', 'Spa FP1']],
  ['two of one name', [session('1', monza), session('2', formula)], ['GT 2026 Monza FP1', 'Formula 2026 Monza FP1']],
  ['two sessions of one short name', [session('1', spa), session('2', spa, 'Night')], ['Free Practice 1', 'Night']],
  ['two that are alike', [session('1', spa), session('2', spa)], ['Free Practice 1 (1)', 'Free Practice 1 (2)']],
  ['runs of one session', [session('1', spa), session('1', spa)], ['FP1']],
])('%s', (_, sessions, expected) => {
  expect([...sessionNames(sessions).values()]).toEqual(expected);
});

test('cars with the same number are told apart by their series, and bulletins by their events and sessions', () => {
  const run = (contestantID: string, startNumber: string, of: ReturnType<typeof event>) => ({
    contestantID,
    contestant: { startNumber },
    session: session('1', of),
  });
  // Contestant `a` runs twice and its later run replaces the earlier, so four runs give three
  // names. Number 7 belongs to both `a` and `b`, which adds the series; 8 is unique and stays
  // bare.
  const cars = carNames([run('a', '7', monza), run('a', '7', spa), run('b', '7', formula), run('c', '8', spa)]);
  expect([...cars.values()]).toEqual(['7 GT', '7 Formula', '8']);

  const limited = (id: string, of: ReturnType<typeof event>, bulletin: string, ...names: string[]) => ({
    ...session(id, of, ...names),
    bop: { name: bulletin },
  });
  const items = [limited('1', monza, 'B1'), limited('2', spa, 'B1'), limited('3', spa, 'B1', 'Race', 'R')];
  expect([...bulletinNames({ items }).values()]).toEqual(['Monza B1', 'Spa B1 (FP1)', 'Spa B1 (R)']);
  expect(generateBopTrackerCols({ items }).map(({ label }) => label)).toEqual([
    ...['', 'Monza Free Practice 1: B1', 'Spa Free Practice 1: B1', 'Spa Race: B1'],
  ]);
});
