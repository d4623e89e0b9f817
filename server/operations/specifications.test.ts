/*
 * Tests how a chassis specification and its elements behave across versions: a change made through
 * the draft gives an element a new iteration, while the released version and the setups built on
 * it keep the old one. Each test first calls `openReleased`, which builds a car, releases it and
 * hands back ids together with short helpers. The ids are those from before the release, so a test
 * that passes one to a helper acts like a screen that was loaded earlier. Most calls go through
 * `ask` as operations; only the test of delivered models calls `storeModel` directly.
 */
import { expect, test } from 'vitest';
import type { Fields, Stored } from '../store.ts';
import { openStore } from '../testing/ask.ts';
import { storeModel } from './specification-models.ts';

const recordId = '{ recordId }';

/** A released version with one of everything, a setup on it, and the draft of the next version. */
async function openReleased() {
  const server = openStore();
  const { add, ask, get, store } = server;
  const addSpec = async (record: Fields): Promise<string> =>
    (await ask('addSpecification', { record }, recordId)).recordId;
  // Comes first because the elements, the group and the setup all name this id. It is also the
  // root of the chain, which the later versions point back to.
  const chassisSpecID = await addSpec({ type: 'CHASSIS', name: 'car', powerUnits: [{ name: 'V8' }] });
  const element = (type: string, record: Fields) => addSpec({ type, chassisSpecID, ...record });
  const spring = await element('ELASTIC', { elasticType: 'SPRING', name: 'soft', kSpring: 1000 });
  const adjusters = (...names: string[]) => names.map((name) => ({ name }));
  const damper = await element('DAMPER', { name: 'damper', damperAdjusters: adjusters('bump', 'rebound') });
  const gear = await element('GEAR', { gearType: 'STANDARD', name: '12/35' });
  // Names the same gear twice, so a new iteration of the gear has to reach both places.
  const gearbox = await element('GEAR_BOX', { name: 'box', assignedGears: [{ gearID: gear }, { gearID: gear }] });
  const aero = await element('AERO_PACKAGE', { name: 'aero' });
  const wing = await element('AERO_ELEMENT', { aeroPackageSpecID: aero, name: 'wing' });
  const group = await ask('addSpecificationGroup', { record: { name: 'Plates' }, chassisSpecID }, recordId);
  const plate = await element('CUSTOM', { name: 'plate', specificationGroupID: group.recordId });
  // Holds one choice of several kinds, with clicks that follow the order of the adjusters: 3
  // belongs to bump and 7 to rebound.
  const setup = add('CarSetup', {
    chassisSpecID,
    frontLeft: {
      spring: { specificationID: spring },
      damper: { specificationID: damper, adjusters: [{ value: 3 }, { value: 7 }] },
    },
    powertrainCentral: { gears: [{ gearNumber: '1', specificationID: gear }] },
    aeroPackage: { specificationID: aero, aeroElements: [{ specificationID: wing, position: 4 }] },
  });
  // Releasing closes `chassisSpecID` and answers with the next version, the draft. Until something
  // is changed, both are built of the same elements.
  const answer = await ask('releaseChassisSpec', { chassisSpecID, version: '1' }, '{ iteratedChassisSpec { _id } }');
  const draft: string = answer.iteratedChassisSpec._id;
  // Gives the id that the change was saved into. It differs from `_id` when the element needed a
  // new iteration, so a test that goes on with the element must use the answer.
  const change = async (_id: string, record: Fields, currentChassisSpecID = draft): Promise<string> =>
    (await ask('updateSpecification', { _id, currentChassisSpecID, record }, recordId)).recordId;
  const removeSpec = (_id: string) => ask('removeSpecification', { _id }, recordId);
  /** All that a version is built of, as its editor shows it. */
  const read = async (_id: string) => {
    // `updatedAt` is asked for on purpose: when a spring gets a successor, the old record is
    // linked to it without counting as changed, and a new time there would make the texts differ.
    const lists = `springSpecs { name kSpring updatedAt } damperSpecs { name damperAdjusters { name } } customSpecs { name }
      powertrain { gearSpecs { name } gearBoxSpecs { name assignedGears { gear { name } } } }
      aeroPackageSpecs { name aeroElementSpecs { name } } specificationGroups { name specifications { name } }`;
    return JSON.stringify(await ask('specification', { _id }, `{ ... on ChassisSpec { ${lists} } }`));
  };
  const isIdentical = () => ask('compareChassisSpecs', { chassisSpecID, chassisSpecToCompareID: draft });
  const ids = { chassisSpecID, draft, spring, damper, gear, gearbox, aero, wing, plate, group: group.recordId, setup };
  return {
    ...server,
    ids,
    addSpec,
    adjusters,
    change,
    removeSpec,
    read,
    isIdentical,
    specOf: (id: string) => get('AnySpecification', id),
    store,
  };
}

