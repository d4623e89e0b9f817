/*
 * Checks that the distance a part has run stays right while laps, setups, assemblies, runs and
 * tracking records change around it. Most tests start from `openCar`, which builds a car with a
 * gearbox in its rear end and gives back helpers to start a run, set it up and drive a lap. The
 * steps within a test build on each other: each expected mileage follows from all that was done
 * before it, so moving or removing a step changes the numbers after it.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

/**
 * The length of the only track layout, so a run without a typed distance adds this much for each
 * of its laps.
 */
const LAP = 5000;

/** A car that is driven, with a gearbox in its rear end. */
async function openCar() {
  const { add, ask, get, store, ...rest } = openStore();
  // Two sources for one distance: what somebody has typed goes before what the laps add up to.
  // Taking the typed value back lets the laps count again.
  const trackingSourceID = add('TrackingSource', {
    name: 'RunDistance',
    sources: [
      { _id: 'typed', aliasType: 'Manual', priority: 1 },
      { _id: 'driven', aliasType: 'RunDistance', priority: 2 },
    ],
  });
  // What it is called is for the people who read it.
  const trackingItemID = add('TrackingItem', { name: 'Gearbox km', trackingSourceID, cumulativeCalculation: true });
  const chassisSpecID = add('AnySpecification', { type: 'CHASSIS', trackingSourceIDs: [trackingSourceID] });
  const specificationID = add('AnySpecification', { type: 'CUSTOM', chassisSpecID, trackingItemIDs: [trackingItemID] });
  const partID = add('Part', { reference: 'GB-06', specificationID });
  const assembly = (type: string, name: string) => add('AnyAssembly', { type, name, chassisSpecID });
  const [car, spareCar, rearEnd] = [
    assembly('CHASSIS', 'car'),
    assembly('CHASSIS', 'spare'),
    assembly('SUB_ASSEMBLY', 'rear end'),
  ];
  const fit = (_id: string, subAssemblyIDs: string[]) =>
    ask('updateAssembly', { _id, record: { subAssemblyIDs } }, '{ recordId }');
  // Attached through the operation, not written into the store. The gearbox then sits two levels
  // below the car, so its mileage is right only if nested assemblies are followed.
  await fit(car, [rearEnd]);
  add('PartInstance', { parentID: rearEnd, partID, specificationID, readingLocation: 'SINGLE' });

  const trackLayoutID = add('TrackLayout', { lapLengthOfficial: LAP });
  const eventID = add('Event', { trackLayoutIDs: [trackLayoutID] });
  const sessionID = add('Session', { eventID, tSessionStart: '2026-05-01T10:00:00.000Z' });
  async function startRun(record: Fields = {}) {
    // The record comes last, so a test can give another `NRun` or a start time of its own.
    const { recordId } = await ask('addRunSheet', { record: { sessionID, NRun: 1, ...record } }, '{ recordId }');
    return recordId as string;
  }
  async function setUp(runSheetID: string, chassisAssemblyID: string) {
    const { recordId } = await ask('addCarSetup', { record: { runSheetID, chassisAssemblyID } }, '{ recordId }');
    return recordId as string;
  }
  const drive = (runSheetID: string) => ask('forceAddLap', { runSheetID, lap: { trackLayoutID } }, '{ _id }');

  /** In the list of parts, on the part's page and in the car, as long as the part is in one. */
  async function mileages() {
    // The same mileage is asked for in three ways, which must agree. A part that has no snapshot
    // counts as 0 in the two that read one.
    const tracking = '{ snapshot { cumulativeValue } }';
    // The first item is taken without a look at its reference, so the gearbox has to lead this
    // list even in tests that add more parts.
    const { items } = await ask('partsAdvancedFilter', {}, '{ items { lifetimeMileage } }');
    const [entry] = (await ask('partTracking', { partID }, tracking)) as Fields[];
    const inCar = `{ items { tracking ${tracking} } }`;
    const parts = await ask('parts', { filter: { _operators: { _id: { in: [partID] } } } }, inCar);
    return [items[0].lifetimeMileage, entry.snapshot?.cumulativeValue ?? 0, cumulativeOf(parts)];
  }
  const cumulativeOf = ({ items }: Fields) => items[0].tracking[0].snapshot?.cumulativeValue ?? 0;
  // `after` names the step just done and is shown when the expectation fails, as one test calls
  // this many times.
  const expectMileage = async (expected: number, after: string) =>
    expect(await mileages(), after).toEqual([expected, expected, expected]);
  const atEvent = async () =>
    (await ask('partsInEvent', { eventID }, '{ items { runDistance } }')).items[0].runDistance;
  const record = { partID, trackingItemID };
  return {
    ...rest,
    atEvent,
    store,
    get,
    add,
    ask,
    startRun,
    setUp,
    drive,
    fit,
    expectMileage,
    record,
    car,
    spareCar,
    rearEnd,
  };
}

