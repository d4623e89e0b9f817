/*
 * Follows a car through its sessions and checks that the places which show its fuel, laps, times
 * and tyre distance agree. The first test changes the plan and drives runs in turn, drafts the run
 * sheets and compares the store with figures computed by the client's functions and with the
 * printed report. The second does the same for planner and run sheets when an earlier session
 * leaves fuel behind. The steps within a test build on each other, so a changed number shifts the
 * expectations after it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { runSheetsLeft } from '../../src/domain/draft-outcome.ts';
import { isClosed, lapsOfDistance, type RecordedRun } from '../../src/domain/driven-laps.ts';
import { expectedLapTimes } from '../../src/domain/lap-sequences.ts';
import { calculateRunPlanRuns } from '../../src/domain/run-plan.ts';
import { timeString } from '../../src/domain/time.ts';
import { reportConfigSchema } from '../../src/reports/config/report-config.ts';
import type { Lap } from '../../src/runs/data/run-sheet.ts';
import { calculateLapEnergyRows } from '../../src/runsheet/laps/lap-rows.ts';
import { openReport } from '../report/report.ts';
import { reportPage } from '../report/reportPage.ts';
import type { Fields, Stored } from '../store.ts';
import { openStore } from '../testing/ask.ts';

// The second test fakes the clock, and this gives it back even when an expectation fails.
afterEach(() => void vi.useRealTimers());

const fromNow = (minutes: number) => new Date(Date.now() + minutes * 60_000).toISOString();

/**
 * The order matters: the cells of the report are compared by position in expectRuns.
 */
const columns = ['NRunTiming', 'runDescription', 'mFuelRunStart', 'lapcount', 'fastestLap'];
const pages = { runInfo: { active: true, columns }, weather: { active: false, splitDataByDays: false } };

