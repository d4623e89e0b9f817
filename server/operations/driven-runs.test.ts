/*
 * Drives the server through its API, or through its store, and checks which laps count as driven,
 * how far parts and tyres have run, and where a run stands in time. openSession builds a fresh
 * event, car, part and tyre and returns helpers that share one store. Within a test the steps
 * depend on their order: expected totals are running sums, so a step that is moved or added shifts
 * those after it. The last test works without those helpers, on a database in a temporary folder
 * that it fills with records of an older shape.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { openServer } from '../server.ts';
import { type Fields, Store } from '../store.ts';
import { openStore } from '../testing/ask.ts';
import { update } from '../write.ts';
import { countsAt } from './driven-runs.ts';
import { runClock } from './run-clock.ts';

const MINUTE = 60_000;
/**
 * Negative minutes lie in the past. The result is an ISO string in UTC, so two of them can be
 * compared or sorted as text.
 */
const fromNow = (minutes: number) => new Date(Date.now() + minutes * MINUTE).toISOString();

/** A session that is going on, and a car with one part and one tyre. Distances are in kilometres, and so is each lap: 5. */
function openSession() {
  const { add, ask, get, store } = openStore();
  const sources = [
    { _id: 'typed', aliasType: 'Manual', priority: 1 },
    { _id: 'driven', aliasType: 'RunDistance', priority: 2 },
  ];
  const trackingSourceID = add('TrackingSource', { name: 'RunDistance', sources });
  const trackingItemID = add('TrackingItem', { name: 'RunDistance', trackingSourceID, cumulativeCalculation: true });
  const chassisSpecID = add('AnySpecification', { type: 'CHASSIS', trackingSourceIDs: [trackingSourceID] });
  const specificationID = add('AnySpecification', { type: 'CUSTOM', chassisSpecID, trackingItemIDs: [trackingItemID] });
  const partID = add('Part', { reference: 'GB-06', specificationID });
  const car = add('AnyAssembly', { type: 'CHASSIS', name: 'car', chassisSpecID });
  add('PartInstance', { parentID: car, partID, specificationID });
  const tyreID = add('Tyre', { name: 'FL' });

  const trackLayoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
  // The drafted laps below are timed with exactly these values, so that they still pass for
  // planned. Another time makes a lap a driven one.
  const referenceLaptimes = [{ trackLayoutID, PUSH: 95, COOL: 110 }];
  const eventID = add('Event', { trackLayoutIDs: [trackLayoutID], referenceLaptimes });
  // Now lies in the middle of this session, so runs can start before or after the present without
  // leaving it.
  const sessionID = add('Session', { eventID, tSessionStart: fromNow(-60), tSessionEnd: fromNow(60) });

  async function startRun(record: Fields = {}): Promise<string> {
    // The record is spread last, so a test can put the run into another session or give it a start
    // time.
    const run = { sessionID, contestantID: 'c', tyreFL: { tyreID }, ...record };
    return (await ask('addRunSheet', { record: run }, '{ recordId }')).recordId;
  }
  /** The same car again, with a copy of its build. */
  async function nextRun(sourceRunSheetID: string, record: Fields = {}): Promise<string> {
    // No tyre is named here, yet the totals count on for it: the new run has to take over the tyre
    // of its source along with the build.
    const where = { sourceRunSheetID, sessionID, contestantID: 'c' };
    const { newRunSheetID: _id } = await ask('insertRunIntoSession', where, '{ newRunSheetID }');
    await ask('updateRunSheet', { _id, record }, '{ recordId }');
    return _id;
  }
  const addLaps = async (runSheetID: string, laps: Fields[]) => {
    // The laps are sent one after the other, because their order decides their number in the run.
    for (const lap of laps) await ask('forceAddLap', { runSheetID, lap }, '{ _id }');
  };
  const lapsOf = (id: string) => store.where('Lap', 'runSheetID', id).sort((a, b) => a.NLapRun - b.NLapRun);
  const changeRun = (_id: string, record: Fields) => ask('updateRunSheet', { _id, record }, '{ recordId }');
  const changeLap = (_id: string, record: Fields) => ask('updateLapByID', { _id, record }, '{ recordId }');
  const typeDistance = (runSheetID: string, value: number | null) => {
    // The distance is typed for the build and not for the run, so the run needs a car setup with
    // an assembly first. The value is in metres, and null empties it.
    const assemblyID = get('CarSetup', get('RunSheet', runSheetID).setupID).chassisAssemblyID;
    const typed = { assemblyID, trackingSourceAliasID: 'typed', value };
    return ask('updateTrackingSourceSourceValueInAssembly', typed, '{ success }');
  };

  async function expectKilometres(ofPart: number, ofTyre: number, after: string) {
    const part = await ask('part', { _id: partID }, '{ lifetimeMileage }');
    const tyre = await ask('tyre', { _id: tyreID }, '{ mileage }');
    // Mileages are stored in metres, hence the division. The label appears when the check fails
    // and tells which step broke the sums.
    expect([part.lifetimeMileage / 1000, tyre.mileage / 1000], after).toEqual([ofPart, ofTyre]);
  }
  return {
    add,
    ask,
    get,
    store,
    car,
    partID,
    trackingItemID,
    trackLayoutID,
    eventID,
    sessionID,
    startRun,
    nextRun,
    addLaps,
    lapsOf,
    changeRun,
    changeLap,
    typeDistance,
    expectKilometres,
  };
}

