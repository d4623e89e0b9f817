/*
 * Checks a repair of a part's tracking records and what happens when two setups name the same
 * assembly. Each test opens a store of its own.
 */
import { expect, test } from 'vitest';
import { openStore } from '../testing/ask.ts';

test('a repair of tracked parts takes out the records that only name a car, and nothing that was noted', async () => {
  const { add, ask, get } = openStore();
  const partID = add('Part', {});
  const link = { partID, trackingItemID: 'item', chassisAssemblyID: 'car' };
  // Just the first holds nothing but links. The second has notes, the third a status, and the
  // fourth is of another part, so one record goes.
  const [empty, noted, status, other] = [
    link,
    { ...link, notes: 'New bearings' },
    { partID, type: 'STATUS', statusEnumID: 'spare' },
    { ...link, partID: 'other' },
  ].map((record) => add('TrackingRecord', record));
  const { removedRecords } = await ask('fixPartTrackingHistory', { partID }, '{ removedRecords }');
  expect(removedRecords).toBe(1);
  expect([empty, noted, status, other].map((id) => !!get('TrackingRecord', id))).toEqual([false, true, true, true]);
  // One id that is unknown fails the whole call, though the other part exists.
  await expect(ask('fixPartInstancesResolver', { partIDs: [partID, 'gone'] }, '{ success }')).rejects.toThrow(
    'does not exist any more',
  );
});

test('an assembly belongs to one setup: another one gets a copy', async () => {
  const { add, ask, get } = openStore();
  const assemblyID = add('AnyAssembly', { type: 'CHASSIS' });
  const setups = ['first', 'second'].map((title) => add('CarSetup', { title }));
  const assign = (_id: string) =>
    ask('updateCarSetup', { _id, record: { chassisAssemblyID: assemblyID } }, '{ recordId }');
  // The first setup is assigned the same assembly once more at the end, and must keep it instead
  // of getting a copy.
  for (const id of [...setups, setups[0]]) await assign(id);
  const ofSetups = setups.map((id) => get('AnyAssembly', get('CarSetup', id).chassisAssemblyID));
  expect(ofSetups.map(({ carSetupID }) => carSetupID)).toEqual(setups);
  expect(ofSetups.map(({ _id }) => _id === assemblyID)).toEqual([true, false]);
});
