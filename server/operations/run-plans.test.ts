/*
 * Checks how a run plan is drafted into run sheets: which run sheet a planned run takes, what the
 * plan may overwrite there, and what stays because it was driven or typed. Each test opens a store
 * of its own, puts records in with add, acts through ask, which takes an operation, its arguments
 * and a selection of fields, and reads the outcome with get, store.where or the answer itself.
 * Inside a test the steps build on each other, as a later draft starts from the links that the
 * earlier one has left in the plan.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

// Four run sheets stand for four situations: one with a timed lap, one with a planned lap, one
// that two planned runs claim, and one that no run names. The plan is drafted twice, and then once
// more with a locked run sheet.
test('each planned run is drafted into its own run sheet, and what was driven stays', async () => {
  const { add, get, ask, store } = openStore();
  const sessionID = add('Session', {});
  const contestantID = add('Contestant', {});
  const sheet = (NRunTiming: number, more: Fields = {}) =>
    add('RunSheet', { sessionID, contestantID, NRun: NRunTiming, NRunTiming, ...more });
  // The lap with tLapMax makes this run a driven one. Run A asks for another driver and two laps,
  // and none of that may reach it.
  const driven = sheet(1, { driverID: 'ann', runDescription: 'Installation' });
  add('Lap', { runSheetID: driven, NLapRun: 1, lapType: 'OUT', tLapMax: 110 });
  const open = sheet(2, { driverID: 'bob', mFuelAdded: 20, tyreFL: { tyreID: 'old', pTyreTarget: 190_000 } });
  // This lap has no time, so the sequence of run B may take its place.
  await ask('applyLapSequenceToRunSheet', { runSheetID: open, lapType: 'IN', lapCount: 1 }, '{ success }');
  const last = sheet(3, { driverID: 'cas' });
  const leftOver = sheet(4, { runDescription: 'Reserve' });
  // The laps are given in the wrong order on purpose. NLap decides, so the run sheet has to end up
  // with OUT before IN.
  const lapSequence = [
    { NLap: 2, lapType: 'IN' as const },
    { NLap: 1, lapType: 'OUT' as const },
  ];
  const runs = [
    { description: 'A', selectedDriverID: 'new', lapSequence, runSheetID: driven },
    { description: 'Copy of C', runSheetID: last },
    { description: 'B', tyreSetID: 'set', tyreFLID: 'fresh', lapSequence },
    { description: 'C', runSheetID: last },
  ];
  const runPlanID = add('RunPlan', { sessionID, contestantID, runs: [] });
  // The copy was made after C, and then moved before it.
  for (const run of [runs[0], runs[2], runs[3], runs[1]])
    await ask('addRunToRunPlan', { runPlanID, runs: [run] }, '{ _id }');
  // The numbers are those from before the move: A, B, C, Copy of C become A, B, Copy of C, C.
  await ask('reorderRunPlanRuns', { runPlanID, newNRunOrder: [1, 2, 4, 3] }, '{ _id }');
  const given = [driven, open, last, leftOver];
  const plan = await ask('draftRunSheets', { runPlanID, runSheetIDS: given }, '{ runs { description runSheetID } }');

  // The runs are looked up by description, as their places have changed. C and its copy both name
  // the same run sheet; C keeps it although the copy now stands first, and the copy gets the one
  // that was left over.
  const linked = Object.fromEntries(plan.runs.map((run: Fields) => [run.description, run.runSheetID]));
  expect(linked).toMatchObject({ A: driven, B: open, C: last, 'Copy of C': leftOver });
  expect(get('RunSheet', driven)).toMatchObject({ driverID: 'ann', runDescription: 'Installation', lapCount: 1 });
  // A planned value replaces its own field only. Run B names no driver and no fuel, so bob and the
  // 20 stay, and inside tyreFL the new tyreID comes in beside the old pTyreTarget.
  expect(get('RunSheet', open)).toMatchObject({
    driverID: 'bob',
    mFuelAdded: 20,
    runDescription: 'B',
    tyreSetID: 'set',
    tyreFL: { tyreID: 'fresh', pTyreTarget: 190_000 },
  });
  const types = store.where('Lap', 'runSheetID', open).sort((a, b) => a.NLapRun - b.NLapRun);
  expect(types.map(({ lapType }) => lapType)).toEqual(['OUT', 'IN']);

  // Twice gives the same, and one more run starts one more run sheet.
  await ask('addRunToRunPlan', { runPlanID, runs: [{ description: 'D' }] }, '{ _id }');
  // The same four run sheets are handed over again, so D finds none that is free and gets the
  // fifth.
  const again = await ask('draftRunSheets', { runPlanID, runSheetIDS: given }, '{ runs { description runSheetID } }');
  expect(again.runs.slice(0, 4)).toEqual(plan.runs);
  expect(get('RunSheet', again.runs[4].runSheetID)).toMatchObject({ NRunTiming: 5, runDescription: 'D' });

  // The locked run sheet belongs to B, the second run of the plan. The draft is refused as a
  // whole, and its message has to name that run.
  await ask('updateRunSheet', { _id: open, record: { isLocked: true } }, '{ recordId }');
  await expect(ask('draftRunSheets', { runPlanID, runSheetIDS: given }, '{ _id }')).rejects.toThrow('run 2');
});

// A value that came from the plan goes when the plan drops it, while a value that was typed over
// it stays. This needs two drafts with the edits in between.
test('what a plan says no more leaves the run sheet, and what was typed there stays', async () => {
  const { add, get, ask } = openStore();
  const place = { sessionID: add('Session', {}), contestantID: add('Contestant', {}) };
  const planned = { mFuelRefuel: 5, tWaitBeforeRun: 600, tyreSetID: 'set', tyreFLID: 'fresh', description: 'Long run' };
  const runPlanID = add('RunPlan', { ...place, runs: [{ _id: 'r', NRun: 1, ...planned }] });
  const draft = async (runSheetIDS: string[]) =>
    (await ask('draftRunSheets', { runPlanID, runSheetIDS }, '{ runs { runSheetID } }')).runs[0].runSheetID;
  // With no run sheets handed over, the draft has to create one.
  const runSheetID = await draft([]);
  // The wait is typed over the planned 600, whereas info was never part of the plan.
  await ask('updateRunSheet', { _id: runSheetID, record: { tWaitBeforeRun: 300, info: 'Typed' } }, '{ recordId }');
  // A field set to null overwrites the planned value, while a field left out would leave it as it
  // was. The description is left out here and so stays Long run.
  const updatedFields = { mFuelRefuel: null, tWaitBeforeRun: null, tyreSetID: null, tyreFLID: null };
  await ask('updateRunInRunPlan', { runPlanID, NRun: 1, updatedFields }, '{ _id }');
  expect(await draft([runSheetID])).toBe(runSheetID);
  const runSheet = get('RunSheet', runSheetID);
  expect(runSheet).toMatchObject({ tWaitBeforeRun: 300, info: 'Typed', runDescription: 'Long run' });
  // A field that was emptied may be null or missing, and both count as empty here.
  expect([runSheet.mFuelAdded, runSheet.tyreSetID, runSheet.tyreFL?.tyreID].map((value) => value ?? null)).toEqual([
    ...[null, null, null],
  ]);
});

/** A plan with these runs, and what drafts it into all run sheets that there are. */
async function openPlan(runs: Fields[]) {
  const { add, ask, get, store } = openStore();
  const place = { sessionID: add('Session', {}), contestantID: add('Contestant', {}) };
  const runPlanID = add('RunPlan', { ...place, runs: [] });
  await ask('addRunToRunPlan', { runPlanID, runs }, '{ _id }');
  // The run sheets are read anew on each call, so a draft also gets those that were created since
  // the last one.
  const sheets = () => store.where('RunSheet', 'sessionID', place.sessionID);
  // The IDs come back in the order of the plan, so tests can take them apart by place.
  async function draft(): Promise<string[]> {
    const given = { runPlanID, runSheetIDS: sheets().map(({ _id }) => _id) };
    const plan = await ask('draftRunSheets', given, '{ runs { runSheetID } }');
    return plan.runs.map(({ runSheetID }: Fields) => runSheetID);
  }
  const lapsOf = (id: string) => store.where('Lap', 'runSheetID', id).sort((a, b) => a.NLapRun - b.NLapRun);
  const typesOf = (id: string) => lapsOf(id).map(({ lapType }) => lapType);
  return { add, ask, get, store, place, runPlanID, sheets, draft, lapsOf, typesOf };
}

