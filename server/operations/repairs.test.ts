import { expect, test } from 'vitest';
import { openStore } from '../testing/ask.ts';

test('a repair of tracked parts takes out the records that only name a car, and nothing that was noted', async () => {
  const { add, ask, get } = openStore();
  const partID = add('Part', {});
  const link = { partID, trackingItemID: 'item', chassisAssemblyID: 'car' };
  const [empty, noted, status, other] = [
    link,
    { ...link, notes: 'New bearings' },
    { partID, type: 'STATUS', statusEnumID: 'spare' },
    { ...link, partID: 'other' },
  ].map((record) => add('TrackingRecord', record));
  const { removedRecords } = await ask('fixPartTrackingHistory', { partID }, '{ removedRecords }');
  expect(removedRecords).toBe(1);
  expect([empty, noted, status, other].map((id) => !!get('TrackingRecord', id))).toEqual([false, true, true, true]);
  await expect(ask('fixPartInstancesResolver', { partIDs: [partID, 'gone'] }, '{ success }')).rejects.toThrow(
    'does not exist any more',
  );
});

test('an assembly belongs to the setup that it was given to last', async () => {
  const { add, ask } = openStore();
  const assemblyID = add('AnyAssembly', { type: 'CHASSIS' });
  const [first, second] = ['first', 'second'].map((title) => add('CarSetup', { title }));
  const owner = async () =>
    (await ask('assembly', { _id: assemblyID }, '{ ... on ChassisAssembly { carSetupID } }')).carSetupID;
  for (const setupID of [first, second, first]) {
    await ask('updateCarSetup', { _id: setupID, record: { chassisAssemblyID: assemblyID } }, '{ recordId }');
    expect(await owner()).toBe(setupID);
  }
});