test('a released version and its setups keep what they show, whatever becomes of the draft', async () => {
  const { ids, addSpec, change, removeSpec, read, get, ask } = await openReleased();
  const { chassisSpecID, draft } = ids;
  const setup = JSON.stringify(get('CarSetup', ids.setup));
  const released = await read(chassisSpecID);
  expect(await read(draft)).toBe(released);

  // These ids still name the released iterations. The draft finds its own one through the common
  // root, and as a released chassis is built of the old one, a copy takes its place in the draft.
  await change(ids.spring, { name: 'hard', kSpring: 2000 });
  await change(ids.wing, { name: 'new wing' });
  await change(ids.plate, { name: 'new plate' });
  // The gearbox is not named here, but it must follow: it gets its own iteration in the draft,
  // with both assigned gears pointing to the new gear.
  await change(ids.gear, { name: '13/35' });
  await addSpec({ type: 'AERO_ELEMENT', chassisSpecID: draft, aeroPackageSpecID: ids.aero, name: 'flap' });
  expect(await read(chassisSpecID)).toBe(released);
  const changed = JSON.parse(await read(draft));
  expect(changed).toMatchObject({
    springSpecs: [{ name: 'hard' }],
    customSpecs: [{ name: 'new plate' }],
    powertrain: { gearBoxSpecs: [{ assignedGears: [{ gear: { name: '13/35' } }, { gear: { name: '13/35' } }] }] },
    aeroPackageSpecs: [{ aeroElementSpecs: [{ name: 'new wing' }, { name: 'flap' }] }],
  });

  // The rows of a list that was read before the changes.
  for (const id of [ids.gearbox, ids.gear, ids.spring, ids.wing, ids.aero]) await removeSpec(id);
  // A group can go only when it is empty, so the plate leaves it first.
  await change(ids.plate, { specificationGroupID: null });
  await ask('removeSpecificationGroup', { _id: ids.group }, recordId);
  expect(JSON.parse(await read(draft))).toMatchObject({
    springSpecs: [],
    specificationGroups: [],
    aeroPackageSpecs: [],
  });
  expect(await read(chassisSpecID)).toBe(released);
  expect(JSON.stringify(get('CarSetup', ids.setup))).toBe(setup);

  // By now the draft has neither the spring nor the group, so the old ids lead only to what is
  // released. The calls run together, and one that succeeded would have no `reason` and fail the
  // match.
  const refused = [
    change(ids.spring, { name: 'x' }, chassisSpecID),
    change(chassisSpecID, { name: 'x' }, chassisSpecID),
    removeSpec(ids.spring),
    addSpec({ type: 'AERO_ELEMENT', chassisSpecID, aeroPackageSpecID: ids.aero }),
    ask('addSpecificationGroup', { record: { name: 'x' }, chassisSpecID }, recordId),
    ask('removeSpecificationGroup', { _id: ids.group }, recordId),
  ];
  for (const result of await Promise.allSettled(refused))
    expect(result).toMatchObject({ reason: { message: /released/ } });
  // Simulation models of one's own may still be added after the release; the check is that this
  // does not reject.
  await change(chassisSpecID, { customSimulationModels: [{ name: 'x' }] }, chassisSpecID);
});

test('a dialog that was open when the element got its next iteration saves into that one', async () => {
  const { ids, change, isIdentical, read, specOf } = await openReleased();
  // Nothing has changed, so there is nothing to release.
  expect(await change(ids.damper, { name: 'damper', prevIterationID: 'x' })).toBe(ids.damper);
  expect(await isIdentical()).toBe(true);
  // The first real change makes the iteration. The second one below comes with the old id again,
  // but lands in `next`, since no released chassis is built of that and it may change in place.
  const next = await change(ids.damper, { name: 'theirs' });
  expect(await isIdentical()).toBe(false);
  expect(await change(ids.damper, { description: 'mine' })).toBe(next);
  // Both changes are kept, because each writes only its own fields. The link leads to the true
  // predecessor and not to the `x` sent before.
  expect(specOf(next)).toMatchObject({ name: 'theirs', description: 'mine', prevIterationID: ids.damper });
  expect(specOf(ids.damper)).toMatchObject({ name: 'damper', nextIterationID: next });
  expect(JSON.parse(await read(ids.draft)).damperSpecs).toHaveLength(1);
  // Taken back, it is the same car again.
  await change(next, { name: 'damper', description: null });
  // The draft still holds `next` and not the old damper, so the comparison goes by content, and a
  // description of null counts like none.
  expect(await isIdentical()).toBe(true);
});