/**
 * The laps are numbered from 1: sequence('OUT', 'IN') gives OUT as NLap 1 and IN as NLap 2.
 */
const sequence = (...types: string[]) => types.map((lapType, index) => ({ NLap: index + 1, lapType }));

// Each start is the fuel left by the run before plus what is added. No consumption is given here,
// so the amounts simply add up.
test('fuel that went in for a run that was skipped stays in the car when its plan is drafted again', async () => {
  const planned = { mFuelRefuel: 12, lapSequence: sequence('OUT', 'IN') };
  const { ask, get, runPlanID, draft } = await openPlan([planned, planned, planned]);
  const [first, second, third] = await draft();
  // The order is that of the first draft, also after the plan has been reordered below.
  const starts = () => [first, second, third].map((id) => get('RunSheet', id).mFuelRunStart);
  await ask('updateRunSheet', { _id: first, record: { mFuelAdded: 14 } }, '{ recordId }');
  // A start time on the second run makes the first one a skipped run, as it has neither a start
  // nor a driven lap.
  await ask('updateRunSheet', { _id: second, record: { startTimeManual: '2026-01-01T10:00:00Z' } }, '{ recordId }');
  // The 14 typed for the first run count although it was skipped: 14, then 14 + 12 = 26, then 26 +
  // 12 = 38.
  expect(starts()).toEqual([14, 26, 38]);
  await draft();
  expect(starts()).toEqual([14, 26, 38]);
  // Also where the plan says the same by now.
  await ask('updateRunInRunPlan', { runPlanID, NRun: 1, updatedFields: { mFuelRefuel: 14 } }, '{ _id }');
  await draft();
  expect(starts()).toEqual([14, 26, 38]);

  // It comes after all, as planned.
  await ask('reorderRunPlanRuns', { runPlanID, newNRunOrder: [2, 1, 3] }, '{ _id }');
  await ask('updateRunInRunPlan', { runPlanID, NRun: 2, updatedFields: { mFuelRefuel: 10 } }, '{ _id }');
  await draft();
  // The second run now leads with 12, the first follows with 12 + 10 = 22, and the third has 22 +
  // 12 = 34.
  expect(starts()).toEqual([22, 12, 34]);
});