test('what each run has driven counts once for every part and tyre that was on the car', async () => {
  const session = openSession();
  const { ask, get, startRun, nextRun, addLaps, lapsOf, changeRun, changeLap, typeDistance, expectKilometres } =
    session;
  const first = await startRun({ startTimeManual: fromNow(-50) });
  // A run made by startRun gets its build here by hand. Those made by nextRun bring their own
  // copy.
  await ask('addCarSetup', { record: { runSheetID: first, chassisAssemblyID: session.car } }, '{ recordId }');
  await addLaps(first, [{ tLapManual: 100 }, { tLapManual: 100 }]);
  await expectKilometres(10, 10, 'a run');
  const second = await nextRun(first, { startTimeManual: fromNow(-30) });
  // Laps that are added one by one count even without a time: three more of 5 km take both from 10
  // to 25.
  await addLaps(second, [{ tLapManual: 100 }, { lapType: 'PUSH' }, {}]);
  await expectKilometres(25, 25, 'a second run with a copy of its build');

  const { partID, trackingItemID } = session;
  // The reset is dated now, after both runs, which started 50 and 30 minutes ago. The part falls
  // to 0, while the tyre keeps its 25.
  const reset = { partID, trackingItemID, type: 'GENERAL', reset: true, date: fromNow(0) };
  await ask('addTrackingRecordGeneral', { record: reset }, '{ recordId }');
  await expectKilometres(0, 25, 'a reset');
  const third = await nextRun(second);
  await addLaps(third, [{}, {}]);
  await expectKilometres(10, 35, 'typed laps of a run that nobody has timed');

  const fourth = await nextRun(third);
  const draft = { runSheetID: fourth, lapType: 'PUSH', lapCount: 4, lapTime: 95 };
  await ask('applyLapSequenceToRunSheet', draft, '{ success }');
  await addLaps(fourth, [{ lapType: 'IN' }]);
  const drafted = lapsOf(fourth).map(({ _id }) => _id);
  // The new lap goes to the front, so drafted[1] becomes the third of six laps: the inserted one,
  // four planned and the IN lap.
  await ask('insertLap', { runSheetID: fourth, lapToInsertBeforeID: drafted[0] }, '{ _id }');
  // 110 is the reference time of COOL, so the lap has changed its type but is still only planned.
  await changeLap(drafted[1], { lapType: 'COOL', tLapManual: 110 });
  await expectKilometres(10, 35, 'a plan with reference times');
  // A time of its own proves that the car got as far as this lap. The two before it count as well,
  // the three behind it don't: 3 x 5 km on top of 10 and 35.
  await changeLap(drafted[1], { tLapManual: 111.3 });
  await expectKilometres(25, 50, 'the time of the third of its laps');
  await changeLap(drafted[1], { tLapManual: null });
  await expectKilometres(10, 35, 'that time taken back');
  await changeRun(fourth, { startTimeManual: fromNow(1) });
  await expectKilometres(10, 35, 'a start that lies ahead');
  // Once the run has started and no lap has a time of its own, all six laps count at once: 30 km
  // on top of 10 and 35.
  await changeRun(fourth, { startTimeManual: fromNow(0) });
  await expectKilometres(40, 65, 'the start of that run');

  const userEnumPartStatusID = session.add('AnyUserEnum', { type: 'USER_ENUM_PART_STATUS', active: false });
  await ask('updatePart', { _id: partID, record: { partStatus: { userEnumPartStatusID } } }, '{ recordId }');
  // The cut is at the second of two laps, so each half keeps one lap of 5000 m and the sums must
  // not move, although the part is no longer active.
  const split = await ask('splitRunSheet', { runSheetID: third, lapID: lapsOf(third)[1]._id }, '{ _id }');
  await expectKilometres(40, 65, 'a run that was split after its part was scrapped');
  expect([third, split._id].map((id) => get('RunSheet', id).mileage)).toEqual([5000, 5000]);

  const buildOf = (run: string) => get('CarSetup', get('RunSheet', run).setupID).chassisAssemblyID;
  const assign = { _id: get('RunSheet', fourth).setupID, record: { chassisAssemblyID: buildOf(third) } };
  await ask('updateCarSetup', assign, '{ recordId }');
  await expectKilometres(40, 65, "another run's build assigned");
  // buildOf reads the setup anew, so this is the build just assigned to the fourth run. Taking the
  // part out costs it the 30 km of that run, but not the 10 of the third and its split half. The
  // tyre hangs on the run sheet and keeps its 65.
  const [instance] = session.store.where('PartInstance', 'parentID', buildOf(fourth));
  await ask('removePartInstance', { _id: instance._id }, '{ recordId }');
  await expectKilometres(10, 65, 'the part taken out of that one alone');
  await ask('addPartInstance', { record: { parentID: buildOf(fourth), partID } }, '{ recordId }');
  await ask('updatePart', { _id: partID, record: { partStatus: { userEnumPartStatusID: null } } }, '{ recordId }');

  const fifth = await nextRun(fourth);
  await typeDistance(fifth, 30_000);
  await expectKilometres(70, 95, 'a distance that was typed for a run without laps');
  await ask('removeCarSetup', { _id: get('RunSheet', fifth).setupID }, '{ recordId }');
  // Any edit of the run will do here: the typed 30 km must outlast it though the setup that led to
  // the build is gone.
  await changeRun(fifth, { info: 'Setup deleted' });
  await expectKilometres(70, 95, 'its setup deleted');

  // The length from car data goes before the official one, so each lap grows by 1 km. The part has
  // 8 laps since its reset (70 + 8), the tyre 13 in all (95 + 13). The typed 30 km stay.
  const longer = { _id: session.trackLayoutID, record: { lapLengthCarData: 6000 } };
  await ask('updateTrackLayout', longer, '{ recordId }');
  await expectKilometres(78, 108, 'a corrected lap length');
  // Three laps of 6 km leave the tyre. The part loses nothing, as that run lies before its reset.
  for (const { _id } of lapsOf(second)) await ask('removeLapByID', { _id }, '{ recordId }');
  await expectKilometres(78, 90, 'all laps of a run deleted');
});

