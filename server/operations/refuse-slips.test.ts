/*
 * Runs a table of operations against one store and checks which typed slips are refused: distances
 * below zero and a reset dated too far ahead. The fixtures are added while the file loads, so the
 * cases share one car, part, setup and contestant. The last test calls `refuseSlips` itself with a
 * made-up change, then reads the car back to see which typed values count.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';
import { refuseSlips } from './refuse-slips.ts';

const { add, ask, get, store } = openStore();
const inDays = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString();

/**
 * These ids serve again as the keys of `manualTracking` and as the `trackingSourceAliasID` of the
 * typed cases.
 */
const aliases = ['distance', 'energy'].map((_id) => ({ _id, aliasType: 'Manual' }));
const [distance, energy] = [
  add('TrackingSource', { name: 'RunDistance', sources: aliases.slice(0, 1) }),
  add('TrackingSource', { name: 'Energy', displayUnit: 'KILOJOULES', sources: aliases.slice(1) }),
];
/**
 * Wear has no tracking source, so the override of -50,000 that is refused for the engine goes
 * through for it.
 */
const [engineKm, wear] = [
  { name: 'Engine', displayUnit: 'KILOMETRES', trackingSourceID: distance },
  { name: 'Wear', displayUnit: 'MILLIMETRES' },
].map((item) => add('TrackingItem', { ...item, cumulativeCalculation: true }));
const part = { partID: add('Part', { reference: 'E1' }), trackingItemID: engineKm };
const chassisSpecID = add('AnySpecification', { type: 'CHASSIS', trackingSourceIDs: [distance, energy] });
const car = add('AnyAssembly', { type: 'CHASSIS', name: 'car', chassisSpecID });
const setup = add('CarSetup', { title: 's' });
const contestantID = add('Contestant', {});
const tyre = { name: 'T', axle: 'FRONT', sRunInitial: -100_000 };

const BELOW = 'below zero';
const typed = (trackingSourceAliasID: string) => ({ assemblyID: car, trackingSourceAliasID, value: -50_000 });
/**
 * Of a tracking record the follower checks `cumulativeValue` and not `value`, which is why the
 * case that corrects may hold the same -50,000.
 */
const override = { ...part, type: 'OVERRIDE', cumulativeValue: -50_000 };
const reset = { ...part, type: 'GENERAL', reset: true };
/**
 * A case without a fourth entry has to succeed.
 */
const cases: [what: string, operation: string, args: Fields, refusal?: string][] = [
  ['a typed distance', 'updateTrackingSourceSourceValueInAssembly', typed('distance'), BELOW],
  ['energy that was won back', 'updateTrackingSourceSourceValueInAssembly', typed('energy')],
  ['an override', 'addTrackingRecordOverride', { record: override }, BELOW],
  ['an override of no distance', 'addTrackingRecordOverride', { record: { ...override, trackingItemID: wear } }],
  ['a value that corrects', 'addTrackingRecordValue', { record: { ...part, type: 'VALUE', value: -50_000 } }],
  ['a lap length', 'addTrackLayout', { record: { name: 'GP', lapLengthInLapCarData: -5000 } }, BELOW],
  ['a tyre', 'addTyre', { record: tyre }, BELOW],
  ['many tyres', 'createTyresForContestant', { contestantID, tyres: [tyre] }, BELOW],
  ['a reading', 'updateCarSetup', { _id: setup, record: { manualStartMileage: -1000 } }, BELOW],
  ['a reset in two days', 'addTrackingRecordGeneral', { record: { ...reset, date: inDays(2) } }, 'still to come'],
  ['one by a wrong clock', 'addTrackingRecordGeneral', { record: { ...reset, date: inDays(0.9) } }],
];

test.each(cases)('%s', async (_, operation, args, refusal) => {
  // The operations that match here are asked for `success`, the others for `recordId`.
  // `updateCarSetup` starts with update but doesn't end in Assembly, so it belongs to the second
  // kind.
  const answer = ask(operation, args, /^update.*Assembly$|^create/.test(operation) ? '{ success }' : '{ recordId }');
  // A string given to `toThrow` needs to be just a part of the message, so `BELOW` fits the longer
  // text of `BELOW_ZERO`.
  if (refusal) await expect(answer).rejects.toThrow(refusal);
  else await answer;
});

test('what was stored like that earlier can be sent back, and a distance below zero counts no more', async () => {
  const before = { _id: 'old', name: 'GP', lapLengthOfficial: -5000 };
  // Gives a function, as `toThrow` has to make the call itself to catch the error.
  const change = (after: Fields) => () =>
    refuseSlips(store)([{ collection: 'TrackLayout', id: 'old', before, after: { ...before, ...after } }]);
  // -5000 stands in `before` too and passes as known; -4000 is new and is refused, though it is
  // nearer to zero.
  expect(change({ name: 'Grand Prix' })).not.toThrow();
  expect(change({ lapLengthOfficial: -4000 })).toThrow(BELOW);

  const manualTracking = { distance: -50_000, energy: -50_000 };
  // Put straight into the store, because the operation refuses such a distance, as the first case
  // shows.
  store.transaction(() => store.put('AnyAssembly', { ...get('AnyAssembly', car), manualTracking }));
  const { trackingSourceRecords } = await ask(
    'assembly',
    { _id: car },
    '{ ... on ChassisAssembly { trackingSourceRecords { value } } }',
  );
  // The distance comes back as null, while energy may be below zero and keeps its value.
  expect(trackingSourceRecords).toEqual([{ value: null }, { value: -50_000 }]);
});
