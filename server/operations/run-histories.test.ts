/*
 * Does random steps on the runs of one car and checks after each that the stored figures are what
 * would be worked out now, and that the runs of a session still link to one another in order. The
 * steps cover typed values, laps, plans, imports, removals and time that passes. One store and one
 * clock serve all cases, so each case adds its own event, sessions and contestant and looks at the
 * runs of those alone.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { tryCases } from '../../tools/random.ts';
import { inOrder } from '../list.ts';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';
import { runClock } from './run-clock.ts';
import { valuesOf } from './run-values.ts';
import { runsBeside } from './runs-of-car.ts';

const MINUTE = 60_000;
const fromNow = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString();

const { store, add, ask } = openStore();
const trackLayoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
const event = {
  trackLayoutIDs: [trackLayoutID],
  consumptions: [
    { trackLayoutID, fuelRequired: { PUSH: 2 }, SoCRequired: { PUSH: 0.07 }, energyRequired: { PUSH: 4 } },
  ],
  referenceLaptimes: [{ trackLayoutID, PUSH: 100 }],
};
let end: () => void;
beforeAll(() => {
  // Time has to be faked before the clock starts, or its first timer could be a real one.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  end = runClock(store);
});
afterAll(() => {
  end();
  vi.useRealTimers();
});

test('whatever is done in whichever order, the figures of all runs follow from it, and runs stay in a row', () =>
  tryCases(40, async ({ below, pick }) => {
    const eventID = add('Event', event);
    const sessionIDs = [1, 2].map(() => add('Session', { eventID }));
    const contestantID = add('Contestant', {});
    const runPlanIDs = sessionIDs.map((sessionID) => add('RunPlan', { sessionID, contestantID, runs: [] }));
    // Read anew from the store at each call, since steps add, remove and move runs.
    const runsOf = (sessionID: string) => inOrder(runsBeside(store, { sessionID, contestantID }), 'NRunTiming');
    const runs = () => sessionIDs.flatMap(runsOf);
    const idOf = () => pick(runs())._id;
    // Empties the time, or sets one that has passed or one that lies ahead, which the clock has to
    // take up later.
    const time = () => pick([null, fromNow(-below(60)), fromNow(below(60))]);
    const type = (record: Fields) => ask('updateRunSheet', { _id: idOf(), record }, '{ recordId }');
    const toLap = (operation: string, argsOf: (_id: string, runSheetID: string) => Fields, answer: string) => {
      const laps = runs().flatMap(({ _id }) => store.where('Lap', 'runSheetID', _id));
      // Without laps this gives 0 and the step does nothing.
      const lap = laps.length && pick(laps);
      return lap && ask(operation, argsOf(lap._id, lap.runSheetID), answer);
    };
    // Cuts laps off the front and numbers the rest from 1: with one cut off, PUSH is lap 1 and IN
    // is lap 2.
    const lapSequence = () => ['OUT', 'PUSH', 'IN'].slice(below(3)).map((lapType, at) => ({ NLap: at + 1, lapType }));
    // Here the numbers stay as they were, so an import may begin with run 2 or lap 2, or bring a
    // run without laps.
    const imported = () =>
      [1, 2, 3].slice(below(3)).map((NRun) => ({
        NRun,
        laps: [1, 2]
          .slice(below(3))
          .map((NLapRun) => ({ NLapRun, tLapMax: 97, tDay: pick([null, fromNow(-below(60))]) })),
      }));
    // Each step picks its run and values when it is called, so the same step does something else
    // the next time.
    const steps = [
      // The car goes out with laps that are planned, and the run that it comes from is over.
      async () => {
        // If all runs have begun there is no next one, and any run is taken instead.
        const next = pick(runs().filter((run) => !run.hasBegun));
        const runSheetID = next?._id ?? idOf();
        await ask(
          'applyLapSequenceToRunSheet',
          { runSheetID, lapType: 'PUSH', lapCount: 2, lapTime: 99 },
          '{ success }',
        );
        // Comes after the laps, so that the run begins with them already planned.
        await ask('updateRunSheet', { _id: runSheetID, record: { startTimeManual: fromNow(0) } }, '{ recordId }');
      },
      () => type({ startTimeManual: time() }),
      () => type({ endTimeManual: time() }),
      () => type({ mFuelAdded: below(50), fuelDrainedBeforeRun: pick([true, false]) }),
      () => type({ rSOCAdded: pick([null, 0.9]), rEnergyAdded: pick([null, 50]) }),
      () => type({ dashboard: { mFuelRunEnd: pick([null, 20]) } }),
      () => type({ tSessionRemainingOverride: pick([null, 3600]), tWaitBeforeRun: below(500) }),
      () =>
        ask(
          'incrementRunSheet',
          { prevRunSheetID: idOf(), record: { sessionID: pick(sessionIDs) } },
          '{ runSheet { _id } }',
        ),
      () => ask('insertRun', { [pick(['insertAfterRunSheetID', 'insertBeforeRunSheetID'])]: idOf() }, '{ success }'),
      () => runs().length > 1 && ask('removeRunSheet', { _id: idOf() }, '{ recordId }'),
      () =>
        ask('forceAddLap', { runSheetID: idOf(), lap: { lapType: 'PUSH', tLapManual: pick([null, 98]) } }, '{ _id }'),
      () => toLap('updateLapByID', (_id) => ({ _id, record: { tLapManual: pick([null, 99, 100]) } }), '{ recordId }'),
      () => toLap('splitRunSheet', (lapID, runSheetID) => ({ lapID, runSheetID }), '{ _id }'),
      () => toLap('removeLapByID', (_id) => ({ _id }), '{ recordId }'),
      () =>
        ask(
          'addRunToRunPlan',
          { runPlanID: pick(runPlanIDs), runs: [{ mFuelRefuel: below(9), lapSequence: lapSequence() }] },
          '{ _id }',
        ),
      () =>
        ask('draftRunSheets', { runPlanID: pick(runPlanIDs), runSheetIDS: runs().map(({ _id }) => _id) }, '{ _id }'),
      () => ask('applyTimingImport', { sessionID: pick(sessionIDs), contestantID, runs: imported() }, '{ success }'),
      () => vi.advanceTimersByTime(below(40) * MINUTE),
    ];
    // `idOf` needs a run to pick from. This is the first, and the step that removes runs leaves
    // the last one alone.
    await ask('addRunSheet', { record: { sessionID: sessionIDs[0], contestantID, mFuelAdded: 50 } }, '{ recordId }');
    for (let count = 0; count < 40; count++) {
      const step = pick(steps);
      await step();
      // Lets a timer fire that the step has made due at once, before the figures are compared.
      vi.advanceTimersByTime(1);
      // Lays freshly worked out values over the stored run; nothing may differ. `toEqual` takes an
      // undefined value for a missing one. The message is the source text of the step, which tells
      // which one broke the rule.
      for (const run of runs()) expect({ ...run, ...valuesOf(store, run) }, `${step}`).toEqual(run);
      // For runs a, b, c the links of b and c must be a and b. The first run of a session is not
      // checked, as it may follow one of another session.
      for (const ids of sessionIDs.map((id) => runsOf(id).map(({ _id }) => _id)))
        expect(
          ids.slice(1).map((id) => store.get('RunSheet', id)?.prevRunSheetID),
          `${step}`,
        ).toEqual(ids.slice(0, -1));
    }
  }));