/** A car that takes 2 kg for each lap of 5 km, with a plan for its session. */
function openSession() {
  // Only PUSH has a known consumption, yet the other lap types are reckoned with the same 2 kg, so
  // a run of four laps takes 8.
  const { add, ask, asker, get, store } = openStore();
  const trackLayoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
  const [old, fresh] = ['old', 'fresh'].map((name) => add('Tyre', { name }));
  const sets = [old, fresh].map((tyreIDFL) => add('TyreSet', { tyreIDFL }));
  const contestantID = add('Contestant', { startNumber: '7' });
  const eventID = add('Event', {
    trackLayoutIDs: [trackLayoutID],
    consumptions: [{ trackLayoutID, fuelRequired: { PUSH: 2 } }],
    referenceLaptimes: [{ trackLayoutID, OUT: 120, PUSH: 100, IN: 130 }],
    contestants: [{ _id: contestantID }],
  });
  const place = { sessionID: add('Session', { eventID, name: 'FP1', tSessionStart: fromNow(-90) }), contestantID };
  const runPlanID = add('RunPlan', { ...place, runs: [] });

  // The last argument picks the tyres, 0 the old and 1 the fresh ones. The description serves as
  // the run's name throughout the test, so it must be unique.
  const run = (description: string, mFuelRefuel: number, laps = ['OUT', 'PUSH', 'PUSH', 'IN'], set = 1) => ({
    description,
    mFuelRefuel,
    lapSequence: laps.map((lapType, index) => ({ NLap: index + 1, lapType })),
    tyreSetID: sets[set],
    tyreFLID: [old, fresh][set],
  });
  // Reads the store anew at each call, since drafts renumber, add and remove run sheets.
  const runs = (): Stored[] =>
    store.where('RunSheet', 'contestantID', contestantID).sort((a, b) => a.NRunTiming - b.NRunTiming);
  const find = (description: string) => runs().find((one) => one.runDescription === description) as Stored;
  const lapsOf = (description: string) =>
    store.where('Lap', 'runSheetID', find(description)._id).sort((a, b) => a.NLapRun - b.NLapRun);
  // Asks through the API for the fields the client's functions work on, so that these are tested
  // with an answer and not with stored records.
  const recorded = async (): Promise<(RecordedRun & { _id: string })[]> => {
    const lap = '{ _id lapType NLapRunManual tLapManual tLapMax }';
    const selection = `{ items { _id NRunTiming startTime endTimeManual mFuelRunStart laps ${lap} } }`;
    return (await ask('runSheets', { filter: { contestantID } }, selection)).items;
  };

  // Gives the sentence that tells which run sheets the draft left alone, or undefined if there
  // were none.
  async function draft() {
    const given = { runPlanID, runSheetIDS: runs().map(({ _id }) => _id) };
    const plan = await ask('draftRunSheets', given, '{ runs { runSheetID description } }');
    return runSheetsLeft(await recorded(), plan.runs);
  }

  /** Of each run its number, name, fuel at its start and end, driven laps and best lap; then the tyres' kilometres. */
  async function expectRuns(after: string, expected: string[], kilometres: number[]) {
    const all = runs();
    const shown = all.map((one) => {
      const { NRunTiming, runDescription, mFuelRunStart, mFuelRunEnd, drivenLapCount, fastestLap } = one;
      // A best lap of 99.5 reads 1:39.500. Without one the text is empty, and trim takes off the
      // space before it.
      const best = timeString(fastestLap);
      return `${NRunTiming} ${runDescription}: ${mFuelRunStart} > ${mFuelRunEnd}, ${drivenLapCount} ${best}`.trim();
    });
    expect(shown, after).toEqual(expected);
    // Mileage is stored in metres: four laps of 5000 are expected as 20.
    expect(
      [old, fresh].map((id) => get('Tyre', id).mileage / 1000),
      after,
    ).toEqual(kilometres);

    // All who show the same figure show the same.
    const linked = all.map(({ _id }, place) => [all[place - 1]?._id, _id, all[place + 1]?._id]);
    // The links must follow the run numbers without a gap, with undefined before the first run and
    // after the last. A deleted or moved run shows up here if its neighbours still point to it.
    expect(all.map((one) => [one.prevRunSheetID, one._id, one.nextRunSheetID])).toEqual(linked);
    const asRead = await recorded();
    const event: Fields = get('Event', eventID);
    // The client's lap table must end with the fuel that the store has for the run's end. Whether
    // a run is closed depends on the others too, so isClosed is given the whole list.
    const figures = asRead.map((run) => {
      const lapTable = calculateLapEnergyRows(event, run.laps as Lap[], run, isClosed(run, asRead));
      return [run._id, lapsOfDistance(run).length, lapTable.at(-1)?.mFuelLapEndCalculated];
    });
    // Compared by ID, so the order of the answer plays no part.
    expect(Object.fromEntries(figures.map(([id, ...rest]) => [id, rest])), after).toEqual(
      Object.fromEntries(all.map(({ _id, drivenLapCount, mFuelRunEnd }) => [_id, [drivenLapCount, mFuelRunEnd]])),
    );
    const times = all.flatMap(({ fastestLap }) => fastestLap ?? []);
    const [best] = store.where('BestValues', 'sessionID', place.sessionID);
    // While no run has a time, no best value may be left for the session either.
    expect(best?.fastestLap.time).toBe(times.length ? Math.min(...times) : undefined);
    const report = openReport(asker(), get('Event', eventID), reportConfigSchema.parse({ pageConfigs: pages }));
    // Only rows that begin with a td cell match, which leaves out a header made of th. Markup
    // inside a cell is removed before comparing.
    const rows = [...(await reportPage(report)).matchAll(/<tr>(<td.*?)<\/tr>/g)].map(([, row]) =>
      [...row.matchAll(/<td[^>]*>(.*?)<\/td>/g)].map(([, cell]) => cell.replace(/<[^>]*>/g, '')),
    );
    expect(rows).toEqual(
      all.map((one) => [
        `${one.NRunTiming}`,
        one.runDescription,
        one.mFuelRunStart.toFixed(1),
        `${one.drivenLapCount}`,
        timeString(one.fastestLap),
      ]),
    );
  }

  const changeRun = (name: string, record: Fields) =>
    ask('updateRunSheet', { _id: find(name)._id, record }, '{ recordId }');
  // Fills the laps from the first on and leaves the rest without a time, so fewer times than laps
  // make a run that is still under way.
  async function typeTimes(name: string, times: readonly number[]) {
    const laps = lapsOf(name);
    for (const [index, tLapManual] of times.entries())
      await ask('updateLapByID', { _id: laps[index]._id, record: { tLapManual } }, '{ recordId }');
  }
  return { ask, runPlanID, run, find, lapsOf, draft, expectRuns, changeRun, typeTimes };
}

