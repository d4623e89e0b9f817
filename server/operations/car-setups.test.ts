/*
 * Runs the server's operations against a fresh store per test: records are seeded with `add`,
 * operations are called by name through `ask`, and the outcome is read back from the answer or
 * from the store. The tests cover released chassis specifications, part mileage and packages,
 * values and parts forwarded to later runs, mass totals, and which builds a setup accepts. Seeding
 * with `add` leaves the run's `setupID` to the test, and forwarding finds later setups through
 * that field, so the forwarding tests write the link themselves before they call anything.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

test('a released chassis keeps its elements when the next one changes them', async () => {
  const { add, ask } = openStore();
  const addSpec = async (record: Fields) => (await ask('addSpecification', { record }, '{ recordId }')).recordId;
  const chassisID = await addSpec({ type: 'CHASSIS', name: 'car' });
  const springID = await addSpec({ type: 'ELASTIC', elasticType: 'SPRING', name: 'soft', chassisSpecID: chassisID });
  const packageID = await addSpec({ type: 'AERO_PACKAGE', name: 'aero', chassisSpecID: chassisID });
  // The wing names its package as a parent and not the chassis, so it belongs to the chassis
  // through the package alone. The later checks therefore also cover elements that are reached
  // indirectly.
  const wingID = await addSpec({ type: 'AERO_ELEMENT', name: 'wing', allowableParentSpecIDs: [packageID] });
  const group = { record: { name: 'Camber plate' }, chassisSpecID: chassisID };
  const specificationGroupID = (await ask('addSpecificationGroup', group, '{ recordId }')).recordId;
  const plateID = await addSpec({ type: 'CUSTOM', name: 'plate', chassisSpecID: chassisID, specificationGroupID });
  const released = await ask(
    'releaseChassisSpec',
    { chassisSpecID: chassisID, version: '1.0.0' },
    '{ iteratedChassisSpec { _id } }',
  );
  const nextID = released.iteratedChassisSpec._id;
  const compare = () => ask('compareChassisSpecs', { chassisSpecID: chassisID, chassisSpecToCompareID: nextID });
  // Straight after the release both chassis hold the same elements. This gives the later `false`
  // its meaning: the difference must come from the changes made in between.
  expect(await compare()).toBe(true);

  // An element is addressed by its id together with the chassis in which it is being changed. The
  // default is the unreleased chassis, although the ids passed in were made under the released
  // one.
  const change = (_id: string, name: string, currentChassisSpecID = nextID) =>
    ask('updateSpecification', { _id, currentChassisSpecID, record: { name } }, '{ recordId }');
  // The same spring, addressed through the released chassis, is refused. This has to leave the
  // name alone, since 'soft' is expected there further down.
  await expect(change(springID, 'x', chassisID)).rejects.toThrow('released');
  const changed = await change(springID, 'hard');
  // The second change goes to the id that the first one returned. The next chassis must then list
  // 'harder' once, with no 'hard' left beside it, which the sorted list of names below confirms.
  await change(changed.recordId, 'harder');
  await change(wingID, 'new wing');
  await change(plateID, 'new plate');
  const elements = async (_id: string) => {
    const lists =
      'springSpecs { name } aeroPackageSpecs { aeroElementSpecs { name } } specificationGroups { specifications { name } }';
    const answer = await ask('specification', { _id }, `{ ... on ChassisSpec { iterationIDs ${lists} } }`);
    // Both chassis report the same iterations in the same order, whichever of the two is asked.
    expect(answer.iterationIDs).toEqual([chassisID, nextID]);
    const grouped = answer.specificationGroups[0].specifications.map(({ name }: Fields) => name);
    // The grouped names are spread whole instead of taking the first, so a group that listed both
    // the old plate and the new one would fail the comparison.
    return [answer.springSpecs[0].name, answer.aeroPackageSpecs[0].aeroElementSpecs[0].name, ...grouped];
  };
  expect([await elements(chassisID), await elements(nextID)]).toEqual([
    ['soft', 'wing', 'plate'],
    ['harder', 'new wing', 'new plate'],
  ]);
  expect(await compare()).toBe(false);

  // The elements still name the chassis that they were made for.
  const { items } = await ask(
    'specifications',
    { filter: { chassisSpecID: nextID } },
    '{ items { ... on AnySpecification { name } } }',
  );
  expect(items.map(({ name }: Fields) => name).sort()).toEqual(['aero', 'harder', 'new plate', 'new wing']);
  // The part belongs to the spring of the released chassis. Filtering by the next chassis still
  // has to count it, while a chassis without elements counts none: hence 1 and 0.
  add('Part', { specificationID: springID });
  const narrowed = async (id: string) => (await ask('partsAdvancedFilter', { chassisSpecID: id }, '{ count }')).count;
  expect([await narrowed(nextID), await narrowed(add('AnySpecification', { type: 'CHASSIS' }))]).toEqual([1, 0]);
});

test('parts age with the runs of their car, and packages carry values from setup to setup', async () => {
  const { store, add, get, ask } = openStore();
  const trackingSourceID = add('TrackingSource', {
    name: 'RunDistance',
    sources: [{ _id: 'a', aliasType: 'RunDistance' }],
  });
  const trackingItemID = add('TrackingItem', { name: 'RunDistance', trackingSourceID, cumulativeCalculation: true });
  const specificationID = add('AnySpecification', { type: 'CUSTOM', name: 'disc', trackingItemIDs: [trackingItemID] });
  const partID = add('Part', { reference: 'D1', specificationID });
  const [parentID, spare] = ['car', 'spare'].map((name) => add('AnyAssembly', { type: 'CHASSIS', name }));
  add('PartInstance', { parentID, partID, specificationID, readingLocation: 'FRONT_LEFT' });
  // The run starts a day before the reset below, so its 80,000 lies before the reset and no longer
  // counts towards the cumulative value.
  const runSheetID = add('RunSheet', { mileage: 80_000, startTimeManual: '2026-05-01T10:00:00.000Z' });
  const baseline = add('CarSetup', { title: 'a', front: { hRide: 0.05 } });
  const setup = { title: 'b', runSheetID, chassisAssemblyID: parentID, front: { hRide: 0.06 } };
  // Made through the operation, not seeded: this links the run to the setup and assigns the
  // assembly. Nothing else uses that assembly, so it is taken itself and not copied, and
  // `parentID` stays the candidate's car for the measurement below.
  const candidate = (await ask('addCarSetup', { record: setup }, '{ recordId }')).recordId;
  expect(await ask('part', { _id: partID }, '{ lifetimeMileage }')).toEqual({ lifetimeMileage: 80_000 });
  const reset = { partID, trackingItemID, type: 'GENERAL', reset: true, date: '2026-05-02T00:00:00.000Z' };
  await ask('addTrackingRecordGeneral', { record: reset }, '{ recordId }');
  const [entry] = (await ask(
    'partTracking',
    { partID },
    '{ snapshot { cumulativeValue } history { value } }',
  )) as Fields[];
  // The history has the newest entry first: the reset with no value, then the run. The reset
  // brings the sum to 0 but does not erase what was driven.
  expect(entry).toEqual({ snapshot: { cumulativeValue: 0 }, history: [{ value: null }, { value: 80_000 }] });
  // 'DI' has to find 'disc', so the name is matched in part and regardless of case.
  const found = { hideDummyParts: true, specName: 'DI', mileageMin: 0, sort: 'MANUFACTURER_NAME_ASC' };
  expect((await ask('partsAdvancedFilter', found, '{ count }')).count).toBe(1);

  // Same car, specification and corner as the part fitted above. The package is then expected to
  // carry both that part and the value 7 for this one place.
  const measured = {
    parentID,
    specificationID,
    readingLocation: 'FRONT_LEFT',
    measurementIndex: 1,
    measurements: { value: 7 },
  };
  await ask('upsertPartInstance', measured, '{ recordId }');
  const made = { baselineSetupID: baseline, candidateSetupID: candidate, name: 'p' };
  const { _id: packageID, items } = await ask('createPackage', made, '{ _id items { path value } }');
  // A package holds what the candidate has differently. The titles 'a' and 'b' differ as well, but
  // they are not carried, nor are the run and the assembly.
  expect(items).toEqual([
    { path: 'front.hRide', value: 0.06 },
    { path: `part.custom.${specificationID}.FRONT_LEFT`, value: partID },
    { path: `spec.${specificationID}.adjustables.1.FRONT_LEFT`, value: 7 },
  ]);
  const apply = () => ask('applyPackage', { packageID, carSetupIDs: [baseline] }, '{ success }');
  await expect(apply()).rejects.toThrow('has no assembly');
  // The height could have been set without an assembly, but the call failed on the part, so
  // nothing of the package may remain: 0.05 still stands.
  expect(get('CarSetup', baseline).front.hRide).toBe(0.05);
  await ask('updateCarSetup', { _id: baseline, record: { chassisAssemblyID: spare } }, '{ recordId }');
  await apply();
  expect(get('CarSetup', baseline).front.hRide).toBe(0.06);
  // The spare had no parts, so this instance comes from the package. Matching against a list also
  // checks its length: one place, not one for the part and another for the adjustment.
  expect(store.where('PartInstance', 'parentID', spare)).toMatchObject([{ measurements: [{ idx: 1, value: 7 }] }]);
});

test('one value of a setup is set on those of the later runs, too', async () => {
  const { store, add, get, ask } = openStore();
  const sessionID = add('Session', {});
  const setups = [1, 2, 3].map((NRunTiming) => {
    const runSheetID = add('RunSheet', { sessionID, contestantID: 'c', NRunTiming });
    const damper = { adjusters: [{ value: 1 }, { value: 2 }] };
    return add('CarSetup', { runSheetID, frontLeft: { hRide: 0.05, damper }, isLocked: NRunTiming === 3 });
  });
  // Setup and run refer to each other, so the run can get its `setupID` only after the setup
  // exists.
  for (const id of setups) {
    store.transaction(() => {
      const { runSheetID } = get('CarSetup', id);
      store.put('RunSheet', { ...get('RunSheet', runSheetID), setupID: id });
    });
  }
  const set = (field: string, value: number) =>
    ask('forwardUpdateCarSetup', { carSetupID: setups[0], field, value }, '{ updatedCarSetupIDs }');
  // The third setup is locked and drops out of the later ones, so the answer names two ids and its
  // adjuster keeps the 2.
  expect(await set('frontLeft.damper.adjusters[1].value', 5)).toEqual({ updatedCarSetupIDs: setups.slice(0, 2) });
  const read = (id: string) => get('CarSetup', id).frontLeft;
  expect(setups.map((id) => read(id).damper.adjusters[1].value)).toEqual([5, 5, 2]);
  // Setting one adjuster on a later setup must not carry over the whole damper or corner: its
  // neighbour and the ride height stay.
  expect(read(setups[1])).toMatchObject({ hRide: 0.05, damper: { adjusters: [{ value: 1 }, { value: 5 }] } });
  // People name their ballasts, with dots if they like, and beside others.
  await set('mBallasts.front', 1);
  await set('mBallasts.front.left', 2);
  // 'front' already holds a number when 'front.left' arrives. Everything after `mBallasts.` is one
  // key, so the second becomes a sibling and does not replace the first.
  expect(get('CarSetup', setups[1]).mBallasts).toEqual({ front: 1, 'front.left': 2 });
  // A name the setup doesn't have, a key that objects inherit, and an index far beyond the two
  // adjusters. The path is also passed to `expect`, so a failure tells which one it was.
  for (const path of ['frontLeft.nonsense', 'custom.__proto__.x', 'frontLeft.damper.adjusters[999999999].value']) {
    await expect(set(path, 1), path).rejects.toThrow('There is no');
  }
  // Text where a number, an object, a list, a map of ballasts or a boolean belongs. Each has an
  // existing path, so the refusal must come from the value.
  const misfits = {
    'front.hRide': 'abc',
    front: 'abc',
    'frontLeft.damper.adjusters': 'abc',
    mBallasts: 'abc',
    customSimulationPayloadEnabled: 'yes',
  };
  for (const [field, stringValue] of Object.entries(misfits)) {
    const forward = { carSetupID: setups[0], field, stringValue };
    await expect(ask('forwardUpdateCarSetup', forward, '{ updatedCarSetupIDs }'), field).rejects.toThrow(
      'no value for',
    );
  }
});

test('a forwarded value or part ends at the first run in which somebody has set another one', async () => {
  const { store, add, get, ask } = openStore();
  const sessionID = add('Session', {});
  const specificationID = add('AnySpecification', { type: 'CUSTOM', name: 'wing' });
  const where = { specificationID, readingLocation: 'REAR' };
  // Builds one run, setup and assembly per height. An undefined part leaves the assembly with no
  // instance at all, and the second setup is locked.
  const drive = (heights: (number | undefined)[], parts: (string | undefined)[]) =>
    heights.map((hRide, i) => {
      const runSheetID = add('RunSheet', { sessionID, contestantID: 'c', NRunTiming: i + 1 });
      const chassisAssemblyID = add('AnyAssembly', { type: 'CHASSIS' });
      if (parts[i]) add('PartInstance', { parentID: chassisAssemblyID, partID: parts[i], ...where });
      const id = add('CarSetup', { runSheetID, chassisAssemblyID, front: { hRide }, isLocked: i === 1 });
      store.transaction(() => void store.put('RunSheet', { ...get('RunSheet', runSheetID), setupID: id }));
      return id;
    });
  const [old, other, next] = ['old', 'other', 'next'].map((reference) => add('Part', { reference, specificationID }));
  // The second is locked, and doesn't count.
  const setups = drive([1, 9, 1, 2, 1], [old, other, old, undefined, old]);
  const heights = () => setups.map((id) => get('CarSetup', id).front?.hRide);
  // Without a value the operation falls back to null, which clears the field, so `forward()` tests
  // forwarding an empty value.
  const forward = (value?: number) =>
    ask('forwardUpdateCarSetup', { carSetupID: setups[0], field: 'front.hRide', value }, '{ updatedCarSetupIDs }');
  await forward(3);
  // From 1, 9, 1, 2, 1: the locked 9 is left out before comparing, the third still holds 1 and
  // follows, and the 2 ends it. The last stays 1 although it equals the old value, because it lies
  // behind the difference.
  expect(heights()).toEqual([3, 9, 3, 2, 1]);
  await forward();
  expect(heights()).toEqual([undefined, 9, undefined, 2, 1]);

  const assemblies = setups.map((id) => get('CarSetup', id).chassisAssemblyID);
  const parts = () => assemblies.map((id) => store.where('PartInstance', 'parentID', id)[0]?.partID);
  const fit = (newPartID: string | null) =>
    ask(
      'forwardUpsertPartInstance',
      { chassisAssemblyID: assemblies[0], newPartID, ...where },
      '{ updatedPartInstanceIDs }',
    );
  await fit(next);
  // The same rule for parts: the fourth car has none, which differs from 'old', so the forwarding
  // ends there and the fifth keeps its part.
  expect(parts()).toEqual([next, other, next, undefined, old]);
  await fit(null);
  expect(parts()).toEqual([undefined, other, undefined, undefined, old]);
});

test('a damper that is passed on takes the part of the former one out of the later cars, and a slip puts it back', async () => {
  const { store, add, get, ask } = openStore();
  const sessionID = add('Session', {});
  const [old, next, third] = ['old', 'next', 'third'].map((name) => add('AnySpecification', { type: 'DAMPER', name }));
  const [fitted, spare] = ['fitted', 'spare'].map((reference) => add('Part', { reference, specificationID: old }));
  // The second has driven, and the last got another damper on purpose.
  const setups = [old, old, old, old, third].map((specificationID, i) => {
    const runSheetID = add('RunSheet', {
      sessionID,
      contestantID: 'c',
      NRunTiming: i + 1,
      mileage: i === 1 ? 5000 : 0,
    });
    const chassisAssemblyID = add('AnyAssembly', { type: 'CHASSIS' });
    const place = { parentID: chassisAssemblyID, readingLocation: 'FRONT_LEFT', specificationID: old };
    // The fourth car gets a different part of the same damper, which shows later whether putting
    // back restores a car's own part or just the first one's. The fifth gets none.
    if (specificationID === old) add('PartInstance', { ...place, partID: i === 3 ? spare : fitted });
    const id = add('CarSetup', { runSheetID, chassisAssemblyID, frontLeft: { damper: { specificationID } } });
    store.transaction(() => void store.put('RunSheet', { ...get('RunSheet', runSheetID), setupID: id }));
    return id;
  });
  // The first car is kept apart because forwarding a damper doesn't touch its part; `parts` lists
  // the four later ones.
  const [car, ...cars] = setups.map((id) => get('CarSetup', id).chassisAssemblyID);
  const parts = () => cars.map((id) => store.where('PartInstance', 'parentID', id)[0]?.partID);
  const pass = (stringValue?: string) => {
    const forward = { carSetupID: setups[0], field: 'frontLeft.damper.specificationID', stringValue };
    return ask('forwardUpdateCarSetup', forward, '{ updatedCarSetupIDs }');
  };
  // Passing on another damper and passing on none must both empty the place, and returning to the
  // old one must undo both.
  for (const other of [next, undefined]) {
    await pass(other);
    // The second car has driven and keeps its part; the third and fourth lose theirs. The fifth
    // never had one, and its own damper ends the forwarding.
    expect(parts()).toEqual([fitted, undefined, undefined, undefined]);
    await pass(old);
    expect(parts()).toEqual([fitted, fitted, spare, undefined]);
  }

  await pass(next);
  const where = { chassisAssemblyID: car, readingLocation: 'FRONT_LEFT', specificationID: next };
  const newPartID = add('Part', { reference: 'new', specificationID: next });
  await ask('forwardUpsertPartInstance', { ...where, newPartID }, '{ updatedPartInstanceIDs }');
  // Four cars: the first and the three that follow with the same damper, including the driven one.
  // The fifth has the third damper and is passed over.
  expect(store.where('PartInstance', 'partID', newPartID)).toHaveLength(4);
  // Also the run that had driven with the former one counts for one of them.
  expect(store.where('PartInstance', 'partID', fitted)).toEqual([]);

  // The same in its own sheet. What else is built into that corner stays.
  const corner = { parentID: cars[0], readingLocation: 'FRONT_LEFT' };
  const [built] = store.where('PartInstance', 'partID', newPartID).filter(({ parentID }) => parentID === cars[0]);
  for (const [name, args] of [
    ['updatePartInstance', { _id: built._id, record: { partID: newPartID } }],
    ['addPartInstance', { record: { ...corner, partID: newPartID } }],
  ] as const) {
    // New for each operation, because the one before has already emptied its damper. Both are
    // placed in the corner where the new part sits.
    const others = ['DAMPER', 'CUSTOM'].map((type) => {
      const specificationID = add('AnySpecification', { type });
      return add('PartInstance', { ...corner, specificationID, partID: add('Part', { specificationID }) });
    });
    await ask(name, args, '{ recordId }');
    // The other damper's instance remains but loses its part, since a corner holds one damper; the
    // custom part is no rival and stays.
    expect(others.map((id) => !!get('PartInstance', id).partID)).toEqual([false, true]);
  }
});

test('a setup has one run, and totals only while all four corners are weighed', async () => {
  const { add, get, ask } = openStore();
  const [first, second] = [1, 2].map((NRun) => add('RunSheet', { NRun }));
  const massSetup = { mCarFL: 300, mCarFR: 300, mCarRL: 200, mCarRR: 200 };
  const { recordId } = await ask('addCarSetup', { record: { runSheetID: first, massSetup } }, '{ recordId }');
  const change = (record: Fields) => ask('updateCarSetup', { _id: recordId, record }, '{ recordId }');
  await change({ runSheetID: second });
  // Moving the setup also releases the first run, or two runs would claim the same setup.
  expect([first, second].map((id) => get('RunSheet', id).setupID)).toEqual([undefined, recordId]);
  expect(get('CarSetup', recordId).massSetup).toMatchObject({ mCarTotal: 1000, rWeightF: 0.6 });
  // Only one corner is sent; the others come from the stored setup. Zero is a weight like any
  // other: 300 + 300 + 0 + 200 = 800, and 600 / 800 = 0.75.
  await change({ massSetup: { mCarRL: 0 } });
  expect(get('CarSetup', recordId).massSetup).toMatchObject({ mCarTotal: 800, rWeightF: 0.75 });
  await change({ massSetup: { mCarFL: null } });
  // An emptied corner takes the total and the shares with it, as they would otherwise describe
  // weights that are no longer there.
  expect(get('CarSetup', recordId).massSetup).toEqual({ mCarFR: 300, mCarRL: 0, mCarRR: 200 });
});

test('a setup takes builds of its own kind of car, in any version, and keeps a foreign one that it has', async () => {
  const { store, add, get, ask } = openStore();
  const gt = add('AnySpecification', { type: 'CHASSIS', name: 'GT' });
  // The root id makes this a version of the first GT. Builds are compared by root, so the sister
  // build fits although its specification id differs from the setup's.
  const next = add('AnySpecification', { type: 'CHASSIS', name: 'GT', rootSpecificationID: gt });
  const formula = add('AnySpecification', { type: 'CHASSIS', name: 'Formula' });
  const [sister, foreign] = [gt, formula].map((chassisSpecID) =>
    add('AnyAssembly', { type: 'CHASSIS', name: 'build', chassisSpecID }),
  );
  const setup = add('CarSetup', { title: 's', chassisSpecID: next });
  const assign = (chassisAssemblyID: string) =>
    ask('updateCarSetup', { _id: setup, record: { chassisAssemblyID } }, '{ recordId }');
  const copy = (chassisAssemblyID: string) =>
    ask('copyChassisAssembly', { chassisAssemblyID, newCarSetupID: setup }, '{ newChassisAssemblyID }');
  for (const take of [assign, copy]) {
    await expect(take(foreign)).rejects.toThrow('another chassis specification');
    await take(sister);
  }
  // Written straight to the store, since both operations have just been shown to refuse this
  // build.
  store.transaction(() => store.put('CarSetup', { ...get('CarSetup', setup), chassisAssemblyID: foreign }));
  // Sending the assembly that the setup already has is no new assignment, so the check is not made
  // and the title can still be changed.
  await ask('updateCarSetup', { _id: setup, record: { title: 't', chassisAssemblyID: foreign } }, '{ recordId }');
  const { newSetupID } = await ask('copyCarSetup', { sourceSetupID: setup }, '{ newSetupID }');
  // Copying the setup copies its build without that check, so the copy's assembly keeps the
  // foreign chassis specification.
  expect(get('AnyAssembly', get('CarSetup', newSetupID).chassisAssemblyID).chassisSpecID).toBe(formula);
});