// The first run sheet follows a plan that shrinks in two steps, and the second has laps that
// didn't come from the plan.
test('laps that are planned no more go, unless somebody has put something into them', async () => {
  const laps = ['OUT', 'PUSH', 'PUSH', 'COOL', 'IN'];
  const { ask, runPlanID, draft, lapsOf, typesOf } = await openPlan([{ lapSequence: sequence(...laps) }, {}]);
  const [first, second] = await draft();
  // The comment goes to the fourth lap, COOL, which neither of the later plans contains.
  const comment = { _id: lapsOf(first)[3]._id, record: { lapComment: 'Box if it rains' } };
  await ask('updateLapByID', comment, '{ recordId }');
  await ask('applyLapSequenceToRunSheet', { runSheetID: second, lapType: 'PUSH', lapCount: 2 }, '{ success }');
  const plan = (NRun: number, ...types: string[]) =>
    ask('updateRunInRunPlan', { runPlanID, NRun, updatedFields: { lapSequence: sequence(...types) } }, '{ _id }');

  await plan(1, 'OUT', 'IN');
  await draft();
  // The two PUSH laps are gone. COOL is kept for its comment and moves behind the planned laps.
  expect(typesOf(first)).toEqual(['OUT', 'IN', 'COOL']);
  // Without types the sequence is empty, which takes the planned laps away but not the commented
  // one. That one is then numbered 1.
  await plan(1);
  await draft();
  expect(lapsOf(first)).toMatchObject([{ NLapRun: 1, lapType: 'COOL', lapComment: 'Box if it rains' }]);
  // Those that were drafted in the run sheet itself give way only to planned ones.
  expect(typesOf(second)).toEqual(['PUSH', 'PUSH']);
  // The run has a planned sequence from here on, so the two PUSH laps are replaced by the single
  // OUT.
  await plan(2, 'OUT');
  await draft();
  expect(typesOf(second)).toEqual(['OUT']);
});

