/*
 * Checks how handlings are ordered, summed up and drawn, and how two people's edits of one
 * measurement are merged.
 */
import { expect, test } from 'vitest';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import { handlingRecord, handlingToForm } from './handling-form.ts';
import { handlingsIn, latestStatus, type TyreHandling } from './handlings.ts';
import { wearTraces } from './TyreWearPlot.tsx';
import { summaryOf } from './tyre-history.ts';

const handling = (handledAt: string, more: Partial<TyreHandling> = {}) =>
  ({ id: handledAt, handledAt, wearMeasurements: null, tyreWeight: null, ...more }) as TyreHandling;

test('the latest depths and the latest weight count, by when they were measured', () => {
  const handlings = handlingsIn({
    tyreHandlingsForTyreId: [
      // Written down last, but of an earlier day.
      handling('2027-03-01T10:00:00Z', {
        createdAt: '2027-03-09T10:00:00Z',
        wearMeasurements: [0.003],
        tyreWeight: 12,
      }),
      handling('2027-03-04T10:00:00Z', { wearMeasurements: [null, null], tyreWeight: 0 }),
      handling('2027-03-02T10:00:00Z', { wearMeasurements: [0.0021, 0, null] }),
    ],
  });
  // By handledAt the order is 1, 2 and 4 March. The last entry holds only nulls, so the depths
  // come from 2 March, yet its weight of 0 counts as measured.
  expect(latestStatus(handlings)).toEqual({ depths: [0.0021, 0, null], weight: 0 });
  // 0.003 m is about 118.1 thou and 0.0021 m about 82.7, hence 118 and 83.
  expect(wearTraces(handlings, 'THOU', 'en-GB').map(({ y }) => y)).toEqual([
    [118, null, null, null, null],
    [83, 0, null, null, null],
  ]);
  expect(handlings.map(summaryOf)).toEqual([['Wear measured', 'Measured weight'], ['Wear measured'], []]);
});

test('the depths that two people have measured are one list, up to the last', () => {
  const before = handling('2027-03-01T10:00:00Z', { wearMeasurements: [0.003, null, 0.001] });
  // Two calls give two separate objects, so the edit below leaves the opened state alone.
  const [opened, edited] = [handlingToForm(before), handlingToForm(before)];
  edited.wearMeasurements[1].value = 0.002;
  const stored = handlingToForm({ ...before, comments: 'x', wearMeasurements: [0.004, null, null] });
  // The stored 0.004 and the typed 0.002 both survive, and the third depth stays removed. The
  // comment is no change of this form, so it isn't sent.
  const { changes } = mergeRecord({ opened, stored, edited });
  expect(handlingRecord(changes)).toEqual({ wearMeasurements: [0.004, 0.002] });
});