test('a part has one mileage everywhere, whatever moves it', async () => {
  const { ask, startRun, setUp, drive, fit, expectMileage, atEvent, record, car, spareCar, rearEnd } = await openCar();
  const first = await startRun();
  const setupID = await setUp(first, car);
  await drive(first);
  // Nobody has timed it yet.
  await expectMileage(LAP, 'a lap');
  await drive(first);
  await expectMileage(2 * LAP, 'another lap');

  // `typed` is the `_id` of the manual source in `openCar`. A value of null takes the typed
  // distance back.
  const type = (value: number | null) => ({ assemblyID: car, trackingSourceAliasID: 'typed', value });
  await ask('updateTrackingSourceSourceValueInAssembly', type(7000), '{ success }');
  // The typed 7000 replaces the 10000 of the two laps; it is not added to them.
  await expectMileage(7000, 'a typed distance');
  expect(await atEvent()).toBe(7000);
  const copy = await ask('copyAssembly', { assemblyToCopyID: car }, '{ newAssemblyID }');
  // Starts at noon, two hours after the session, which leaves room for the records dated between
  // the two runs further down.
  const second = await startRun({ startTimeManual: '2026-05-01T12:00:00.000Z' });
  const secondSetup = await setUp(second, copy.newAssemblyID);
  await drive(second);
  // 7000 of the first run and one lap of 5000 make 12000. The copied assembly must not bring the
  // typed 7000 along, or this would be 14000.
  await expectMileage(7000 + LAP, 'the next run, whose distance nobody has typed');

  // A copy of its setup, and one that is assigned another assembly.
  const rebuilt = await ask('copyCarSetup', { sourceSetupID: setupID, targetRunSheetID: first }, '{ newSetupID }');
  // The typed distance was entered on the assembly of the first setup, yet it must stay with the
  // run when that gets another setup.
  await expectMileage(7000 + LAP, 'a run with a typed distance gets another setup');
  const spare = await ask('copyAssembly', { assemblyToCopyID: car }, '{ newAssemblyID }');
  const assign = { chassisAssemblyID: spare.newAssemblyID, newCarSetupID: rebuilt.newSetupID };
  await ask('copyChassisAssembly', assign, '{ newChassisAssemblyID }');
  await expectMileage(7000 + LAP, 'and then another assembly');
  await ask('updateRunSheet', { _id: first, record: { setupID } }, '{ recordId }');
  await expectMileage(7000 + LAP, 'and its first setup again');
  await ask('updateTrackingSourceSourceValueInAssembly', type(null), '{ success }');
  // Both runs are back to their laps: two of the first and one of the second, 15000.
  await expectMileage(3 * LAP, 'the typed distance taken back');

  await fit(car, []);
  // Only the first run uses this car. The second has the copy, which still holds a rear end of its
  // own, so its one lap remains.
  await expectMileage(LAP, 'a sub-assembly removed');
  await fit(car, [rearEnd]);
  await expectMileage(3 * LAP, 'a sub-assembly attached');
  const change = (_id: string, chassisAssemblyID: string) =>
    ask('updateCarSetup', { _id, record: { chassisAssemblyID } }, '{ recordId }');
  // The spare car has no gearbox, so the two laps of the first run no longer count for the part.
  // The step after it brings them back.
  await change(setupID, spareCar);
  await expectMileage(LAP, 'a setup with another assembly');
  await change(setupID, car);

  // The first run now starts at 10:05 and the second at 12:00, so a record at 11:00 or 11:30 falls
  // between them.
  await ask('updateRunSheet', { _id: first, record: { startTimeManual: '2026-05-01T10:05:00.000Z' } }, '{ recordId }');
  const at = (time: string) => ({ ...record, date: `2026-05-01T${time}:00.000Z` });
  const reset = { ...at('11:00'), type: 'GENERAL', reset: true };
  const { recordId } = await ask('addTrackingRecordGeneral', { record: reset }, '{ recordId }');
  // The reset wipes out the two laps before it, and only the lap of the second run counts.
  await expectMileage(LAP, 'a reset between the runs');
  const override = { ...at('11:30'), type: 'OVERRIDE', cumulativeValue: 40_000 };
  const overridden = await ask('addTrackingRecordOverride', { record: override }, '{ recordId }');
  // The override comes after the reset and sets the total to 40000, from which the second run goes
  // on to 45000.
  await expectMileage(40_000 + LAP, 'an override');
  await ask('removeTrackingRecord', { _id: overridden.recordId }, '{ recordId }');
  await ask('removeTrackingRecord', { _id: recordId }, '{ recordId }');
  await expectMileage(3 * LAP, 'deleted records');
  await ask('updatePart', { _id: record.partID, record: { lifetimeMileage: 1 } }, '{ recordId }');
  // The mileage is worked out from the runs, so the 1 that was sent with the part must not show
  // up.
  await expectMileage(3 * LAP, 'an old form');

  await ask('removeCarSetup', { _id: secondSetup }, '{ recordId }');
  // The second run was driven, so its lap must go on counting without the setup.
  await expectMileage(3 * LAP, 'a deleted setup');
  expect(await atEvent()).toBe(3 * LAP);
  const left = '{ ... on ChassisAssembly { carSetupID carSetup { _id } } }';
  // The assembly keeps the ID of the deleted setup, though there is no record behind it any more.
  expect(await ask('assembly', { _id: copy.newAssemblyID }, left)).toEqual({ carSetupID: secondSetup, carSetup: null });
  // With its setup gone, this assembly is what still tells which parts the second run had.
  // Deleting it would lose the lap, so it is refused.
  await expect(ask('removeAssembly', { _id: copy.newAssemblyID }, '{ recordId }')).rejects.toThrow('no other setup');
  await setUp(second, spareCar);
  // Now the second run has a setup again, with a car that lacks the gearbox. Its lap drops out and
  // the two of the first run stay.
  await expectMileage(2 * LAP, 'the run has another setup');
  await ask('removeRunSheet', { _id: first }, '{ recordId }');
  await expectMileage(0, 'the only run deleted');
});

