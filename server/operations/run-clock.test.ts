/*
 * Checks that runs are worked out anew as time passes, with faked time that the tests move by
 * hand. `openRuns` gives two runs of one car in a row, so that a change in the first shows in the
 * start fuel of the second. The last test does the same across two sessions. A clock that a test
 * starts is also ended by it, as it listens to the store and holds a timer.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Change, Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';
import { runClock } from './run-clock.ts';

const MINUTE = 60_000;
const fromNow = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString();

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

async function openRuns() {
  const { add, ask, get, store } = openStore();
  const trackLayoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
  const consumptions = [{ trackLayoutID, fuelRequired: { PUSH: 2 } }];
  const sessionID = add('Session', { eventID: add('Event', { trackLayoutIDs: [trackLayoutID], consumptions }) });
  const runs: string[] = [];
  for (const mFuelAdded of [50, 10]) {
    const record = { sessionID, contestantID: 'c', mFuelAdded };
    const { recordId: runSheetID } = await ask('addRunSheet', { record }, '{ recordId }');
    // Five laps take 5 × 2 = 10 of fuel and measure 5 × 5000 = 25,000 metres.
    await ask('applyLapSequenceToRunSheet', { runSheetID, lapType: 'PUSH', lapCount: 5 }, '{ success }');
    runs.push(runSheetID);
  }
  const change = (_id: string, record: Fields) => ask('updateRunSheet', { _id, record }, '{ recordId }');
  const figures = () => runs.map((id) => [get('RunSheet', id).mFuelRunStart, get('RunSheet', id).mileage ?? 0]);
  return { store, runs, change, figures };
}

test('a start or an end that lies ahead counts from its time on, though nobody writes anything', async () => {
  const { store, runs, change, figures } = await openRuns();
  const end = runClock(store);
  await change(runs[0], { startTimeManual: fromNow(-10), endTimeManual: fromNow(90) });
  const [lap] = store.where('Lap', 'runSheetID', runs[0]);
  // A typed lap time makes this one lap count as driven: 5000 metres.
  store.transaction(() => store.put('Lap', { ...lap, tLapManual: 95 }));
  await change(runs[1], { startTimeManual: fromNow(100) });
  const before = figures();
  // The second run starts with 50 - 10 + 10 = 50, as the four laps still ahead in the first are
  // counted too.
  expect(before).toEqual([
    [50, 5000],
    [50, 0],
  ]);
  const sent: string[] = [];
  store.events.on('change', ({ collection, id }: Change) => collection === 'RunSheet' && sent.push(id));

  vi.advanceTimersByTime(89 * MINUTE);
  expect(sent).toEqual([]);
  // The 90th minute is the end of the first run. One lap was driven, so the second starts with 50
  // - 2 + 10 = 58.
  vi.advanceTimersByTime(MINUTE);
  // Its other laps won't be driven any more.
  expect(figures()).toEqual([
    [50, 5000],
    [58, 0],
  ]);
  expect(new Set(sent)).toEqual(new Set(runs));
  // Now the start of the second run has come, 100 minutes on, and its five laps count.
  vi.advanceTimersByTime(10 * MINUTE);
  expect(figures()[1]).toEqual([58, 25_000]);
  end();
  expect(vi.getTimerCount()).toBe(0);
});

test('what came while the server was away is worked out when it is back', async () => {
  const { store, runs, change, figures } = await openRuns();
  await change(runs[0], { startTimeManual: fromNow(10) });
  // Moves the date without firing timers, like a server that was off. The run still shows 0 until
  // a clock is started.
  vi.setSystemTime(Date.now() + 20 * MINUTE);
  expect(figures()[0]).toEqual([50, 0]);
  const end = runClock(store);
  // A time that has passed gives a timer of 0 milliseconds, which needs this step to fire.
  vi.advanceTimersByTime(1);
  expect(figures()[0]).toEqual([50, 25_000]);
  end();
});

test('once a session is over, the next one goes on from what was driven in it', async () => {
  const { add, ask, store } = openStore();
  const [eventID, contestantID] = [add('Event', {}), add('Contestant', {})];
  const [practice, qualifying] = [0, 120].map((start) =>
    add('Session', { eventID, tSessionStart: fromNow(start), tSessionEnd: fromNow(start + 60) }),
  );
  const end = runClock(store);
  async function draft(sessionID: string, ...fuels: number[]) {
    const runs = fuels.map((mFuelRefuel, place) => ({ _id: `${place}`, NRun: place + 1, mFuelRefuel }));
    const runPlanID = add('RunPlan', { sessionID, contestantID, runs });
    const plan = await ask('draftRunSheets', { runPlanID, runSheetIDS: [] }, '{ runs { runSheetID } }');
    return plan.runs.map(({ runSheetID }: Fields) => runSheetID);
  }
  const change = (_id: string, record: Fields) => ask('updateRunSheet', { _id, record }, '{ recordId }');
  const [driven, left] = await draft(practice, 40, 30);
  const [first] = await draft(qualifying, 12);
  const start = () => store.get('RunSheet', first)?.mFuelRunStart;
  await change(driven, { startTimeManual: fromNow(0), endTimeManual: fromNow(0) });
  // No laps are planned, so the fuel just adds up: 40 + 30 + 12.
  expect(start()).toBe(82);
  vi.advanceTimersByTime(60 * MINUTE);
  // Practice is over and its second run was not driven, so its 30 drops out: 40 + 12.
  expect(start()).toBe(52);

  await ask('updateSession', { _id: practice, record: { tSessionEnd: fromNow(10) } }, '{ recordId }');
  // The end of practice lies ahead again, and with it the 30 counts again.
  expect(start()).toBe(82);
  vi.advanceTimersByTime(10 * MINUTE);
  await change(driven, { dashboard: { mFuelRunEnd: 39 } });
  // The reading of 39 takes the place of the 40: 39 + 12.
  expect(start()).toBe(51);
  // Somebody did fill the tank.
  await change(left, { mFuelAdded: 25 });
  // Fuel that was added by hand counts even though that run wasn't driven: 39 + 25 + 12.
  expect(start()).toBe(76);
  end();
});
