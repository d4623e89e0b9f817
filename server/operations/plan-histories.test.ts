/*
 * Plays random histories of two sessions and checks after each step that the planner's figures
 * equal those of the run sheets. A step drives a run, changes the plan or changes a run sheet;
 * then the plans are drafted again and both sides are read for fuel and time left. The planner's
 * side is computed with the client's own functions from the answers of its page, the other side
 * comes straight from the store. One store and a faked clock serve all cases, so each case adds an
 * event, sessions and a contestant of its own.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { mergedRunsOf, runBeforeSession } from '../../src/planning/planner/data/run-plan.ts';
import { tryCases } from '../../tools/random.ts';
import { inOrder } from '../list.ts';
import type { Fields, Stored } from '../store.ts';
import { answersOf } from '../testing/answers.ts';
import { openStore } from '../testing/ask.ts';
import { runsBeside } from './runs-of-car.ts';

const MINUTE = 60_000;
/**
 * Counts from the faked clock, so the same call gives a later time once a step has moved it.
 */
const fromNow = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString();

// Only Date is faked. Real timers go on, so that nothing that waits for one hangs.
beforeAll(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterAll(() => void vi.useRealTimers());

const { store, add, ask, asker, get } = openStore();
const page: Fields = answersOf(asker());
const trackLayoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
const event = {
  trackLayoutIDs: [trackLayoutID],
  consumptions: [{ trackLayoutID, fuelRequired: { PUSH: 2 } }],
  referenceLaptimes: [{ trackLayoutID, OUT: 120, PUSH: 100, IN: 130 }],
};

test('however runs are planned, driven and left out, planner and run sheets say the same after a draft', () =>
  tryCases(12, async ({ below, pick }) => {
    const eventID = add('Event', event);
    const practice = add('Session', { eventID, tSessionStart: fromNow(0), tSessionEnd: fromNow(90) });
    // Half an hour lies between the sessions, and prevSessionID links them, so that fuel can carry
    // over from the practice.
    const next = { eventID, tSessionStart: fromNow(120), tSessionEnd: fromNow(300), prevSessionID: practice };
    const sessionIDs = [practice, add('Session', next)];
    const contestantID = add('Contestant', {});
    const runPlanIDs = sessionIDs.map((sessionID) => add('RunPlan', { sessionID, contestantID, runs: [] }));
    const runsOf = (sessionID: string) => inOrder(runsBeside(store, { sessionID, contestantID }), 'NRunTiming');
    const runs = () => sessionIDs.flatMap(runsOf);
    const change = (_id: string, record: Fields) => ask('updateRunSheet', { _id, record }, '{ recordId }');

    // The sequence loses up to two laps from its front and is numbered from 1 again: a cut of 1
    // leaves PUSH as lap 1 and IN as lap 2.
    const planned = () => ({
      mFuelRefuel: 1 + below(12),
      fuelDrainedBeforeRun: !below(6),
      tWaitBeforeRun: 60 + below(200),
      lapSequence: ['OUT', 'PUSH', 'IN'].slice(below(3)).map((lapType, at) => ({ NLap: at + 1, lapType })),
    });
    // A plan with a single run is left alone, so removing can't empty it. Runs are numbered from 1
    // here.
    const toPlan = (operation: string, argsOf: (NRun: number) => Fields) => {
      const runPlanID = pick(runPlanIDs);
      const { length } = get('RunPlan', runPlanID).runs;
      return length > 1 && ask(operation, { runPlanID, ...argsOf(1 + below(length)) }, '{ _id }');
    };

    /** Now and then the car leaves one out. */
    async function drive() {
      const sessionID = sessionIDs[Date.now() < Date.parse(next.tSessionStart) ? 0 : 1];
      const all = runsOf(sessionID);
      // If none has begun, findLastIndex gives -1 and the choice is between index 0 and 1. After a
      // run at index 2 it is 3 or 4, where 4 skips one.
      const run = all[all.findLastIndex(({ hasBegun }) => hasBegun) + 1 + below(2)];
      if (!run) return;
      const left = (Date.parse(get('Session', sessionID).tSessionEnd) - Date.now()) / 1000;
      const isFirst = !all.some(({ hasBegun }) => hasBegun);
      // The first run to start also sets the session's remaining time, in seconds, from which the
      // later ones count down.
      await change(run._id, { startTimeManual: fromNow(0), ...(isFirst && { tSessionRemainingOverride: left }) });
      // The clock moves between start and end, so the run lasts five minutes whatever its laps
      // say.
      vi.setSystemTime(Date.now() + 5 * MINUTE);
      for (const { _id } of inOrder(store.where('Lap', 'runSheetID', run._id), 'NLapRun').slice(0, 1 + below(3)))
        await ask('updateLapByID', { _id, record: { tLapManual: 99 } }, '{ recordId }');
      await change(run._id, { endTimeManual: fromNow(0), ...(!below(3) && { dashboard: { mFuelRunEnd: 20 } }) });
    }
    // Driving stands here twice to be drawn twice as often as any other step.
    const steps = [
      drive,
      drive,
      () => toPlan('addRunToRunPlan', () => ({ runs: [planned()] })),
      () => toPlan('insertRunInRunPlan', (NRun) => ({ NRun, run: planned() })),
      () => toPlan('removeRunFromRunPlan', (NRun) => ({ NRun })),
      () => toPlan('updateRunInRunPlan', (NRun) => ({ NRun, updatedFields: { mFuelRefuel: 1 + below(12) } })),
      () => change(pick(runs())._id, { mFuelAdded: 1 + below(12) }),
      () => ask('insertRun', { insertAfterRunSheetID: pick(runs())._id }, '{ success }'),
      () => {
        const coming = runs().filter(({ hasBegun }) => !hasBegun);
        return coming.length && ask('removeRunSheet', { _id: pick(coming)._id }, '{ recordId }');
      },
    ];

    /** Of each planned run its fuel and the time left after it, by the planner and by its run sheet. */
    async function figuresOf(runPlanID: string) {
      const { runPlan } = await page.GetRunPlannerWithSessionEventData({ runPlanID });
      const answer = await page.GetRunSheetsForEventTyreMileageContext({ contestantID, sessionIDs });
      const runSheets: Stored[] = answer.runSheets.items;
      const { sessionID } = runPlan;
      const own = runSheets.filter((run) => run.sessionID === sessionID) as never[];
      const before = runBeforeSession(
        sessionID,
        runSheets as never[],
        sessionIDs.map((id) => get('Session', id)) as never,
      );
      const merged = mergedRunsOf(runPlan, own, [], Date.now(), before);
      const sheets = merged.map((run): Stored => get('RunSheet', run.resolvedRunSheet?._id ?? ''));
      // Sums of fractions may differ in their last digits, so a tenth is as fine as the two sides
      // are compared.
      const round = (value: number) => Math.round(value * 10) / 10;
      // Of what a run sheet doesn't know, the planner may say something.
      const pairs = merged.map((run, index) => {
        // A reading of the car's dashboard goes before the computed fuel at the end, as the
        // planner shows the reading.
        const { dashboard, mFuelRunStart, mFuelRunEnd, tSessionRemainingEndRun } = sheets[index];
        return [
          [run.mFuelRunStart, mFuelRunStart],
          [run.mFuelRunEnd, dashboard?.mFuelRunEnd ?? mFuelRunEnd],
          [run.resolvedSessionTimeLeft, tSessionRemainingEndRun],
        ].flatMap(([said, known]) => (said == null || known == null ? [] : [[round(said), round(known)]]));
      });
      // Turns pairs into two tables, the planner's and the run sheets'. A run with the pairs [50,
      // 50] and [42, 41] gives [50, 42] on one side and [50, 41] on the other.
      return [0, 1].map((side) => pairs.map((pair) => pair.map((values) => values[side])));
    }

    for (const runPlanID of runPlanIDs)
      await ask('addRunToRunPlan', { runPlanID, runs: [planned(), planned(), planned()] }, '{ _id }');
    // Round 0 checks the bare draft. The seven steps after it take at most 35 minutes, so the jump
    // to the next session in round 8 goes forward. From then on only the second plan is drafted
    // and compared.
    for (let count = 0; count < 16; count++) {
      if (count === 8) vi.setSystemTime(Date.parse(next.tSessionStart));
      if (count) await pick(steps)();
      const now = runPlanIDs.slice(count < 8 ? 0 : 1);
      // Both plans are drafted before either is compared, because the second session builds on
      // what the first leaves.
      for (const runPlanID of now)
        await ask('draftRunSheets', { runPlanID, runSheetIDS: runs().map(({ _id }) => _id) }, '{ _id }');
      for (const runPlanID of now) {
        const [planner, runSheets] = await figuresOf(runPlanID);
        expect(planner).toEqual(runSheets);
      }
    }
  }));