test('a driven run keeps the parts that were on the car, wherever its build is used again', async () => {
  const { add, ask, get, startRun, setUp, drive, expectMileage, car, rearEnd, store } = await openCar();
  const first = await startRun();
  const setupID = await setUp(first, car);
  for (let lap = 0; lap < 4; lap++) await drive(first);
  const worn = add('Part', { reference: 'worn' });
  // Put in after the four laps, but on the assembly that the run still uses, so this part is
  // credited with them too.
  add('PartInstance', { parentID: rearEnd, partID: worn, readingLocation: 'SINGLE' });
  const mileageOfWorn = async () => (await ask('part', { _id: worn }, '{ lifetimeMileage }')).lifetimeMileage;

  // The next run is built the same, as an assembly of its own.
  const second = await startRun({ NRun: 2 });
  const next = await setUp(second, car);
  const buildOf = (id: string) => get('CarSetup', id).chassisAssemblyID;
  // The car belongs to a run that was driven, so the new setup gets a copy. Later changes to the
  // build of the second run then can't alter what the first one had.
  expect(buildOf(next)).not.toBe(car);
  // Asking for the used car by an update must not get round that: here, too, a copy is made.
  await ask('updateCarSetup', { _id: next, record: { chassisAssemblyID: car } }, '{ recordId }');
  expect(buildOf(next)).not.toBe(car);
  await expectMileage(4 * LAP, 'a build used again');
  await ask('removeCarSetup', { _id: next }, '{ recordId }');

  // A part with an inactive status is left out when an assembly is copied for later use. Splitting
  // a driven run must keep it all the same, as it was on the car.
  const scrapped = add('AnyUserEnum', { type: 'USER_ENUM_PART_STATUS', name: 'Scrapped', active: false });
  const partStatus = { userEnumPartStatusID: scrapped };
  await ask('updatePart', { _id: worn, record: { partStatus } }, '{ recordId }');
  const split = async (runSheetID: string, place: number) => {
    // Finds the lap by its place in the run. That lap and those after it go to the new run, so
    // place 4 of four laps leaves three and moves one.
    const lapID = store.where('Lap', 'runSheetID', runSheetID).find(({ NLapRun }) => NLapRun === place)?._id;
    return (await ask('splitRunSheet', { runSheetID, lapID }, '{ _id }'))._id as string;
  };
  const last = await split(first, 4);
  await expectMileage(4 * LAP, 'a run split');
  expect(await mileageOfWorn(), 'scrapped before the split').toBe(4 * LAP);

  const type = { assemblyID: car, trackingSourceAliasID: 'typed', value: 9000 };
  await ask('updateTrackingSourceSourceValueInAssembly', type, '{ success }');
  // The typed 9000 stands for the three laps left in the first run, and the lap split off adds
  // 5000.
  await expectMileage(9000 + LAP, 'a typed distance');
  const third = await split(first, 2);
  // One of three laps stays, so the typed 9000 is shared out by laps: 3000 remain on this car and
  // 6000 go with the two others. The total does not move from 14000.
  expect([await mileageOfWorn(), get('AnyAssembly', car).manualTracking]).toEqual([9000 + LAP, { typed: 3000 }]);
  await ask('removeCarSetup', { _id: setupID }, '{ recordId }');
  await ask('removeCarSetup', { _id: get('RunSheet', third).setupID }, '{ recordId }');
  // Neither of these two runs has its setup now. The split has to find the parts without it.
  await split(third, 2);
  await expectMileage(9000 + LAP, 'a run split whose setup is deleted');

  // A run that is still to come does without it.
  const planned = await startRun({ NRun: 9 });
  const copy = { sourceSetupID: get('RunSheet', last).setupID, targetRunSheetID: planned };
  await ask('copyCarSetup', copy, '{ newSetupID }');
  await drive(planned);
  // The new lap counts for the gearbox, making 19000. The worn part stays at 14000, since the
  // copied setup is for a run not yet driven and leaves scrapped parts behind.
  await expectMileage(9000 + 2 * LAP, 'the next run');
  expect(await mileageOfWorn()).toBe(9000 + LAP);
});