test('a distance that was typed for a run without laps goes when it is emptied', async () => {
  const { ask, car, startRun, addLaps, lapsOf, typeDistance, expectKilometres } = openSession();
  const run = await startRun();
  await ask('addCarSetup', { record: { runSheetID: run, chassisAssemblyID: car } }, '{ recordId }');
  await typeDistance(run, 30_000);
  await ask('applyLapSequenceToRunSheet', { runSheetID: run, lapType: 'PUSH', lapCount: 2 }, '{ success }');
  await ask('removeLapByID', { _id: lapsOf(run)[0]._id }, '{ recordId }');
  await expectKilometres(30, 30, 'planned laps beside it');
  await typeDistance(run, null);
  await expectKilometres(0, 0, 'the distance emptied');
  await typeDistance(run, 30_000);
  // The timed lap stands behind the planned one that is left, which therefore counts as driven
  // too: the tyre gets 2 x 5 km.
  await addLaps(run, [{ tLapMax: 95 }]);
  // The parts go by what was typed, as their source says.
  await expectKilometres(30, 10, 'laps');
  await typeDistance(run, null);
  await expectKilometres(10, 10, 'laps alone');
});

test('another layout of the event reaches only laps that name none', async () => {
  const { add, ask, get, eventID, trackLayoutID, startRun, addLaps } = openSession();
  const run = await startRun();
  await addLaps(run, [{ trackLayoutID }]);
  const other = await startRun();
  await addLaps(other, [{}, { lapType: 'OUT' }]);
  const short = add('TrackLayout', { lapLengthOfficial: 3000, lapLengthOutLapRoulette: 3100 });
  // The short layout now comes first in the event, and laps without a layout go by it: 3000 for
  // the plain lap and 3100 for the OUT lap make 6100. The lap that names the old layout keeps its
  // 5000.
  await ask('updateEvent', { _id: eventID, record: { trackLayoutIDs: [short, trackLayoutID] } }, '{ recordId }');
  expect([run, other].map((id) => get('RunSheet', id).mileage)).toEqual([5000, 6100]);
});