test('plan, run sheets, fuel, tyres, best laps and report agree, however a session goes on', async () => {
  const { ask, runPlanID, run, find, lapsOf, draft, expectRuns, changeRun, typeTimes } = openSession();
  // A and B use the old tyres, the rest the fresh ones, so the two distances can be told apart.
  const first = [run('A', 50, undefined, 0), run('B', 10, undefined, 0), run('C', 10), run('D', 10)];
  await ask('addRunToRunPlan', { runPlanID, runs: [...first, run('E', 10), run('F', 20, ['OUT', 'IN'])] }, '{ _id }');
  expect(await draft()).toBeUndefined();
  // Each run starts with what the one before leaves plus its own refuel: A goes from 50 to 42, B
  // adds 10 and starts with 52. F has two laps and so takes 4 from 70.
  const planned = ['1 A: 50 > 42, 0', '2 B: 52 > 44, 0', '3 C: 54 > 46, 0', '4 D: 56 > 48, 0'];
  await expectRuns('a draft', [...planned, '5 E: 58 > 50, 0', '6 F: 70 > 66, 0'], [0, 0]);

  await changeRun('A', { startTimeManual: fromNow(-80) });
  // Two of them are just as expected.
  await typeTimes('A', [120, 100, 99.5, 131]);
  expect(await draft()).toBe('Left as they are: run 1, which has begun');
  const drivenA = '1 A: 50 > 42, 4 1:39.500';
  await expectRuns('a run in full', [drivenA, ...planned.slice(1), '5 E: 58 > 50, 0', '6 F: 70 > 66, 0'], [20, 0]);

  await changeRun('B', { startTimeManual: fromNow(-60) });
  await typeTimes('B', [120, 99.1]);
  // While B is open, its end still counts the four planned laps, hence 44. Driven laps and tyres
  // count just the two that have a time, which brings the old tyres to 30 km.
  const underWay = ['2 B: 52 > 44, 2 1:39.100', ...planned.slice(2), '5 E: 58 > 50, 0', '6 F: 70 > 66, 0'];
  await expectRuns('half a run', [drivenA, ...underWay], [30, 0]);
  await changeRun('B', { endTimeManual: fromNow(-55) });
  await draft();
  // Once ended, B has used fuel for two laps only: 52 less 4 is 48. The runs after it start with 4
  // more than before.
  const drivenB = '2 B: 52 > 48, 2 1:39.100';
  const afterB = ['3 C: 58 > 50, 0', '4 D: 60 > 52, 0', '5 E: 62 > 54, 0', '6 F: 74 > 70, 0'];
  await expectRuns('a run cut short', [drivenA, drivenB, ...afterB], [30, 0]);

  // D starts although C never did, so C is now a skipped run.
  await changeRun('D', { startTimeManual: fromNow(-40) });
  await typeTimes('D', [121, 100, 100, 130]);
  await ask('forceAddLap', { runSheetID: find('D')._id, lap: { lapType: 'IN' } }, '{ _id }');
  expect(await draft()).toBe('Left as they are: runs 1, 2 and 4, which have begun');
  // C neither refuels nor burns anything and stays at 48. D adds its 10 to that and takes 10 for
  // five laps, the added one included, which also puts 25 km on the fresh tyres.
  const driven = [drivenA, drivenB, '3 C: 48 > 48, 0', '4 D: 58 > 48, 5 1:40.000'];
  await expectRuns('a run skipped', [...driven, '5 E: 58 > 50, 0', '6 F: 70 > 66, 0'], [30, 25]);

  await ask('insertRunInRunPlan', { runPlanID, run: run('G', 1, ['OUT', 'IN']), NRun: 6 }, '{ _id }');
  // The comment is typed into a planned run to see that later drafts keep its laps instead of
  // making new ones.
  const lap = lapsOf('E')[1];
  await ask('updateLapByID', { _id: lap._id, record: { lapComment: 'Brakes' } }, '{ recordId }');
  await draft();
  // G goes in before F: 50 and 1 make 51, less 4 is 47, and F starts with 47 and 20.
  await expectRuns('one added', [...driven, '5 E: 58 > 50, 0', '6 G: 51 > 47, 0', '7 F: 67 > 63, 0'], [30, 25]);
  expect(lapsOf('E').map(({ lapComment }) => lapComment)).toEqual([undefined, 'Brakes', undefined, undefined]);

  // The list names the present numbers in their new order, so 7, 6, 5 turns the last three round
  // and F comes right after D.
  await ask('reorderRunPlanRuns', { runPlanID, newNRunOrder: [1, 2, 3, 4, 7, 6, 5] }, '{ _id }');
  await draft();
  await expectRuns('two exchanged', [...driven, '5 F: 68 > 64, 0', '6 G: 65 > 61, 0', '7 E: 71 > 63, 0'], [30, 25]);

  await ask('removeRunFromRunPlan', { runPlanID, NRun: 6 }, '{ _id }');
  await draft();
  // Without G, E starts from what F leaves: 64 and 10 make 74.
  await expectRuns('one deleted', [...driven, '5 F: 68 > 64, 0', '6 E: 74 > 66, 0'], [30, 25]);

  // Somebody has typed into it.
  await ask('removeRunFromRunPlan', { runPlanID, NRun: 6 }, '{ _id }');
  expect(await draft()).toBe(
    'Left as they are: runs 1, 2 and 4, which have begun, and run 6, which is not in the plan',
  );
  // E is gone from the plan but its run sheet stays, comment and all, so the figures are those of
  // before.
  await expectRuns('another deleted', [...driven, '5 F: 68 > 64, 0', '6 E: 74 > 66, 0'], [30, 25]);
});