test('an alias that runs have their distance from stays', async () => {
  const { add, ask, startRun, setUp, drive, expectMileage, car, get, store } = await openCar();
  const [driven, spare] = ['RunDistance', 'Manual'].map((aliasType) =>
    add('TrackingSourceAlias', { aliasType, aliasString: `${aliasType} of the car` }),
  );
  const [source] = store.all('TrackingSource');
  // Swaps the sources written into the record for links to aliases, because `checkUnused` looks
  // for an alias in `sourceIDs`.
  const { sources, ...rest } = source;
  store.transaction(() => void store.put('TrackingSource', { ...rest, sourceIDs: [driven, spare] }));
  const run = await startRun();
  await setUp(run, car);
  const link = (sourceIDs: string[]) =>
    ask('updateTrackingSource', { _id: source._id, record: { sourceIDs } }, '{ recordId }');
  // The run has no lap yet, so no value comes from the driven alias and it may be unlinked. After
  // `drive` the same call is refused.
  await link([spare]);
  await link([driven, spare]);
  await drive(run);
  const reason = 'from "RunDistance of the car"';
  await expect(link([spare])).rejects.toThrow(reason);
  await expect(ask('removeTrackingSourceAlias', { _id: driven }, '{ recordId }')).rejects.toThrow(reason);
  const retype = { _id: driven, record: { aliasType: 'Manual' } };
  await expect(ask('updateTrackingSourceAlias', retype, '{ recordId }')).rejects.toThrow(reason);
  // The name of a `RunDistance` alias is only a label, so it may change even while runs depend on
  // it. For a `CarDataKPI` it would choose another value.
  await ask('updateTrackingSourceAlias', { _id: driven, record: { aliasString: 'Distance' } }, '{ recordId }');
  // No run has its value from the spare alias, so it can be unlinked and then deleted.
  await link([driven]);
  await ask('removeTrackingSourceAlias', { _id: spare }, '{ recordId }');
  expect(get('TrackingSource', source._id).sourceIDs).toEqual([driven]);
  await expectMileage(LAP, 'all that');
});