// Laps without times look alike in both run sheets, so it is the way they came in that has to tell
// them apart.
test('laps that somebody has added without times were driven, but not those of older drafts', async () => {
  const { ask, store, place, draft, typesOf } = await openPlan([{ lapSequence: sequence('OUT', 'IN') }]);
  const old = { ...place, _id: 'old', NRun: 1, NRunTiming: 1, lapCount: 3 };
  // These records are put straight into the store, with lapCount written by hand, and no operation
  // has added the laps.
  store.transaction(() => {
    store.put('RunSheet', old);
    for (const NLapRun of [1, 2, 3])
      store.put('Lap', { _id: `${NLapRun}`, runSheetID: 'old', NLapRun, lapType: 'SLOW' });
  });
  // The one planned run takes the run sheet that is there instead of creating another, and its two
  // laps replace the three SLOW ones.
  expect(await draft()).toEqual(['old']);
  expect(typesOf('old')).toEqual(['OUT', 'IN']);

  const { runSheet } = await ask('incrementRunSheet', { prevRunSheetID: 'old', record: {} }, '{ runSheet { _id } }');
  // Added one by one through forceAddLap, laps count as driven even without a time, and the next
  // draft has to leave them alone.
  for (const lapType of ['PUSH', 'COOL', 'SLOW'])
    await ask('forceAddLap', { runSheetID: runSheet._id, lap: { lapType } }, '{ _id }');
  await draft();
  expect(typesOf(runSheet._id)).toEqual(['PUSH', 'COOL', 'SLOW']);
});

// Four of five planned runs are deleted. Three of their run sheets hold something that a person
// has put in: a tyre pressure, a lap or a job. The fourth holds only what the plan has said.
test('the run sheet of a deleted planned run goes, unless it is of use to somebody', async () => {
  const names = ['kept', 'unused', 'typed', 'with a lap', 'with a job'];
  const planned = { lapSequence: sequence('OUT'), mFuelRefuel: 5, tyreFLID: 'fresh' };
  const { add, ask, get, place, runPlanID, sheets, draft } = await openPlan(
    names.map((description) => ({ ...planned, description })),
  );
  // The gap in the list skips the run sheet of 'unused', which nothing is done to.
  const [kept, , typed, withLap, withJob] = await draft();
  await ask('updateRunSheet', { _id: typed, record: { tyreFL: { pTyre: 180_000 } } }, '{ recordId }');
  await ask('forceAddLap', { runSheetID: withLap, lap: {} }, '{ _id }');
  await ask(
    'addJob',
    { record: { runSheetID: withJob, description: 'Bleed the brakes' }, target: 'JOB' },
    '{ recordId }',
  );
  // The runs are removed from the back, because those behind a removed run are renumbered.
  // Starting with 2 would turn run 3 into the new run 2.
  for (const NRun of [5, 4, 3, 2]) await ask('removeRunFromRunPlan', { runPlanID, NRun }, '{ _id }');
  await ask('addRunToRunPlan', { runPlanID, runs: [{ description: 'new' }] }, '{ _id }');
  const [, added] = await draft();
  const inOrder = () => sheets().sort((a, b) => a.NRunTiming - b.NRunTiming);
  // Five run sheets are left. The one of the new run stands right after the kept one, as in the
  // plan, and the three without a planned run come behind it.
  expect(inOrder().map(({ _id }) => _id)).toEqual([kept, added, typed, withLap, withJob]);
  expect(get('RunSheet', typed).runDescription).toBe('typed');

  // Another plan has it.
  add('RunPlan', { ...place, runs: [{ _id: 'r', NRun: 1, runSheetID: added }] });
  // Nothing was typed into this run sheet, so only the link from the other plan can keep it once
  // its run is removed here.
  await ask('removeRunFromRunPlan', { runPlanID, NRun: 2 }, '{ _id }');
  await draft();
  expect(inOrder().map(({ _id }) => _id)).toEqual([kept, added, typed, withLap, withJob]);
});