test('planner and run sheets name the same fuel and time, from what the session before has left', async () => {
  // A standing clock makes the remaining seconds exact. Only Date is faked, so asynchronous work
  // goes on as usual.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-05-02T10:00:00Z') });
  const { add, ask, get, store } = openStore();
  const trackLayoutID = add('TrackLayout', {});
  const eventID = add('Event', {
    trackLayoutIDs: [trackLayoutID],
    consumptions: [{ trackLayoutID, fuelRequired: { PUSH: 2 } }],
    referenceLaptimes: [{ trackLayoutID, OUT: 120, PUSH: 100 }],
  });
  const contestantID = add('Contestant', {});
  const [practice, qualifying] = [
    { tSessionStart: fromNow(-120), tSessionEnd: fromNow(-60) },
    { tSessionStart: fromNow(0), tSessionEnd: fromNow(60) },
  ].map((times) => add('Session', { eventID, ...times }));
  const place = { sessionID: qualifying, contestantID };
  // Nobody knows how long a COOL lap takes, and the plan has a time of its own for IN.
  const runPlanID = add('RunPlan', { ...place, tLapExpected: { IN: 130 }, runs: [] });
  const lapSequence = ['OUT', 'PUSH', 'COOL', 'IN'].map((lapType, index) => ({ NLap: index + 1, lapType }));
  const run = { mFuelRefuel: 12, tWaitBeforeRun: 60, lapSequence };
  // Three equal runs add 12 and burn 8 each, so the fuel grows by 4 from one to the next.
  await ask('addRunToRunPlan', { runPlanID, runs: [run, run, run] }, '{ _id }');

  const runs = (sessionID = qualifying) =>
    store.where('RunSheet', 'sessionID', sessionID).sort((a, b) => a.NRunTiming - b.NRunTiming);
  const draft = () => ask('draftRunSheets', { runPlanID, runSheetIDS: runs().map(({ _id }) => _id) }, '{ _id }');
  const change = (_id: string, record: Fields) => ask('updateRunSheet', { _id, record }, '{ recordId }');
  const type = async ({ _id }: Stored, ...times: number[]) => {
    const laps = store.where('Lap', 'runSheetID', _id).sort((a, b) => a.NLapRun - b.NLapRun);
    for (const [index, tLapManual] of times.entries())
      await ask('updateLapByID', { _id: laps[index]._id, record: { tLapManual } }, '{ recordId }');
  };
  // A missing value becomes null, so that a row keeps its three places and a gap is visible in the
  // comparison.
  const sheets = () =>
    runs().map((one) =>
      [one.mFuelRunStart, one.mFuelRunEnd, one.tSessionRemainingEndRun].map((value) => value ?? null),
    );
  // Computes the figures as the planner does, from the plan, the event, the answered run sheets
  // and the last run of the practice. That last one is undefined until the practice has a run.
  async function planner() {
    const lap = '{ lapType NLapRunManual tLapManual tLapMax }';
    const fuel = 'mFuelRunStart mFuelRunEnd dashboard { mFuelRunStart mFuelRunEnd }';
    const selection = `{ items { _id NRunTiming startTime endTime endTimeManual ${fuel} laps ${lap} } }`;
    const { items } = await ask('runSheets', { filter: place }, selection);
    const plan: Fields = get('RunPlan', runPlanID);
    const event: Fields = get('Event', eventID);
    const merged = calculateRunPlanRuns(
      { ...plan, session: get('Session', qualifying) },
      expectedLapTimes(plan.tLapExpected, event),
      event.consumptions[0].fuelRequired,
      [],
      items,
      Date.now(),
      runs(practice).at(-1) as Fields,
    );
    return merged.map((one) => [
      one.mFuelRunStart,
      one.mFuelRunEnd,
      one.resolvedSessionTimeLeft ?? one.plannedSessionTimeLeft,
    ]);
  }

  await draft();
  const [first, , last] = runs();
  await change(first._id, { tSessionRemainingOverride: 3540 });
  // The laps known by time take 120, 100 and 130 seconds, and COOL adds nothing: 3540 less 350 is
  // 3190. The next run also waits 60, which gives 2780, and the third 2370.
  const planned = [
    [12, 4, 3190],
    [16, 8, 2780],
    [20, 12, 2370],
  ];
  expect(sheets()).toEqual(planned);
  expect(await planner()).toEqual(planned);

  // The practice is noted late.
  const record = { sessionID: practice, contestantID, mFuelAdded: 34, startTimeManual: fromNow(-100) };
  const { recordId } = await ask('addRunSheet', { record }, '{ recordId }');
  for (const tLapManual of [100, 101])
    await ask('forceAddLap', { runSheetID: recordId, lap: { tLapManual } }, '{ _id }');
  await draft();
  // The practice took 34 and burned 4 in two laps, so 30 are left for the first run here. The
  // times don't change.
  const after = planned.map(([start, end, time]) => [start + 30, end + 30, time]);
  expect(sheets()).toEqual(after);
  expect(await planner()).toEqual(after);
  await change(recordId, { dashboard: { mFuelRunEnd: 29 } });
  // The reading of 29 replaces the computed 30: with 12 added the run starts at 41, and four laps
  // bring it to 33.
  expect(sheets()[0].slice(0, 2)).toEqual([41, 33]);
  expect(await planner()).toEqual(sheets());

  await change(first._id, { startTimeManual: fromNow(1) });
  vi.setSystemTime(Date.now() + 10 * 60_000);
  await type(first, 121, 100, 140, 130);
  // The run lasted from minute 1 to minute 9, so 480 seconds pass although the typed laps add up
  // to 491. The next run starts from the reading of 32, not from the computed 33.
  await change(first._id, { endTimeManual: fromNow(-1), dashboard: { mFuelRunStart: 41, mFuelRunEnd: 32 } });
  expect(
    sheets()
      .slice(1)
      .map(([start]) => start),
  ).toEqual([44, 48]);
  // Ten minutes later the last run starts while the second hasn't, which makes the second a
  // skipped one.
  vi.setSystemTime(Date.now() + 10 * 60_000);
  await change(last._id, { startTimeManual: fromNow(0) });
  const bands = [{ lapType: 'PREP' }];
  await ask('setLaptimeThresholds', { runSheetID: first._id, bands }, '{ _id }');
  expect(await ask('applyLaptimeThresholds', { runSheetID: first._id, scope: 'SESSION' })).toBe(2);
  await draft();
  const types = store.where('Lap', 'runSheetID', last._id).map(({ lapType }) => lapType);
  // The thresholds must not have changed the planned types of this run, nor may the draft have
  // doubled its laps. Sorting means that their order isn't checked.
  expect(types.sort()).toEqual(['COOL', 'IN', 'OUT', 'PUSH']);
  // The first run ends with 3540 less 480. The skipped one keeps its 32 and takes only the wait of
  // 60 off the time. The last starts 20 minutes into the hour, with 2400 seconds left, and needs
  // 350.
  expect(sheets()).toEqual([
    [41, 33, 3060],
    [32, 32, 3000],
    [44, 36, 2050],
  ]);
  // It shows the car's own reading, and of a run that was skipped when it should have ended.
  expect(await planner()).toEqual([
    [41, 32, 3060],
    [32, 32, 2780],
    [44, 36, 2050],
  ]);
});
