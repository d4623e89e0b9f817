/*
 * Checks what follows in other run sheets when one is added, split, removed or edited: numbers and
 * links, fuel, session time, lap types and the line between planned and driven laps. Each test
 * builds its runs in a store of its own, writes through ask and then reads derived fields such as
 * mFuelRunStart with get. Runs are tied together by prevRunSheetID, so a change in one has to show
 * in those after it. The expected numbers depend on the writes before them, and the order of steps
 * inside a test matters.
 */
import { expect, test } from 'vitest';
import type { Change, Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

// One car's session grows by inserting, splitting and starting runs, and the whole chain is
// checked after each kind of change.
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

  // Checks that the runs are numbered from 1 without gaps and that both links agree with that
  // order, and returns the IDs. It takes all run sheets of the session, so it holds only while a
  // single car drives in it.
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
  // The source is the first run in both cases, so its setup is there to be copied.
  const insert = async (where: Fields) =>
    (await ask('insertRun', { ...where, sourceRunSheetID: first }, '{ success newRunSheetID }')).newRunSheetID;
  const after = await insert({ insertAfterRunSheetID: first });
  const before = await insert({ insertBeforeRunSheetID: first });
  // The run inserted last stands first, and the second run has moved from place 2 to 4.
  expect(chain()).toEqual([before, first, after, second]);

  // Two runs that shared a setup or its assembly would change together.
  const copy = get('CarSetup', get('RunSheet', after).setupID);
  expect(copy).toMatchObject({ title: 's', runSheetID: after });
  expect(copy.chassisAssemblyID).not.toBe(assemblyID);
  // The copied assembly has a part instance of its own for the same part.
  expect(store.where('PartInstance', 'parentID', copy.chassisAssemblyID)).toMatchObject([{ partID: 'p' }]);

  const laps = [1, 2, 3].map((NLapRun) => add('Lap', { runSheetID: second, NLapRun, tLapMax: 90 }));
  // The lap that is named goes to the new run together with those behind it, and they are numbered
  // from 1 again. The old run keeps one lap and the new one gets two.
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
  // Both requests name the same previous run. The later one has to line up behind the earlier, or
  // two runs would share a number and a predecessor.
  const atOnce = await Promise.all([next(), next()]);
  expect(chain().slice(-2)).toEqual(atOnce);
  const record = { sessionID, contestantID: 'other', NRun: 1, NRunTiming: 1 };
  // Both records ask for number 1, and the second is moved to 2.
  const ids = await Promise.all([1, 2].map(() => ask('addRunSheet', { record }, '{ recordId }')));
  expect(ids.map(({ recordId }) => get('RunSheet', recordId).NRunTiming)).toEqual([1, 2]);

  // The next session begins after the last run, whichever one it was started from, and runs may come without a number.
  const nextSessionID = add('Session', { name: 'FP2' });
  const start = { prevRunSheetID: first, record: { sessionID: nextSessionID } };
  const begun = (await ask('incrementRunSheet', start, '{ runSheet { _id NRun prevRunSheetID } }')).runSheet;
  // The request names the very first run, but the link goes to the last one of the session before,
  // and the count starts at 1 again.
  expect(begun).toMatchObject({ NRun: 1, prevRunSheetID: atOnce[1] });
  const plain = await ask('addRunSheet', { record: { ...place, sessionID: nextSessionID } }, '{ recordId }');
  expect(get('RunSheet', plain.recordId)).toMatchObject({ NRun: 2, NRunTiming: 2, prevRunSheetID: begun._id });

  // The timing knows a run between two others that nobody has written down.
  const contestantID = add('Contestant', {});
  // Numbers 1 and 3 leave a gap for the imported run.
  const [one, three] = [1, 3].map((number) =>
    add('RunSheet', { sessionID, contestantID, NRun: number, NRunTiming: number }),
  );
  const runs = [{ NRun: 2, laps: [{ NLapRun: 1, tLapMax: 90 }] }];
  const answer = '{ createdRunSheetIDs }';
  const imported = await ask('applyTimingImport', { sessionID, contestantID, runs }, answer);
  const [two] = imported.createdRunSheetIDs;
  // The imported run is placed by its number and linked on both sides.
  expect(get('RunSheet', two)).toMatchObject({ prevRunSheetID: one, nextRunSheetID: three, lapCount: 1 });
  // 501 runs are one more than an import may hold.
  const many = ask('applyTimingImport', { sessionID, contestantID, runs: Array(501).fill(runs[0]) }, answer);
  await expect(many).rejects.toThrow('more than 500 runs');

  await ask('removeRunSheet', { _id: after }, '{ recordId }');
  // The gap closes: the run before the removed one points to the one after it.
  expect(get('RunSheet', first).nextRunSheetID).toBe(second);
});

