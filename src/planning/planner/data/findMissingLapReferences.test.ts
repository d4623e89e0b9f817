/*
 * Checks the hint about lap types that lack a lap time or fuel value: which it names, and when
 * there is none.
 */
import { expect, test } from 'vitest';
import { findMissingLapReferences } from './findMissingLapReferences.ts';

/**
 * PUSH comes twice but is named once; the null is skipped.
 */
const lapSequence = (['PUSH', 'PUSH', 'OUT', null] as const).map((lapType) => ({ lapType }));

test('what neither the plan nor the event knows is named by lap type', () => {
  const none = { tLapExpected: null, fuelRequired: undefined, eventLapTimes: null, eventFuelRequired: null };
  const found = findMissingLapReferences({ ...none, lapSequence, eventLapTimes: { PUSH: 90 } });
  expect(found?.tooltip.split('\n')).toEqual([
    ...['PUSH: fuelRequired', 'OUT: tLapExpected, fuelRequired', ''],
    'Please define consumption and laptimes in the runplan above.',
  ]);
  // Plan and event complement each other, and a fuel value of 0 counts as known.
  const all = { tLapExpected: { PUSH: 90 }, eventLapTimes: { OUT: 100 }, fuelRequired: { PUSH: 3, OUT: 0 } };
  expect(findMissingLapReferences({ ...none, ...all, lapSequence })).toBeUndefined();
  expect(findMissingLapReferences({ ...none, lapSequence: [] })).toBeUndefined();
});
