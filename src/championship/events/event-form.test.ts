/*
 * Checks the way of an event from the server into the form and back into the record that is saved.
 * The delicate part is what is known of each layout: it is held by layout key in the form, merged
 * with what others have stored meanwhile, and written out again as lists for the chosen layouts.
 * The tests share one event, which toFormValues copies from where they change it.
 */
import { expect, test } from 'vitest';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import {
  type EventFormValues,
  type LoadedEvent,
  layoutKey,
  toFormValues,
  toRecord,
  withEditedLayouts,
} from './event-form.ts';

const consumption = (trackLayoutID: string, PUSH: number) =>
  ({
    trackLayoutID,
    trackLayout: null,
    fuelRequired: { PUSH, pushLap: 2 },
    SoCRequired: null,
    energyRequired: null,
  }) as never;

/**
 * Layout 2 is chosen but has neither consumption nor lap times, so it shows how gaps are filled
 * with null.
 */
const event = {
  _id: 'e',
  name: 'Round 1',
  eventType: null,
  trackLayoutIDs: ['1', '2', '3'],
  consumptions: [consumption('1', 3), consumption('3', 5)],
  referenceLaptimes: [{ trackLayoutID: '3', PUSH: 91.5 }],
  tyreDefaultsFL: { pTyreMin: 150_000, pTyreTarget: null, pTyreStartRun: null },
  tLapAverage: 90,
  customSimulationPayload: { a: 1 },
} as unknown as LoadedEvent;

test('saving keeps what is known of every layout, of other tracks too, and drops what is no longer chosen', () => {
  const values = toFormValues(event);
  // Layout 1 stays in the form's references; it is missing from the record because toRecord goes
  // by the chosen IDs.
  values.trackLayoutIDs = ['2', '3'];
  const record = toRecord(values, 'track');
  // pushLap survives because the stored energies are spread over the empty lap types instead of
  // being picked one by one.
  expect(record.consumptions).toMatchObject([
    { trackLayoutID: '2', fuelRequired: { PUSH: null } },
    { trackLayoutID: '3', fuelRequired: { PUSH: 5, pushLap: 2 } },
  ]);
  expect(record.referenceLaptimes).toMatchObject([
    { trackLayoutID: '2', PUSH: null },
    { trackLayoutID: '3', PUSH: 91.5, IN: null },
  ]);
  // The form holds a missing event type as empty text, which has to go back as null.
  expect(record).toMatchObject({ trackID: 'track', customSimulationPayload: { a: 1 }, eventType: null });
  // The nested trackLayout is loaded data and no input for saving. The closing quote in the search
  // keeps trackLayoutID from matching.
  expect(JSON.stringify(record)).not.toContain('trackLayout"');
});

test('what a car needs on a layout that a colleague has taken out meanwhile brings the layout back', () => {
  const opened = toFormValues(event);
  // A colleague has removed layout 1, while this person has raised its PUSH value from 3 to 4.
  const stored = toFormValues({ ...event, trackLayoutIDs: ['2', '3'] } as LoadedEvent);
  const edited = toFormValues({ ...event, consumptions: [consumption('1', 4), consumption('3', 5)] } as LoadedEvent);
  const save = (edited: EventFormValues) => {
    const { record, conflicts } = mergeRecord({ opened, stored, edited });
    return [conflicts, toRecord(withEditedLayouts(record, { opened, stored, edited }))];
  };
  // The restored layout goes to the end of the list, after those that are still stored. The merge
  // reports references as a conflict.
  expect(save(edited)).toMatchObject([
    ['references'],
    { trackLayoutIDs: ['2', '3', '1'], consumptions: [{}, {}, { trackLayoutID: '1', fuelRequired: { PUSH: 4 } }] },
  ]);
  // Without an edit to its values, the removed layout stays removed.
  expect(save({ ...opened, name: 'New' })).toMatchObject([[], { trackLayoutIDs: ['2', '3'] }]);
  // This person has dropped layout 1 as well, so the values typed for it before don't bring it
  // back.
  expect(save({ ...edited, trackLayoutIDs: ['2', '3'] })[1]).toMatchObject({ trackLayoutIDs: ['2', '3'] });
});

test('what is emptied is sent empty, and a tyre that never had defaults is left out', () => {
  const values = toFormValues(event);
  values.tLapAverage = null;
  // toFormValues has copied the tyre defaults, so the shared event keeps its 150,000 and the
  // comparison below sees a change.
  values.tyreDefaultsFL.pTyreMin = null;
  values.customSimulationPayload = '';
  // Both sides go through toRecord, so the changes are compared in the form in which they are
  // sent. The other corners are all null on both sides and don't show up.
  const { changes } = mergeRecord({ opened: toRecord(toFormValues(event)), edited: toRecord(values) });
  expect(changes).toEqual({
    tLapAverage: null,
    tyreDefaultsFL: { pTyreMin: null, pTyreTarget: null, pTyreStartRun: null },
    customSimulationPayload: null,
  });
  expect(values.references[layoutKey('1')].fuelRequired.PUSH).toBe(3);
});