// The contestant belongs to the team 'own' both times, and only the user who is signed in changes.
test("a car's first run belongs to the contestant's team, unless somebody of another one adds it", async () => {
  const { add, get, ask, signIn } = openStore();
  const [own, other] = ['own', 'other'].map((name) => add('Team', { name }));
  const teamOfRuns = async (teamID: string) => {
    signIn('CAR_ENGINEER', { teamID });
    const record = { contestantID: add('Contestant', { teamID: own }), sessionID: add('Session', {}) };
    const { recordId } = await ask('addRunSheet', { record }, '{ recordId }');
    // The second run is added to show that it takes the team of the first, or none if that has
    // none.
    const { runSheet } = await ask('incrementRunSheet', { prevRunSheetID: recordId }, '{ runSheet { _id } }');
    return [recordId, runSheet._id].map((id) => get('RunSheet', id).teamID);
  };
  expect(await teamOfRuns(own)).toEqual([own, own]);
  expect(await teamOfRuns(other)).toEqual([undefined, undefined]);
});

// Follows fuel through two linked runs while a measured value, a drained tank, a new consumption
// and a circle of links come in one after the other.
test('fuel runs from run to run, and a later run is sent when an earlier one changes', async () => {
  const { store, add, get, ask } = openStore();
  const consumptions = [{ trackLayoutID: 'l', fuelRequired: { PUSH: 3, OUT: 2 } }];
  const eventID = add('Event', { consumptions });
  const sessionID = add('Session', { eventID, tSessionStart: '2026-05-01T10:00:00.000Z' });
  const first = add('RunSheet', { sessionID, mFuelAdded: 50, startTimeManual: '2026-05-01T10:00:00.000Z' });
  // No laps are added to this run, so it ends with the fuel that it starts with.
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
  // Three laps of 100 seconds put the end five minutes after the start.
  expect(get('RunSheet', first)).toMatchObject({ lapCount: 3, fastestLap: 100, endTime: '2026-05-01T10:05:00.000Z' });

  const sent: string[] = [];
  // Collects the run sheets that are announced as changed, since a client that shows the second
  // run has to hear of it too.
  store.events.on('change', ({ collection, id }: Change) => collection === 'RunSheet' && sent.push(id));
  await ask('updateLapDataByID', { _id: lapIDs[1], record: { mFuelLapEnd: 40 }, source: 'MANUAL' }, '{ recordId }');
  // The 40 measured after the second lap replaces the calculated value, and only COOL still counts
  // from there: 40 - 3 = 37, and 37 + 10 = 47.
  expect([fuel(first), fuel(second)]).toEqual([
    [50, 37],
    [47, 47],
  ]);
  // Only the second lap was written, yet both run sheets are sent, each of them once. The order
  // doesn't matter, so both lists are sorted.
  expect(sent.sort()).toEqual([first, second].sort());
  await ask('updateRunSheet', { _id: second, record: { fuelDrainedBeforeRun: true } }, '{ recordId }');
  // A drained tank takes over nothing from the run before, so only the 10 added count.
  expect(fuel(second)).toEqual([10, 10]);
  await ask(
    'updateEvent',
    { _id: eventID, record: { consumptions: [{ trackLayoutID: 'l', fuelRequired: { PUSH: 4 } }] } },
    '{ recordId }',
  );
  // The new value for PUSH holds for COOL too: 40 - 4 = 36. OUT has no value any more, but it lies
  // before the measured lap.
  expect(fuel(first)).toEqual([50, 36]);

  // The answer of a write holds what follows from it.
  const laps = [{ lapType: 'PUSH', NLapRun: 1, trackLayoutID: 'l' }];
  const answer = '{ runSheet { mFuelRunStart mFuelRunEnd lapCount } }';
  const record = { mFuelAdded: 6, laps };
  // The answer is already calculated: 10 left and 6 added make 16, and one PUSH lap takes 4.
  expect(await ask('incrementRunSheet', { prevRunSheetID: second, record }, answer)).toEqual({
    runSheet: { mFuelRunStart: 16, mFuelRunEnd: 12, lapCount: 1 },
  });

  // In a circle of links the oldest run is the first, and fills its tank once.
  await ask('updateRunSheet', { _id: second, record: { fuelDrainedBeforeRun: false } }, '{ recordId }');
  await ask('updateRunSheet', { _id: first, record: { prevRunSheetID: second } }, '{ recordId }');
  // The runs are written twice over, because fuel that went round the circle would grow with each
  // write.
  for (const info of ['a', 'b']) {
    for (const _id of [first, second]) await ask('updateRunSheet', { _id, record: { info } }, '{ recordId }');
    // The first run starts with its own 50 and takes nothing from the second, which goes on with
    // 36 + 10 = 46.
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
  // Dry air at 288.15 K and 101,325 Pa has a density of about 1.225, so the stored 1 is not what
  // is read.
  expect((await ask('runSheet', { _id: first }, '{ weather { DAir } }')).weather.DAir).toBeCloseTo(1.225, 3);
});

// The skipped run has neither a start nor laps, and the last one has to look past it.
test('what is typed in a run counts at once in those after it, also behind a skipped one', async () => {
  const { add, ask, get } = openStore();
  const sessionID = add('Session', {});
  // Minutes are counted from 10:00, so at(40) is 10:40.
  const at = (minute: number) => new Date(Date.UTC(2026, 4, 1, 10, minute)).toISOString();
  const run = (NRunTiming: number, prevRunSheetID?: string, startTimeManual?: string) =>
    add('RunSheet', { sessionID, contestantID: 'c', NRunTiming, prevRunSheetID, startTimeManual, mFuelAdded: 10 });
  const first = run(1, undefined, at(0));
  const skipped = run(2, first);
  const last = run(3, skipped, at(40));
  const change = (record: Fields) => ask('updateRunSheet', { _id: first, record }, '{ recordId }');
  await change({ dashboard: { mFuelRunEnd: 25 } });
  // The 25 typed as the end of the first run and the 10 added here make 35.
  expect(get('RunSheet', skipped).mFuelRunStart).toBe(35);
  await change({ endTimeManual: at(20) });
  // The end is typed twice, so that the second write has to replace a value already worked out: 20
  // minutes to the start of the last run become 10.
  await change({ endTimeManual: at(30) });
  expect(get('RunSheet', last).tGarageTurnaround).toBe(600);
});

// Laps are drafted from a stored sequence and from a plain count, and then typed by their times.
test('laps are drafted and get their types from their own times', async () => {
  const { add, ask, store } = openStore();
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
  // The sequence is sorted by NLap, and the second draft goes behind it instead of replacing it.
  expect(await types()).toEqual(['OUT', 'PUSH', 'COOL', 'COOL']);
  // Too many laps are answered with a message instead of an error, and the laps that are there
  // stay as they were.
  const tooMany = await ask(
    'applyLapSequenceToRunSheet',
    { runSheetID, lapType: 'PUSH', lapCount: 2e9 },
    '{ success message }',
  );
  expect(tooMany).toEqual({ success: false, message: expect.stringContaining('500') });

  // Bands are read from the fastest up: a time below 96 makes a PUSH lap, and SLOW without a bound
  // takes the rest.
  const bands = [{ lapType: 'PUSH', upperBound: 96 }, { lapType: 'SLOW' }];
  await ask('setLaptimeThresholds', { runSheetID, bands }, '{ _id }');
  const apply = () => ask('applyLaptimeThresholds', { runSheetID, scope: 'SESSION' });
  // Planned times are no lap times, so the 95.2 of the COOL laps changes nothing yet.
  expect(await apply()).toBe(0);
  // They were driven in just the time that they had been planned with.
  for (const { _id } of store.where('Lap', 'runSheetID', runSheetID).filter(({ lapType }) => lapType === 'COOL'))
    await ask('updateLapByID', { _id, record: { tLapManual: 95.2 } }, '{ recordId }');
  // Once typed, the same 95.2 counts as driven and falls under 96, so both COOL laps become PUSH.
  // The first two have no time and keep their types.
  expect(await apply()).toBe(2);
  expect(await types()).toEqual(['OUT', 'PUSH', 'PUSH', 'PUSH']);
});

// As long as a run may still go on, its planned laps count for those after it. Once a later run
// has begun, only what was driven counts.
test('a run hands on what is left of it, whatever was planned', async () => {
  const { add, ask, get } = openStore();
  const trackLayoutID = add('TrackLayout', {});
  const referenceLaptimes = [{ trackLayoutID, PUSH: 100, IN: 130 }];
  const consumptions = [{ trackLayoutID, fuelRequired: { PUSH: 2 } }];
  const eventID = add('Event', { trackLayoutIDs: [trackLayoutID], referenceLaptimes, consumptions });
  const [fp1, fp2] = [1, 2].map(() => add('Session', { eventID }));
  // The first run of the chain is added on its own and the others are started from the one before.
  // Each gets nine planned PUSH laps, which take 18 of fuel and 900 seconds.
  const run = async (sessionID: string, record: Fields, previous?: string) => {
    const all = { sessionID, contestantID: 'c', ...record };
    const { runSheet } = previous
      ? await ask('incrementRunSheet', { prevRunSheetID: previous, record: all }, '{ runSheet { _id } }')
      : { runSheet: { _id: (await ask('addRunSheet', { record: all }, '{ recordId }')).recordId } };
    const draft = { runSheetID: runSheet._id, lapType: 'PUSH', lapCount: 9, lapTime: 100 };
    await ask('applyLapSequenceToRunSheet', draft, '{ success }');
    return runSheet._id as string;
  };
  const change = (_id: string, record: Fields) => ask('updateRunSheet', { _id, record }, '{ recordId }');
  const laps = async (id: string): Promise<string[]> =>
    (await ask('runSheet', { _id: id }, '{ laps { _id } }')).laps.map(({ _id }: Fields) => _id);
  // The place counts from 0, and the laps are read anew each time.
  const type = async (id: string, place: number, record: Fields) =>
    ask('updateLapByID', { _id: (await laps(id))[place], record }, '{ recordId }');
  const before = (id: string) => [get('RunSheet', id).mFuelRunStart, get('RunSheet', id).tSessionRemainingStartRun];

  const first = await run(fp1, { mFuelAdded: 50, tSessionRemainingOverride: 3600 });
  const skipped = await run(fp1, { mFuelAdded: 5 }, first);
  const last = await run(fp1, { mFuelAdded: 10, tWaitBeforeRun: 600 }, skipped);
  const next = await run(fp2, { mFuelAdded: 1 }, last);
  // All is planned: 50 - 18 + 5 = 37, 37 - 18 + 10 = 29 and 29 - 18 + 1 = 12. The time goes from
  // 3600 to 2700, and then by 900 and the wait of 600 to 1200. It doesn't carry over into the next
  // session.
  expect([skipped, last, next].map(before)).toEqual([
    [37, 2700],
    [29, 1200],
    [12, undefined],
  ]);

  const start = new Date(Date.now() - 1000_000).toISOString();
  await change(first, { startTimeManual: start });
  // Only the second lap gets a time. The first lies before it and so counts as driven too.
  await type(first, 1, { tLapManual: 101 });
  // The remaining laps may still come, so the fuel is the same and the time is shorter by one
  // second.
  expect(before(skipped)).toEqual([37, 2699]);
  await type(last, 0, { tLapManual: 100 });
  // Two laps were driven in the first run. The second added what somebody had typed for it, and took nothing.
  expect(before(last)).toEqual([61, 2799]);
  // The first lap is taken at its planned 100 seconds, the second at the typed 101.
  expect(Date.parse(get('RunSheet', first).endTime) - Date.parse(start)).toBe(201_000);
  // The last run may still finish its nine laps: 61 - 18 + 1 = 44.
  expect(before(next)[0]).toBe(44);
  // The car has gone out again in the next session.
  await type(next, 0, { tLapManual: 100 });
  // The last run is over with one lap driven: 61 - 2 + 1 = 60.
  expect(before(next)[0]).toBe(60);
  // Taking the time away makes the next run a planned one again, so the full plan of the run
  // before counts as it did.
  await type(next, 0, { tLapManual: null });
  expect(before(next)[0]).toBe(44);
});

// The split is made right behind the last driven lap, so only planned laps move.
test('a run that is split before its planned laps keeps all that it has driven', async () => {
  const { add, ask, get, store } = openStore();
  const trackLayoutIDs = [add('TrackLayout', { lapLengthOfficial: 5000 })];
  const sessionID = add('Session', { eventID: add('Event', { trackLayoutIDs }) });
  const runSheetID = add('RunSheet', { sessionID, contestantID: 'c', NRun: 1, NRunTiming: 1 });
  await ask('applyLapSequenceToRunSheet', { runSheetID, lapType: 'PUSH', lapCount: 3 }, '{ success }');
  const [driven, planned] = store.where('Lap', 'runSheetID', runSheetID);
  await ask('updateLapByID', { _id: driven._id, record: { tLapManual: 90 } }, '{ recordId }');
  const { _id: next } = await ask('splitRunSheet', { runSheetID, lapID: planned._id }, '{ _id }');
  // One driven lap of 5000 stays with the old run. A missing mileage counts as 0 here, as the new
  // run has driven nothing.
  expect([runSheetID, next].map((id) => get('RunSheet', id).mileage || 0)).toEqual([5000, 0]);
});

// Five runs mix start times, lap times and waits, so that each way of finding the time left is
// used and then changed.
test('the time left of a session goes by the clock, and by lap times only without one', async () => {
  const { add, ask, get } = openStore();
  const sessionID = add('Session', {});
  // Minutes above 59 carry over into the next hour: at(61, 40) is 23:01:40.
  const at = (minute: number, second = 0) => new Date(Date.UTC(2026, 4, 1, 22, minute, second)).toISOString();
  const runs: string[] = [];
  const run = (record: Fields) => {
    runs.push(
      add('RunSheet', {
        sessionID,
        contestantID: 'c',
        prevRunSheetID: runs.at(-1),
        NRunTiming: runs.length + 1,
        ...record,
      }),
    );
    return runs.at(-1) as string;
  };
  const lap = (runSheetID: string, NLapRun: number, record: Fields) => add('Lap', { runSheetID, NLapRun, ...record });
  const change = (_id: string, record: Fields) => ask('updateRunSheet', { _id, record }, '{ recordId }');
  // The values come in the order in which the runs were made.
  const left = () => runs.map((id) => get('RunSheet', id).tSessionRemainingStartRun);

  const first = run({ tSessionRemainingOverride: 10_800, startTimeManual: at(0) });
  lap(first, 1, { tLapMax: 100, tDay: at(1, 40) });
  // A red flag: the lap has no time.
  lap(first, 2, { tLapMax: 999, tDay: at(61, 40), lapType: 'IN' });
  // The stop of a minute is in the lap out of the pits, too.
  const second = run({ startTimeManual: at(62, 40) });
  lap(second, 1, { lapType: 'OUT', tLapMax: 160, tDay: at(64, 20) });
  const third = run({ tWaitBeforeRun: 60 });
  const typed = lap(third, 1, { tLapManual: 100 });
  run({ tWaitBeforeRun: 30 });
  run({ startTimeManual: at(80) });
  // The second run starts 3760 seconds after the first: 10,800 - 3760 = 7040. It ends 100 seconds
  // later by the clock, not 160, and with the wait of 60 the third has 6880. The third takes 100
  // and the fourth waits 30, which gives 6750. The fifth starts after 4800 seconds and so has
  // 6000.
  expect(left()).toEqual([10_800, 7040, 6880, 6750, 6000]);

  await ask('updateLapByID', { _id: typed, record: { tLapManual: 120 } }, '{ recordId }');
  // The third run has no clock time, so its lap counts and moves the fourth by 20. The fifth has a
  // start time and stays.
  expect(left()).toEqual([10_800, 7040, 6880, 6730, 6000]);
  await change(first, { startTimeManual: at(1) });
  // The session's clock is tied to the start of the first run. A minute later there means 60
  // seconds more in all that follow.
  expect(left()).toEqual([10_800, 7100, 6940, 6790, 6060]);
  await change(third, { tSessionRemainingOverride: 5000 });
  // The car hasn't driven the fourth.
  expect(left()).toEqual([10_800, 7100, 5000, 4850, 4880]);
});

// The steps all go to the second lap of the run and build on each other, so their order matters.
test('a lap is planned until it has a time of its own, whichever that is', async () => {
  const { add, ask, get } = openStore();
  const referenceLaptimes = [{ PUSH: 100, IN: 130 }];
  const sessionID = add('Session', { eventID: add('Event', { referenceLaptimes }) });
  const runSheetID = add('RunSheet', { sessionID, contestantID: 'c', NRun: 1 });
  await ask('applyLapSequenceToRunSheet', { runSheetID, lapType: 'PUSH', lapCount: 2 }, '{ success }');
  const read = async () => (await ask('runSheet', { _id: runSheetID }, '{ laps { _id NLapRunManual } }')).laps;
  const [, { _id }] = await read();
  // A time that comes together with a type and equals the reference for it is still a plan. The
  // same 100 sent alone is a driven time, and a later change of type leaves it so. Null makes the
  // lap a planned one again. NLapRunManual is 2 for this second lap once it is driven, and 0
  // before.
  for (const [record, number, best] of [
    [{ lapType: 'IN', tLapManual: 130 }, 0, undefined],
    [{ lapType: 'PUSH', tLapManual: 100 }, 0, undefined],
    [{ tLapManual: 100 }, 2, 100],
    [{ lapType: 'COOL' }, 2, 100],
    [{ tLapManual: null }, 0, undefined],
    [{ tLapManual: 99 }, 2, 99],
  ] as [Fields, number, number | undefined][]) {
    await ask('updateLapByID', { _id, record }, '{ recordId }');
    expect([(await read())[1].NLapRunManual, get('RunSheet', runSheetID).fastestLap]).toEqual([number, best]);
  }

  // The timing has missed the first lap, and the time of its plan says nothing of it.
  const other = add('RunSheet', { sessionID, contestantID: 'c', NRun: 2 });
  // The planned 100 is faster than the 104 driven later, so it would show as the best lap if it
  // counted.
  const draft = { runSheetID: other, lapType: 'PUSH', lapCount: 2, lapTime: 100 };
  await ask('applyLapSequenceToRunSheet', draft, '{ success }');
  const laps = [999, 104].map((tLapMax, index) => ({ NLapRun: index + 1, tLapMax }));
  const timed = { sessionID, contestantID: add('Contestant', {}), runs: [{ NRun: 2, laps }] };
  // The import looks for run 2 of this contestant, so the run sheet has to belong to it first.
  await ask('updateRunSheet', { _id: other, record: { contestantID: timed.contestantID } }, '{ recordId }');
  await ask('applyTimingImport', timed, '{ success }');
  // The lap marked 999 counts as driven but gives no time, so two laps are driven and 104 is the
  // fastest.
  expect(get('RunSheet', other)).toMatchObject({ fastestLap: 104, drivenLapCount: 2 });
});