test('a run that nobody has timed counts in its place among the others, however late its laps are noted', async () => {
  const { ask, add, get, store, eventID, startRun, addLaps, changeRun } = openSession();
  const [start, end] = [fromNow(-300), fromNow(-200)];
  // This session ended long ago, so every lap noted now comes after its end, and the run's place
  // can't be taken from when it was noted.
  const sessionID = add('Session', { eventID, tSessionStart: start, tSessionEnd: end });
  const runs: string[] = [];
  for (let run = 0; run < 5; run++) runs.push(await startRun({ sessionID }));
  const [first, second, third, planned, last] = runs;
  const date = (id: string) => countsAt(store, get('RunSheet', id));
  await changeRun(third, { startTimeManual: fromNow(-250), endTimeManual: fromNow(-240) });
  for (const id of [third, first, second, last]) await addLaps(id, [{}]);
  await ask('applyLapSequenceToRunSheet', { runSheetID: planned, lapType: 'PUSH', lapCount: 2 }, '{ success }');
  // The dates are taken in the order of noting and sorted, and must come out in the order of the
  // runs. Counting back from the start of the third, the second run gets 1 ms before it and the
  // first 2 ms.
  expect([third, first, second].map(date).toSorted()).toEqual([first, second, third].map(date));
  expect(date(second) < get('RunSheet', third).startTime).toBe(true);
  // No later run has started, so the end of the session is the limit. The planned run in between
  // is passed over.
  expect(date(last)).toBe(end);

  // The time is kept from the first lap on, and a later end of the run before moves it along.
  const { countsFrom } = get('RunSheet', last);
  await addLaps(last, [{}]);
  expect(get('RunSheet', last).countsFrom).toBe(countsFrom);
  // The third run now ends after the session does, so the last one can't stay at the session's end
  // and moves to 1 ms after the third.
  await changeRun(third, { endTimeManual: fromNow(-100) });
  expect(date(last) > date(third)).toBe(true);
});

test('a run that was stored before planned laps were told apart keeps its distance', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'driven-'));
  const old = new Store(join(folder, 'records.db'));
  old.transaction(() => {
    // Worked out anew, two laps would make 10,008 m. The stored 10,000 therefore shows whether the
    // old distance was left alone.
    old.put('TrackLayout', { _id: 'l', lapLengthOfficial: 5000, lapLengthCarData: 5004 });
    old.put('Session', { _id: 's', tSessionStart: '2026-05-01T10:00:00.000Z' });
    old.put('RunSheet', { _id: 'r', sessionID: 's', lapCount: 2, mileage: 10_000, fastestLap: 80 });
    // Of a lap that counts no more.
    old.put('BestValues', { _id: 'v', sessionID: 's', fastestLap: { runSheetID: 'r', time: 80 } });
    // Its laps were deleted, and what they had driven was left.
    old.put('RunSheet', { _id: 'e', sessionID: 's', lapCount: 0, mileage: 4700 });
    // Its parts go by what was typed, and its tyres never did.
    old.put('AnyAssembly', { _id: 'a', type: 'CHASSIS', chassisSpecID: 'c', manualTracking: { typed: 7000 } });
    old.put('AnySpecification', { _id: 'c', type: 'CHASSIS' });
    const sources = [{ _id: 'typed', aliasType: 'Manual' }];
    old.put('TrackingSource', { _id: 'd', name: 'RunDistance', chassisSpecID: 'c', sources });
    old.put('CarSetup', { _id: 'b', chassisAssemblyID: 'a' });
    old.put('RunSheet', { _id: 't', sessionID: 's', lapCount: 0, setupID: 'b' });
    for (const NLapRun of [1, 2]) old.put('Lap', { _id: `${NLapRun}`, runSheetID: 'r', trackLayoutID: 'l', NLapRun });
  });
  old.close();
  const server = openServer('src/api', folder);
  const { store } = server;
  // The first start with them works all runs out.
  const end = runClock(store);
  await expect.poll(() => store.all('RunSheet').map(({ hasBegun }) => hasBegun)).toEqual([true, false, false]);
  end();
  expect(store.get('BestValues', 'v')?.fastestLap).toBeNull();
  // Writes to the store directly, with a context made by hand, since this test has no API helper.
  // The update needs a transaction around it.
  const change = (type: string, id: string, record: Fields) =>
    store.transaction(() => update({ ...server, claims: null, address: '' }, type, id, record));
  for (const id of ['r', 'e', 't']) change('RunSheet', id, { engineerComments: 'Quick' });
  // Even a lap that gets a type and a time leaves the stored distance of its old run as it is.
  change('Lap', '1', { lapType: 'PUSH', tLapManual: 95, lapComment: 'Traffic' });
  expect(['r', 'e', 't'].map((id) => store.get('RunSheet', id)?.mileage)).toEqual([10_000, 4700, undefined]);
  // A run without this mark is treated as an older one, so an edit must not set it.
  expect(store.get('RunSheet', 'r')?.countsFrom).toBeUndefined();
  // Both laps go in one transaction. Only now does the run lose its distance, unlike the one whose
  // laps were already gone when it was stored.
  store.transaction(() => ['1', '2'].forEach((id) => void store.remove('Lap', id)));
  expect(store.get('RunSheet', 'r')?.mileage).toBeUndefined();
  store.close();
  rmSync(folder, { recursive: true });
});