test('a custom specification that an earlier version has stays, also when the draft has changed it', async () => {
  const { ids, addSpec, change, removeSpec, read } = await openReleased();
  const changed = await change(ids.plate, { description: 'thicker' });
  expect(changed).not.toBe(ids.plate);
  // The old and the new id are both refused, as they belong to one family that the released
  // version has. What was added to the draft alone can be removed.
  for (const id of [ids.plate, changed]) await expect(removeSpec(id)).rejects.toThrow('"plate" belongs to an earlier');
  await removeSpec(await addSpec({ type: 'CUSTOM', chassisSpecID: ids.draft, name: 'new' }));
  expect(JSON.parse(await read(ids.draft)).customSpecs).toEqual([{ name: 'plate' }]);
});

test('what others are built with is not deleted, and a group only when it is empty', async () => {
  const { ids, removeSpec, ask } = await openReleased();
  await expect(removeSpec(ids.gear)).rejects.toThrow('the gearbox "box"');
  await expect(ask('removeSpecificationGroup', { _id: ids.group }, recordId)).rejects.toThrow('not empty');
});

test('setups move to the newest version with all that was chosen, and clicks follow their adjuster', async () => {
  const { ids, adjusters, change, get, ask } = await openReleased();
  const spring = await change(ids.spring, { kSpring: 2000 });
  // Clicks are matched by name and not by position: bump moves from first to third and takes its 3
  // along, rebound stays second with 7, and high speed is new.
  const damper = await change(ids.damper, { damperAdjusters: adjusters('high speed', 'rebound', 'bump') });
  const wing = await change(ids.wing, { name: 'new wing' });
  // The chassis that was created first is its own root, so its id stands for the whole chain.
  const move = { rootSpecificationID: ids.chassisSpecID, timeRangeStart: null, timeRangeEnd: null };
  await ask('updateChassisSpecVersionOnCarSetups', move, '{ success }');
  expect(get('CarSetup', ids.setup)).toMatchObject({
    chassisSpecID: ids.draft,
    frontLeft: {
      spring: { specificationID: spring },
      damper: { specificationID: damper, adjusters: [{}, { value: 7 }, { value: 3 }] },
    },
    powertrainCentral: { gears: [{ specificationID: ids.gear }] },
    aeroPackage: { aeroElements: [{ specificationID: wing, position: 4 }] },
  });
});

test('a model that was asked for comes into its specification, or into the draft if that is released by then', async () => {
  const { ids, specOf, asker, store } = await openReleased();
  // Takes the place of the server's `ask` in this test. A second argument names the power unit
  // that the model is for; without it the model goes to the specification itself.
  const ask = (specificationID: string, statusMessage?: string) =>
    store.transaction(() =>
      storeModel(asker(), { _id: 'r', specificationID, sourceReferenceID: 'c1', statusMessage } as Stored, {
        name: 'M',
      }),
    );
  const simulationModels = { canopy: { name: 'M' }, canopyId: 'c1' };
  // The chassis is released, so both models go to the draft. The wing is frozen by the release and
  // therefore gets a new iteration, which is found through `nextIterationID`.
  ask(ids.chassisSpecID);
  ask(ids.chassisSpecID, 'V8');
  ask(ids.wing);
  expect(specOf(ids.chassisSpecID).simulationModels).toBeUndefined();
  expect(specOf(ids.draft)).toMatchObject({ simulationModels, powerUnits: [{ name: 'V8', simulationModels }] });
  expect(specOf(specOf(ids.wing).nextIterationID)).toMatchObject({ simulationModels });
  // `storeModel` throws at once and returns no promise, hence the function around the call.
  expect(() => ask(ids.chassisSpecID, 'V6')).toThrow('V6');
});

test('a person with a list of specifications changes no others, and measured points stay', async () => {
  const { ids, change, signIn, add, ask, store } = await openReleased();
  // The list names only another chassis, which shares no root with the car.
  signIn('CAR_ENGINEER', { specificationWhiteListIDs: [add('AnySpecification', { type: 'CHASSIS' })] });
  await expect(change(ids.spring, { name: 'x' })).rejects.toThrow('not allow');
  // The list names the released version, yet the change goes into the draft: being of the same
  // family is enough.
  signIn('CAR_ENGINEER', { specificationWhiteListIDs: [ids.chassisSpecID] });
  await change(ids.spring, { name: 'x' });

  const point = async () =>
    (await ask('addChassisMeasurement', { record: { name: 'p', chassisSpecID: ids.chassisSpecID } }, recordId))
      .recordId;
  const [free, measured] = [await point(), await point()];
  // An assembly that has measured the point keeps it from being removed, and the message names
  // that assembly. The unused point can go, even though the chassis is released.
  add('AnyAssembly', { type: 'CHASSIS', name: 'GT-01', chassisMeasurements: [{ chassisSpecMeasurementID: measured }] });
  await ask('removeChassisMeasurement', { _id: free }, recordId);
  await expect(ask('removeChassisMeasurement', { _id: measured }, recordId)).rejects.toThrow('GT-01');
  expect(store.get('AnySpecification', ids.chassisSpecID)?.chassisMeasurementIDs).toEqual([measured]);
});
