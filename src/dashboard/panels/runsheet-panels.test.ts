/*
 * Checks what the panels work out from raw input: the laps in a file of runs, the contestants of
 * an event, and the way in which a column is edited. Each test builds a small input by hand, with
 * nulls or missing parts where the code has to cope with them, and compares the plain result.
 * Nothing is rendered, and the tests share no state.
 */
import { expect, test } from 'vitest';
import type { GetEventContestantsForDashboardQuery } from '../../api/generated/types.ts';
import { lapsOfRun, readCdsFile } from './cds-file.ts';
import { eventContestants } from './event-contestants.ts';
import { fieldKindOf } from './run-sheet-table.ts';

test('a file of runs gives their laps, and any other says what is wrong with it', () => {
  const laps = [{ lapname: 'Lap 1', NLap: 1, pTireFL: { Lap: { Max: 190 } } }];
  const run = { runInfo: { runname: 'Run 1' }, runKPI: { stintKPI: [{ lapKPI: laps }] } };
  const [whole, empty] = readCdsFile(JSON.stringify([run, { runInfo: { runname: 'Run 2' } }]));
  expect([lapsOfRun(whole), lapsOfRun(empty)]).toEqual([laps, []]);

  // Gives undefined when the text is accepted, so a fault that goes unnoticed fails the comparison
  // below.
  const faultOf = (text: string) => {
    try {
      readCdsFile(text);
    } catch (error) {
      return (error as Error).message;
    }
  };
  // Each text stands at the place of its message. The fifth has a good first run, so its message
  // also shows that runs are counted from 1.
  const faults = ['', 'Lap;Time', '{}', '[]', JSON.stringify([run, { runInfo: {} }]), '[4]'].map(faultOf);
  expect(faults).toEqual([
    'It is empty.',
    'It is no JSON.',
    'It is no list of runs.',
    'It has no runs.',
    'Run 2, runInfo.runname: is no text.',
    'Run 1: is no run.',
  ]);
});

test('an event has the contestants that it names, or else all of its season', () => {
  const drivers = [
    { acronym: 'DAH', name: 'Dahl' },
    { acronym: null, name: 'Farr' },
  ];
  const contestants = ['7', '8', '9'].map((startNumber) => ({ _id: startNumber, startNumber, drivers }));
  const numbersOf = (named: ({ _id: string } | null)[] | null) => {
    const answer = { event: { contestants: named, season: { contestants } } };
    return eventContestants(answer as unknown as GetEventContestantsForDashboardQuery);
  };
  expect(numbersOf(null).map((row) => row.startNumber)).toEqual(['7', '8', '9']);
  // The rows keep the season's order, 7 before 9, although the event names 9 first.
  expect(numbersOf([null, { _id: '9' }, { _id: '7' }])).toMatchObject([
    { startNumber: '7', drivers: 'DAH, Farr' },
    { startNumber: '9' },
  ]);
});

// Where the run sheet has no value, the name decides: the N before a capital in `NRunTiming` fits
// no unit but still means a number.
test.each([
  ['info', { info: null }, {}],
  ['weather.TAir', {}, { typedUnit: { type: 'TEMPERATURE', unit: 'CELSIUS' } }],
  ['mFuelAdded', { mFuelAdded: null }, { typedUnit: { type: 'MASS', unit: 'KILOGRAMS' } }],
  ['NRunTiming', { NRunTiming: null }, { type: 'number' }],
  ['fuelDrainedBeforeRun', { fuelDrainedBeforeRun: null }, { type: 'checkbox' }],
])('a column of %s is edited as what it is', (name, runSheet, kind) => {
  expect(fieldKindOf(name, runSheet)).toEqual(kind);
});
