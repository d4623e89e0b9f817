import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

test('tyres: made for a car, and worn by its runs', async () => {
  const { store, add, get, ask } = openStore();
  const seasonID = add('Season', {});
  const contestantID = add('Contestant', { seasonID });
  const eventID = add('Event', { seasonID, tEventStart: '2026-05-01T00:00:00.000Z' });
  const sessionID = add('Session', { eventID, tSessionStart: '2026-05-01T10:00:00.000Z' });
  const tyre = (name: string) => ({ name, sRunInitial: 1000, wearMarkers: [['m1', 0.003]] });
  const sets = [{ tyreSetName: 'A', tyreFL: tyre('FL'), tyreFR: tyre('FR'), tyreRL: tyre('RL'), tyreRR: tyre('RR') }];
  const made = await ask('createTyresForContestant', { contestantID, eventID, sets }, '{ tyreIDs tyreSetIDs }');
  expect(get('Contestant', contestantID)).toMatchObject({ tyreIDs: made.tyreIDs, tyreSetIDs: made.tyreSetIDs });
  expect(store.all('TyreWear')).toHaveLength(4);

  const [tyreSetID] = made.tyreSetIDs;
  const layoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
  const runSheetID = add('RunSheet', { sessionID, contestantID, tyreSetID, tyreFL: { tyreID: made.tyreIDs[0] } });
  const laps = [1, 2].map((NLapRun) => add('Lap', { runSheetID, NLapRun, trackLayoutID: layoutID }));
  const mileages = async () =>
    (await ask('tyres', { sort: 'NAME_ASC' }, '{ items { mileage } }')).items.map(({ mileage }: Fields) => mileage);
  expect(await mileages()).toEqual([11_000, 1000, 1000, 1000]);
  const steps = '{ tyreSetMileages { sessions { startMileage endMileage runs { endMileage } } } }';
  expect((await ask('tyreMileageAtSessionStart', { tyreSetIDs: [tyreSetID] }, steps)).tyreSetMileages).toEqual([
    { sessions: [{ startMileage: 1000, endMileage: 11_000, runs: [{ endMileage: 11_000 }] }] },
  ]);
  await ask('removeLapByID', { _id: laps[0] }, '{ recordId }');
  expect(await mileages()).toEqual([6000, 1000, 1000, 1000]);

  const sheet = { eventID, contestantID };
  await ask('updateTyrePressureSheetData', { ...sheet, sessionID, tyreSetID, record: { comment: 'x' } }, '{ _id }');
  const read = await ask('tyrePressureSheet', sheet, '{ sessions { tyreSetupData { tyreSetID comment selected } } }');
  expect(read.sessions).toEqual([{ tyreSetupData: [{ tyreSetID, comment: 'x', selected: true }] }]);
  expect(store.all('TyrePressureSheet')).toHaveLength(1);
  const scrap = await ask('scrapManyTyres', { tyreIDs: made.tyreIDs }, '{ updatedCount }');
  expect(scrap.updatedCount).toBe(4);
  expect((await ask('tyreSets', { filter: { hideScrapped: true } }, '{ count }')).count).toBe(0);
});