test('a part that nobody tracks has run with its car all the same', async () => {
  const { add, ask, startRun, setUp, drive, car, rearEnd } = await openCar();
  const partID = add('Part', { reference: 'damper' });
  // The same part is in the car twice, directly and through the rear end. One lap must still count
  // once: 5000, not 10000.
  for (const parentID of [car, rearEnd]) add('PartInstance', { parentID, partID });
  const run = await startRun();
  await setUp(run, car);
  await drive(run);
  const typed = { assemblyID: car, trackingSourceAliasID: 'typed' };
  const mileage = async () => (await ask('part', { _id: partID }, '{ lifetimeMileage }')).lifetimeMileage;
  expect(await mileage()).toBe(LAP);
  // Saves the very number that was worked out. Had it been kept as a fixed value, the typed 7000
  // could not replace it in the next step.
  await ask('updatePart', { _id: partID, record: { lifetimeMileage: LAP } }, '{ recordId }');
  await ask('updateTrackingSourceSourceValueInAssembly', { ...typed, value: 7000 }, '{ success }');
  expect(await mileage()).toBe(7000);
});

test('what is only measured is never added up', async () => {
  const { add, ask } = openStore();
  // Without `cumulativeCalculation` the item has no running total: after 0.034 and 0.032 the value
  // is the later one, and the total is null.
  const trackingItemID = add('TrackingItem', { name: 'Thickness' });
  const partID = add('Part', { reference: 'BD-380' });
  const measure = (record: Fields) =>
    ask('addTrackingRecordValue', { record: { partID, trackingItemID, ...record } }, '{ recordId }');
  const state = async () => {
    const [{ snapshot }] = (await ask(
      'partTracking',
      { partID },
      '{ snapshot { value cumulativeValue } }',
    )) as Fields[];
    return snapshot;
  };
  await measure({ date: '2026-05-01T10:00:00.000Z', value: 0.034 });
  await measure({ date: '2026-05-02T10:00:00.000Z', value: 0.032 });
  expect(await state()).toEqual({ value: 0.032, cumulativeValue: null });
  // A record with notes but no value must not blank out the last measurement.
  await measure({ date: '2026-05-03T10:00:00.000Z', notes: 'Looks fine' });
  expect(await state()).toMatchObject({ value: 0.032 });
});

test('a car keeps what is built into it', async () => {
  const { ask, startRun, setUp, fit, car, spareCar, rearEnd, add, signIn, get, store } = await openCar();
  await expect(fit(spareCar, [rearEnd])).rejects.toThrow('built into "car"');
  await expect(ask('removeAssembly', { _id: rearEnd }, '{ recordId }')).rejects.toThrow('built into "car"');
  // The rear end is in the car already, so this would close a circle in which each contains the
  // other.
  await expect(fit(rearEnd, [car])).rejects.toThrow('part of itself');

  const scrapped = add('AnyUserEnum', { type: 'USER_ENUM_PART_STATUS', name: 'Scrapped', active: false });
  const partStatus = { userEnumPartStatusID: scrapped };
  add('PartInstance', { parentID: rearEnd, partID: add('Part', { reference: 'worn', partStatus }) });
  const { newAssemblyID } = await ask('copyAssembly', { assemblyToCopyID: car }, '{ newAssemblyID }');
  const { nestedPartInstances } = await ask(
    'assembly',
    { _id: newAssemblyID },
    '{ ... on ChassisAssembly { nestedPartInstances { part { reference } } } }',
  );
  // The scrapped part was in the rear end when the car was copied, but only the gearbox comes
  // along.
  expect(nestedPartInstances).toEqual([{ part: { reference: 'GB-06' } }]);

  const run = await startRun();
  const setupID = await setUp(run, car);
  const hidden = { filter: {}, perPage: 50, hideAssembliesUsedInRunSheets: true };
  const names = async () =>
    (await ask('assembliesAdvancedFilter', hidden, '{ items { ... on BaseAssembly { name } } }')).items.map(
      ({ name }: Fields) => name,
    );
  // The copy is on no run sheet, nor is its rear end.
  expect((await names()).sort()).toEqual(['car', 'rear end', 'spare']);

  const partID = add('Part', { reference: 'new' });
  const forward = () =>
    ask('forwardAddPartInstance', { partID, sessionID: 's', chassisAssemblyID: car }, '{ createdPartInstanceIDs }');
  await forward();
  // Forwarding the same part a second time must not build it in twice.
  await forward();
  expect(store.where('PartInstance', 'partID', partID)).toHaveLength(1);

  // The lock is on the setup, but it must also stop a car engineer from taking apart the assembly
  // which that setup uses.
  store.transaction(() => void store.put('CarSetup', { ...get('CarSetup', setupID), isLocked: true }));
  signIn('CAR_ENGINEER');
  await expect(fit(car, [])).rejects.toThrow('locked');
});
