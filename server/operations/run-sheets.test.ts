import { expect, test } from 'vitest';
import type { Change, Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

test('a run that is inserted, split or removed leaves the others numbered and linked', async () => {
  const { store, add, get, ask } = openStore();
  const sessionID = add('Session', { name: 'FP1' });
  const place = { sessionID, contestantID: 'c' };
  const first = add('RunSheet', { ...place, NRun: 1, NRunTiming: 1 });
  const assemblyID = add('AnyAssembly', { type: 'CHASSIS', name: 'car' });
  add('PartInstance', { parentID: assemblyID, partID: 'p' });
  const setup = await ask(
    'addCarSetup',
    { record: { title: 's', runSheetID: first, chassisAssemblyID: assemblyID } },
    '{ recordId }',
  );
  expect(get('RunSheet', first).setupID).toBe(setup.recordId);
  const second = (await ask('incrementRunSheet', { prevRunSheetID: first }, '{ runSheet { _id } }')).runSheet._id;

  const chain = () => {
    const runs = store.where('RunSheet', 'sessionID', sessionID).sort((a, b) => a.NRunTiming - b.NRunTiming);
    expect(runs.map(({ NRunTiming }) => NRunTiming)).toEqual(runs.map((_, index) => index + 1));
    expect(runs.map(({ prevRunSheetID }) => prevRunSheetID)).toEqual([
      undefined,
      ...runs.slice(0, -1).map(({ _id }) => _id),
    ]);
    expect(runs.map(({ nextRunSheetID }) => nextRunSheetID)).toEqual([
      ...runs.slice(1).map(({ _id }) => _id),
      undefined,
    ]);
    return runs.map(({ _id }) => _id);
  };
  const insert = async (where: Fields) =>
    (await ask('insertRun', { ...where, sourceRunSheetID: first }, '{ success newRunSheetID }')).newRunSheetID;
  const after = await insert({ insertAfterRunSheetID: first });
  const before = await insert({ insertBeforeRunSheetID: first });
  expect(chain()).toEqual([before, first, after, second]);

  // Two runs that shared a setup or its assembly would change together.
  const copy = get('CarSetup', get('RunSheet', after).setupID);
  expect(copy).toMatchObject({ title: 's', runSheetID: after });
  expect(copy.chassisAssemblyID).not.toBe(assemblyID);
  expect(store.where('PartInstance', 'parentID', copy.chassisAssemblyID)).toMatchObject([{ partID: 'p' }]);

  const laps = [1, 2, 3].map((NLapRun) => add('Lap', { runSheetID: second, NLapRun, tLapMax: 90 }));
  const split = await ask('splitRunSheet', { runSheetID: second, lapID: laps[1] }, '{ _id laps { _id NLapRun } }');
  expect(split).toMatchObject({
    laps: [
      { _id: laps[1], NLapRun: 1 },
      { _id: laps[2], NLapRun: 2 },
    ],
  });
  expect([second, split._id].map((id) => get('RunSheet', id).lapCount)).toEqual([1, 2]);
  expect(chain()).toEqual([before, first, after, second, split._id]);

  // Two people start the same run at once, and then the first run of another car.
  const next = async () =>
    (await ask('incrementRunSheet', { prevRunSheetID: split._id }, '{ runSheet { _id } }')).runSheet._id;
  const atOnce = await Promise.all([next(), next()]);
  expect(chain().slice(-2)).toEqual(atOnce);
  const record = { sessionID, contestantID: 'other', NRun: 1, NRunTiming: 1 };
  const ids = await Promise.all([1, 2].map(() => ask('addRunSheet', { record }, '{ recordId }')));
  expect(ids.map(({ recordId }) => get('RunSheet', recordId).NRunTiming)).toEqual([1, 2]);

  // The next session begins after the last run, whichever one it was started from, and runs may come without a number.
  const nextSessionID = add('Session', { name: 'FP2' });
  const start = { prevRunSheetID: first, record: { sessionID: nextSessionID } };
  const begun = (await ask('incrementRunSheet', start, '{ runSheet { _id NRun prevRunSheetID } }')).runSheet;
  expect(begun).toMatchObject({ NRun: 1, prevRunSheetID: atOnce[1] });
  const plain = await ask('addRunSheet', { record: { ...place, sessionID: nextSessionID } }, '{ recordId }');
  expect(get('RunSheet', plain.recordId)).toMatchObject({ NRun: 2, NRunTiming: 2, prevRunSheetID: begun._id });

  // The timing knows a run between two others that nobody has written down.
  const contestantID = add('Contestant', {});
  const [one, three] = [1, 3].map((number) =>
    add('RunSheet', { sessionID, contestantID, NRun: number, NRunTiming: number }),
  );
  const runs = [{ NRun: 2, laps: [{ NLapRun: 1, tLapMax: 90 }] }];
  const answer = '{ createdRunSheetIDs }';
  const imported = await ask('applyTimingImport', { sessionID, contestantID, runs }, answer);
  const [two] = imported.createdRunSheetIDs;
  expect(get('RunSheet', two)).toMatchObject({ prevRunSheetID: one, nextRunSheetID: three, lapCount: 1 });

  await ask('removeRunSheet', { _id: after }, '{ recordId }');
  expect(get('RunSheet', first).nextRunSheetID).toBe(second);
});

test('fuel runs from run to run, and a later run is sent when an earlier one changes', async () => {
  const { store, add, get, ask } = openStore();
  const consumptions = [{ trackLayoutID: 'l', fuelRequired: { PUSH: 3, OUT: 2 } }];
  const eventID = add('Event', { consumptions });
  const sessionID = add('Session', { eventID, tSessionStart: '2026-05-01T10:00:00.000Z' });
  const first = add('RunSheet', { sessionID, mFuelAdded: 50, startTimeManual: '2026-05-01T10:00:00.000Z' });
  const second = add('RunSheet', { sessionID, prevRunSheetID: first, mFuelAdded: 10, tSessionRemainingOverride: 1800 });
  const lapIDs = ['OUT', 'PUSH', 'COOL'].map((lapType, index) =>
    add('Lap', { runSheetID: first, lapType, NLapRun: index + 1, tLapManual: 100 }),
  );
  const fuel = (id: string) => [get('RunSheet', id).mFuelRunStart, get('RunSheet', id).mFuelRunEnd];
  // A cool lap without a value of its own takes that of a push lap.
  expect([fuel(first), fuel(second)]).toEqual([
    [50, 42],
    [52, 52],
  ]);
  expect(get('RunSheet', first)).toMatchObject({ lapCount: 3, fastestLap: 100, endTime: '2026-05-01T10:05:00.000Z' });

  const sent: string[] = [];
  store.events.on('change', ({ collection, id }: Change) => collection === 'RunSheet' && sent.push(id));
  await ask('updateLapDataByID', { _id: lapIDs[1], record: { mFuelLapEnd: 40 }, source: 'MANUAL' }, '{ recordId }');
  expect([fuel(first), fuel(second)]).toEqual([
    [50, 37],
    [47, 47],
  ]);
  expect(sent.sort()).toEqual([first, second].sort());
  await ask('updateRunSheet', { _id: second, record: { fuelDrainedBeforeRun: true } }, '{ recordId }');
  expect(fuel(second)).toEqual([10, 10]);
  await ask(
    'updateEvent',
    { _id: eventID, record: { consumptions: [{ trackLayoutID: 'l', fuelRequired: { PUSH: 4 } }] } },
    '{ recordId }',
  );
  expect(fuel(first)).toEqual([50, 36]);

  // The answer of a write holds what follows from it.
  const laps = [{ lapType: 'PUSH', NLapRun: 1, trackLayoutID: 'l' }];
  const answer = '{ runSheet { mFuelRunStart mFuelRunEnd lapCount } }';
  const record = { mFuelAdded: 6, laps };
  expect(await ask('incrementRunSheet', { prevRunSheetID: second, record }, answer)).toEqual({
    runSheet: { mFuelRunStart: 16, mFuelRunEnd: 12, lapCount: 1 },
  });

  // In a circle of links the oldest run is the first, and fills its tank once.
  await ask('updateRunSheet', { _id: second, record: { fuelDrainedBeforeRun: false } }, '{ recordId }');
  await ask('updateRunSheet', { _id: first, record: { prevRunSheetID: second } }, '{ recordId }');
  for (const info of ['a', 'b']) {
    for (const _id of [first, second]) await ask('updateRunSheet', { _id, record: { info } }, '{ recordId }');
    expect([fuel(first), fuel(second)]).toEqual([
      [50, 36],
      [46, 46],
    ]);
  }

  // A service's mark for "no time" is none.
  add('Lap', { runSheetID: first, lapType: 'PUSH', NLapRun: 4, tLapMax: 999 });
  expect(get('RunSheet', first)).toMatchObject({ fastestLap: 100, endTime: '2026-05-01T10:05:00.000Z' });

  // Density follows the weather, whatever was stored with it.
  const weather = { TAir: 288.15, pAmbient: 101_325, rHumidity: 0, DAir: 1 };
  await ask('updateRunSheet', { _id: first, record: { weather } }, '{ recordId }');
  expect((await ask('runSheet', { _id: first }, '{ weather { DAir } }')).weather.DAir).toBeCloseTo(1.225, 3);
});

test('laps are drafted and get their types from their times', async () => {
  const { add, ask } = openStore();
  const runSheetID = add('RunSheet', { sessionID: 's' });
  const laps = [
    { NLap: 2, lapType: 'PUSH' },
    { NLap: 1, lapType: 'OUT' },
  ];
  const lapSequenceID = add('LapSequence', { laps });
  await ask('applyLapSequenceToRunSheet', { runSheetID, lapSequenceID }, '{ success }');
  await ask('applyLapSequenceToRunSheet', { runSheetID, lapType: 'COOL', lapCount: 2, lapTime: 95.2 }, '{ success }');
  const types = async () =>
    (await ask('runSheet', { _id: runSheetID }, '{ laps { lapType } }')).laps.map(({ lapType }: Fields) => lapType);
  expect(await types()).toEqual(['OUT', 'PUSH', 'COOL', 'COOL']);
  const tooMany = await ask(
    'applyLapSequenceToRunSheet',
    { runSheetID, lapType: 'PUSH', lapCount: 2e9 },
    '{ success message }',
  );
  expect(tooMany).toEqual({ success: false, message: expect.stringContaining('500') });

  const bands = [{ lapType: 'PUSH', upperBound: 96 }, { lapType: 'SLOW' }];
  await ask('setLaptimeThresholds', { runSheetID, bands }, '{ _id }');
  expect(await ask('applyLaptimeThresholds', { runSheetID, scope: 'SESSION' })).toBe(2);
  expect(await types()).toEqual(['OUT', 'PUSH', 'PUSH', 'PUSH']);
});
