import { expect, test } from 'vitest';
import { handlingChanges, handlingToForm } from './handling-form.ts';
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
  expect(latestStatus(handlings)).toEqual({ depths: [0.0021, 0, null], weight: 0 });
  expect(wearTraces(handlings, 'THOU', 'en-GB').map(({ y }) => y)).toEqual([
    [118, null, null, null, null],
    [83, 0, null, null, null],
  ]);
  expect(handlings.map(summaryOf)).toEqual([['Wear measured', 'Measured weight'], ['Wear measured'], []]);
});

test.each([
  ['an entry without measurements gets them up to the last', null, [null, 0.002], [null, 0.002]],
  ['one with measurements keeps its five places', [0.003, 0.003, 0.003, 0.003, 0.003], [null], [null, 1, 1, 1, 1]],
  ['untouched ones are not sent', [0.003], [], undefined],
])('%s', (_, wearMeasurements, typed, sent) => {
  const before = handlingToForm(handling('2027-03-01T10:00:00Z', { wearMeasurements }));
  const after = {
    ...before,
    comments: 'x',
    wearMeasurements: before.wearMeasurements.map((one, index) => (index in typed ? { value: typed[index] } : one)),
  };
  // A colleague has measured meanwhile.
  const stored = handling('2027-03-01T10:00:00Z', { wearMeasurements: wearMeasurements && [1, 1, 1, 1, 1] });
  expect(handlingChanges(before, after, stored)).toEqual({ comments: 'x', ...(sent && { wearMeasurements: sent }) });
});