// The plan grows by one run before each draft, while run sheets turn up that belong to none of its
// runs.
test('a run that nobody had planned takes no place in the plan', async () => {
  const { add, get, ask } = openStore();
  const place = { sessionID: add('Session', {}), contestantID: add('Contestant', {}) };
  // The timed lap is what makes this a driven run.
  const drive = (NRunTiming: number) => {
    const runSheetID = add('RunSheet', { ...place, NRun: NRunTiming, NRunTiming });
    add('Lap', { runSheetID, NLapRun: 1, lapType: 'PUSH', tLapMax: 90 });
    return runSheetID;
  };
  const runPlanID = add('RunPlan', { ...place, runs: [] });
  // Each call appends one run and then drafts the whole plan, so the answer has one ID more each
  // time.
  const draft = async (description: string, ...runSheetIDS: string[]) => {
    await ask('addRunToRunPlan', { runPlanID, runs: [{ description }] }, '{ _id }');
    const plan = await ask('draftRunSheets', { runPlanID, runSheetIDS }, '{ runs { runSheetID } }');
    return plan.runs.map(({ runSheetID }: Fields) => runSheetID);
  };
  // As long as nothing is linked, the plan is compared with what was driven in order.
  const planned = drive(1);
  expect(await draft('A', planned)).toEqual([planned]);
  const unplanned = drive(2);
  // A is linked by now, so the second driven run is not taken for B, which gets a new run sheet
  // with number 3.
  const [first, next] = await draft('B', planned, unplanned);
  expect(first).toBe(planned);
  expect(get('RunSheet', next)).toMatchObject({ NRunTiming: 3, runDescription: 'B' });
  // Nor does one whose car has just left, before its first lap.
  const start = { startTimeManual: new Date(Date.now() - 60_000).toISOString() };
  const out = add('RunSheet', { ...place, NRun: 4, NRunTiming: 4, runDescription: 'Brakes', ...start });
  // This run sheet has no lap at all, and only its start time, a minute ago, tells that it is in
  // use. C must not take it or write its description over Brakes.
  expect(await draft('C', planned, unplanned, next, out)).not.toContain(out);
  expect(get('RunSheet', out)).toMatchObject({ runDescription: 'Brakes' });
});

// A link in the middle of a plan has to leave enough for the runs before it, and must not let
// those after it reach back.
test('runs that were driven before the one that somebody has linked keep their run sheets', async () => {
  const { add, ask } = openStore();
  const place = { sessionID: add('Session', {}), contestantID: add('Contestant', {}) };
  const driven = [1, 2, 3, 4].map((NRunTiming) => {
    const runSheetID = add('RunSheet', { ...place, NRun: NRunTiming, NRunTiming });
    add('Lap', { runSheetID, NLapRun: 1, lapType: 'PUSH', tLapMax: 90 });
    return runSheetID;
  });
  const runPlanID = add('RunPlan', { ...place, runs: [] });
  // The third run was one that nobody had planned.
  const runs = [{}, {}, { runSheetID: driven[3] }, {}];
  await ask('addRunToRunPlan', { runPlanID, runs }, '{ _id }');
  const plan = await ask('draftRunSheets', { runPlanID, runSheetIDS: driven }, '{ runs { runSheetID } }');
  const linked = plan.runs.map(({ runSheetID }: Fields) => runSheetID);
  // The first two runs take the first two run sheets in order, and the third keeps its link to the
  // fourth. The last planned run can't go back to the third run sheet, so it gets a new one.
  expect(linked).toEqual([driven[0], driven[1], driven[3], expect.any(String)]);
  expect(driven).not.toContain(linked[3]);
});

// Both runs are drafted first, and then the run sheet of the first is linked with the second by
// hand.
test('two planned runs that were driven in the other order stay apart', async () => {
  const { add, ask } = openStore();
  const place = { sessionID: add('Session', {}), contestantID: add('Contestant', {}) };
  const runPlanID = add('RunPlan', { ...place, runs: [] });
  const draft = async (runSheetIDS: string[]) => {
    const plan = await ask('draftRunSheets', { runPlanID, runSheetIDS }, '{ runs { runSheetID } }');
    return plan.runs.map(({ runSheetID }: Fields) => runSheetID);
  };
  await ask('addRunToRunPlan', { runPlanID, runs: [{}, {}] }, '{ _id }');
  const [first, second] = await draft([]);
  add('Lap', { runSheetID: first, NLapRun: 1, lapType: 'PUSH', tLapMax: 90 });
  // Linking the run sheet with run 2 also takes it away from run 1, as a run sheet stands for one
  // planned run.
  await ask('updateRunInRunPlan', { runPlanID, NRun: 2, updatedFields: { runSheetID: first } }, '{ _id }');
  // Run 1 has lost its link and takes the run sheet that run 2 has given up, so the two have
  // changed places.
  expect(await draft([first, second])).toEqual([second, first]);
});

// The plan gets one new run before the driven one and one after it, and a single unlinked run
// sheet is there for both.
test('a run that somebody has added by hand goes to one of the new planned runs, not to several', async () => {
  const { ask, runPlanID, draft } = await openPlan([{}]);
  const [driven] = await draft();
  await ask('forceAddLap', { runSheetID: driven, lap: { tLapManual: 90 } }, '{ _id }');
  const { runSheet } = await ask('incrementRunSheet', { prevRunSheetID: driven, record: {} }, '{ runSheet { _id } }');
  // NRun 1 puts the new run in front, so the driven one becomes run 2.
  await ask('insertRunInRunPlan', { runPlanID, run: {}, NRun: 1 }, '{ _id }');
  await ask('addRunToRunPlan', { runPlanID, runs: [{}] }, '{ _id }');
  const linked = await draft();
  // The first new run takes the run sheet that was added by hand. Three different IDs show that
  // the last run has not taken it as well.
  expect(linked.slice(0, 2)).toEqual([runSheet._id, driven]);
  expect(new Set(linked).size).toBe(3);
});

// The plan is cloned three times: to its own session, to another event on the same track, and to
// an event on another track.
test('a plan for another event leaves behind what is not there', async () => {
  const { add, ask } = openStore();
  const contestantID = add('Contestant', {});
  // Each call creates an event of its own, so two sessions made here never share one.
  const sessionAt = (trackID: string, entry: Fields) =>
    add('Session', { eventID: add('Event', { trackID, contestants: [{ _id: contestantID, ...entry }] }) });
  const here = sessionAt('oval', { driverIDs: ['ann', 'bob'], tyreSetIDs: ['s1', 's2'] });
  // ann gets set s1 with tyre t1, and bob gets s2 with t2.
  const runs = ['ann', 'bob'].map((selectedDriverID, index) => ({
    selectedDriverID,
    tyreSetID: `s${index + 1}`,
    tyreFLID: `t${index + 1}`,
    mFuelRefuel: 18,
  }));
  const plan = { sessionID: here, contestantID, tLapExpected: { PUSH: 90 }, trackLayoutID: 'short', mFuelFullTank: 96 };
  const runPlanID = add('RunPlan', { ...plan, runs });
  const selection =
    '{ mFuelFullTank trackLayoutID tLapExpected { PUSH } runs { selectedDriverID tyreSetID tyreFLID } }';
  const clonedTo = (sessionID: string) => ask('cloneRunPlan', { runPlanID, contestantID, sessionID }, selection);

  const all = { selectedDriverID: 'bob', tyreSetID: 's2', tyreFLID: 't2' };
  // Inside the same event nothing is dropped.
  expect(await clonedTo(here)).toMatchObject({ tLapExpected: { PUSH: 90 }, runs: [{}, all] });
  // The other events know bob and s2 only, so the first run loses its driver and its set, and the
  // tyre goes with the set.
  const none = { selectedDriverID: null, tyreSetID: null, tyreFLID: null };
  const entry = { driverIDs: ['bob'], tyreSetIDs: ['s2'] };
  expect(await clonedTo(sessionAt('oval', entry))).toMatchObject({ trackLayoutID: 'short', runs: [none, all] });
  // On another track the layout and the lap times go too, while mFuelFullTank stays, as the
  // contestant is the same.
  expect(await clonedTo(sessionAt('hills', entry))).toEqual({
    mFuelFullTank: 96,
    trackLayoutID: null,
    tLapExpected: null,
    runs: [none, all],
  });
});

// The first run is known already and runs past midnight. The second is created by the import and
// begins with a lap that has no time.
test('imported laps tell when a run was driven, and which laps are no pit laps any more', async () => {
  const { add, get, ask, store } = openStore();
  const sessionID = add('Session', {});
  const contestantID = add('Contestant', {});
  const startTimeLTS = '2026-05-01T09:00:00.000Z';
  const known = add('RunSheet', { sessionID, contestantID, NRun: 1, NRunTiming: 1, startTimeLTS });
  for (const [index, lapType] of ['OUT', 'COOL', 'IN'].entries())
    add('Lap', { runSheetID: known, NLapRun: index + 1, lapType, tDayPitIn: startTimeLTS, lapComment: `${index}` });
  // tDay is the moment at which the lap ended, so 23:58:30 plus the next lap's 91 seconds gives
  // 00:00:01 on the following day.
  const lap = (NLapRun: number, tLapMax: number, time: string, BPitOut = false, BPitIn = false) => {
    return { NLapRun, tLapMax, tSectorsTiming: [], tDay: `2026-05-${time}.000Z`, BPitOut, BPitIn };
  };
  const runs = [
    { NRun: 1, laps: [lap(1, 90, '01T23:58:30'), lap(2, 91, '02T00:00:01'), lap(3, 92, '02T00:01:33')] },
    { NRun: 2, laps: [lap(1, 999, '02T12:00:00', true), lap(2, 95, '02T12:01:35', false, true)] },
  ];
  const answer = await ask('applyTimingImport', { sessionID, contestantID, runs }, '{ createdRunSheetIDs }');
  // The start is the end of the first lap less its time: 23:58:30 minus 90 seconds is 23:57:00. It
  // doesn't follow the startTimeLTS stored before.
  expect(get('RunSheet', known)).toMatchObject({
    startTime: '2026-05-01T23:57:00.000Z',
    endTime: '2026-05-02T00:01:33.000Z',
  });
  const laps = store.where('Lap', 'runSheetID', known).sort((a, b) => a.NLapRun - b.NLapRun);
  // The timing saw no pit stop in these laps, so OUT and IN lose their types. COOL says nothing
  // about the pits and stays, and so do the comments.
  expect(laps.map(({ lapType, lapComment }) => [lapType, lapComment])).toEqual([
    [undefined, '0'],
    ['COOL', '1'],
    [undefined, '2'],
  ]);
  // 999 stands for a lap without a time.
  expect(get('RunSheet', answer.createdRunSheetIDs[0])).toMatchObject({
    startTime: '2026-05-02T12:00:00.000Z',
    endTime: '2026-05-02T12:01:35.000Z',
  });
});

// The qualifying run is entered before the practice run although its session comes later, so the
// order of entry can't stand in for that of the sessions.
test("a session's first run goes on with what the car has left, but none that has begun already", async () => {
  const { add, ask, get, store } = openStore();
  const eventID = add('Event', {});
  const contestantID = add('Contestant', {});
  const [practice, qualifying, race] = [1, 2, 3].map((day) =>
    add('Session', { eventID, tSessionStart: `2026-05-0${day}T10:00:00.000Z` }),
  );
  const start = (sessionID: string, record: Fields) =>
    ask('addRunSheet', { record: { sessionID, contestantID, ...record } }, '{ recordId }');
  const draft = async (sessionID: string) => {
    // Each call makes a plan with one run that is linked with nothing yet.
    const runPlanID = add('RunPlan', { sessionID, contestantID, runs: [{ _id: 'r', NRun: 1, mFuelRefuel: 5 }] });
    const runSheetIDS = store.where('RunSheet', 'sessionID', sessionID).map(({ _id }) => _id);
    return (await ask('draftRunSheets', { runPlanID, runSheetIDS }, '{ runs { runSheetID } }')).runs[0].runSheetID;
  };
  const begun = await start(qualifying, { mFuelAdded: 50, startTimeManual: '2026-05-02T10:01:00.000Z' });
  await start(practice, { mFuelAdded: 30 });
  expect(await draft(qualifying)).toBe(begun.recordId);
  // The run had begun with 50. Neither the 30 left from practice nor the planned 5 may be added to
  // it.
  expect(get('RunSheet', begun.recordId).mFuelRunStart).toBe(50);

  const runs = [{ NRun: 1, laps: [{ NLapRun: 1, tLapMax: 90 }] }];
  const imported = await ask('applyTimingImport', { sessionID: race, contestantID, runs }, '{ createdRunSheetIDs }');
  // The race goes on from qualifying, the session right before it: no fuel is added or used, so
  // its first run starts with the same 50.
  expect(get('RunSheet', imported.createdRunSheetIDs[0])).toMatchObject({
    mFuelRunStart: 50,
    prevRunSheetID: begun.recordId,
  });
});
