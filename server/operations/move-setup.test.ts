/*
 * Checks that the clicks, positions and names in a setup keep their meaning when the elements they
 * belong to change. Each test opens its own store with a released car and its draft, then edits
 * elements through the same requests that a client sends. Setups on the draft follow at once,
 * while those on the released version wait until they are moved. The later tests cover values that
 * are passed on to later runs or carried by packages. Clicks are stored by place, so most
 * expectations come down to which adjuster stands at which place.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

const recordId = '{ recordId }';
/**
 * "LS HS" becomes two entries with these names, in this order.
 */
const named = (names: string) => names.split(' ').map((name) => ({ name }));

/** A car whose first version is released, with setups that say something of each element, and its draft. */
async function openCar(clicks: (number | null)[] = [7, 12, 3, 4]) {
  const server = openStore();
  const { add, ask, get } = server;
  const addSpec = async (record: Fields): Promise<string> =>
    (await ask('addSpecification', { record }, recordId)).recordId;
  const chassisSpecID = await addSpec({ type: 'CHASSIS', name: 'car' });
  const element = (type: string, record: Fields) => addSpec({ type, chassisSpecID, ...record });
  const spring = await element('ELASTIC', { elasticType: 'SPRING', name: 'soft', kSpring: 200 });
  const damper = await element('DAMPER', { name: 'damper', damperAdjusters: named('LS HS LR HR') });
  const configs = (...positions: string[]) => ({ antiRollBarConfigs: positions.map((position1) => ({ position1 })) });
  const bar = await element('ANTI_ROLL_BAR', { name: 'bar', ...configs('P1', 'P2', 'P3') });
  const differential = await element('DIFFERENTIAL', { differentialConfigs: named('45/60 30/60') });
  const aero = await element('AERO_PACKAGE', { name: 'aero' });
  // The two lists run side by side: position 2 is the one named B.
  const wing = await element('AERO_ELEMENT', { aeroPackageSpecID: aero, positions: [1, 2], positionNames: ['A', 'B'] });
  const release = async (id: string): Promise<string> => {
    const answer = await ask('releaseChassisSpec', { chassisSpecID: id }, '{ iteratedChassisSpec { _id } }');
    return answer.iteratedChassisSpec._id;
  };
  // From here on chassisSpecID is the released version, and the draft is the one that edits go to.
  const draft = await release(chassisSpecID);
  // The clicks have no names. By default 7 belongs to LS, 12 to HS, 3 to LR and 4 to HR, because
  // that is the order of the damper's adjusters.
  const addSetup = (onVersion: string, values = clicks) =>
    add('CarSetup', {
      chassisSpecID: onVersion,
      front: { antiRollBar: { specificationID: bar, position1: 'P2' } },
      frontLeft: {
        spring: { specificationID: spring },
        damper: { specificationID: damper, adjusters: values.map((value) => ({ value })) },
      },
      powertrainRear: { differentialSpecID: differential, differentialConfigName: '45/60' },
      aeroPackage: { specificationID: aero, aeroElements: [{ specificationID: wing, position: 2, positionName: 'B' }] },
    });
  // Edits name the element's first ID but apply to the draft. The answer is the ID of the version
  // that now holds the change: a new one, or the draft's own if it was changed in place.
  const change = async (_id: string, record: Fields): Promise<string> =>
    (await ask('updateSpecification', { _id, currentChassisSpecID: draft, record }, recordId)).recordId;
  return {
    ...server,
    ids: { spring, damper, bar, differential, aero, wing, draft, chassisSpecID },
    addSetup,
    change,
    configs,
    adjust: (names: string) => change(damper, { damperAdjusters: named(names) }),
    enforce: () => ask('updateChassisSpecVersionOnCarSetups', { rootSpecificationID: chassisSpecID }, '{ success }'),
    /** The damper that a setup has, and its clicks. */
    damperOf(id: string) {
      // An adjuster without a value is shown as null, so that a new one can be told from one that
      // is missing.
      const { specificationID, adjusters } = get('CarSetup', id).frontLeft.damper;
      return [specificationID, ...adjusters.map((one: Fields) => one.value ?? null)];
    },
  };
}

test('a setup that moves keeps its clicks and positions, whatever these are called now', async () => {
  const { ids, addSetup, adjust, change, configs, enforce, damperOf, get } = await openCar();
  const setup = addSetup(ids.chassisSpecID);
  // LS is now called Low at the same place, and Fifth is new.
  const damper = await adjust('Low HS LR HR Fifth');
  await change(ids.bar, configs('P1', 'Soft', 'P3', 'P4'));
  await change(ids.differential, { differentialConfigs: named('45-60 30/60') });
  await change(ids.wing, { positions: [1, 2.5], positionNames: ['A', 'High'] });
  // The setup stands on the released version, so four edits to the draft have not touched it.
  expect(damperOf(setup)).toEqual([ids.damper, 7, 12, 3, 4]);
  await enforce();
  // Low takes over the 7 of LS by its place, and Fifth starts without clicks.
  expect(damperOf(setup)).toEqual([damper, 7, 12, 3, 4, null]);
  expect(get('CarSetup', setup)).toMatchObject({
    front: { antiRollBar: { position1: 'Soft' } },
    powertrainRear: { differentialConfigName: '45-60' },
    aeroPackage: { aeroElements: [{ position: 2.5, positionName: 'High' }] },
  });
});

test('setups on a draft get its new elements at once', async () => {
  const { ids, addSetup, change, configs, get } = await openCar();
  const [onDraft, onReleased] = [addSetup(ids.draft), addSetup(ids.chassisSpecID)];
  const before = get('CarSetup', onReleased);
  const spring = await change(ids.spring, { kSpring: 205 });
  const wing = await change(ids.wing, { name: 'new' });
  // A new wing also brings a new iteration of the package that holds it, so the setup must name
  // both.
  expect(get('CarSetup', onDraft)).toMatchObject({
    frontLeft: { spring: { specificationID: spring } },
    aeroPackage: {
      specificationID: get('AnySpecification', ids.aero).nextIterationID,
      aeroElements: [{ specificationID: wing }],
    },
  });
  // The draft's own bar is changed twice, the second time in place.
  for (const name of ['Soft', 'Softer']) {
    await change(ids.bar, configs('P1', name, 'P3'));
    // In the second round the setup says Soft, which the bar no longer offers. It has to be
    // translated from the bar as it was just before the edit.
    expect(get('CarSetup', onDraft).front.antiRollBar.position1).toBe(name);
  }
  // This compares identity, so even writing the setup again with equal content would fail.
  expect(get('CarSetup', onReleased)).toBe(before);
});

test('clicks follow their adjusters in a draft, and a damper by which some would be lost waits', async () => {
  const { ids, addSetup, adjust, enforce, damperOf, get, store } = await openCar();
  // They differ only in LS, which has 7 clicks in one and none in the other.
  const [set, unset] = [addSetup(ids.draft), addSetup(ids.draft, [null, 12, 3, 4])];
  const own = await adjust('HS LS LR HR');
  // LS and HS have changed places, and 7 and 12 with them.
  expect(damperOf(set)).toEqual([own, 12, 7, 3, 4]);
  expect(await adjust('New HS LS LR HR')).toBe(own);
  expect(damperOf(set)).toEqual([own, null, 12, 7, 3, 4]);

  const without = await adjust('HS LR HR');
  // Changed in place, the damper would take the 7 of LS from the first setup, so the draft gets
  // another version and the old one keeps its adjusters.
  expect(without).not.toBe(own);
  expect(store.get('AnySpecification', own)?.damperAdjusters).toEqual(named('New HS LS LR HR'));
  // The second setup has nothing set at LS or New, so it loses nothing and moves on at once.
  expect([damperOf(set), damperOf(unset)]).toEqual([
    [own, null, 12, 7, 3, 4],
    [without, 12, 3, 4],
  ]);
  const waiting = get('CarSetup', set);
  // More is added to the version without LS. The first setup would still lose its 7, so it goes on
  // waiting.
  await adjust('HS LR HR More');
  expect(get('CarSetup', set)).toBe(waiting);
  await enforce();
  // Moving the setups on request does not wait for clicks: the 7 of LS is given up.
  expect(damperOf(set)).toEqual([without, 12, 3, 4, null]);
});

test('clicks are passed on to their adjuster, up to a run with another damper', async () => {
  const { ids, addSetup, adjust, add, ask, damperOf, get, store } = await openCar();
  const sessionID = add('Session', {});
  const newer = await adjust('HS LS LR HR');
  // The names are the same as those of the first damper, but it is not a version of it.
  const other = add('AnySpecification', { type: 'DAMPER', damperAdjusters: named('LS HS LR HR') });
  const drive = (specificationID: string, clicks: number[], NRunTiming: number) => {
    const runSheetID = add('RunSheet', { sessionID, contestantID: 'c', NRunTiming });
    const id = addSetup(ids.chassisSpecID);
    // The run and its setup name each other, so both links are written together.
    store.transaction(() => {
      const adjusters = clicks.map((value) => ({ value }));
      const setup = get('CarSetup', id);
      store.put('CarSetup', { ...setup, runSheetID, frontLeft: { damper: { specificationID, adjusters } } });
      store.put('RunSheet', { ...get('RunSheet', runSheetID), setupID: id });
    });
    return id;
  };
  const dampers = [ids.damper, newer, other, ids.damper];
  // All four say LS 1 and HS 2; the newer version merely has HS first, hence 2, 1. The last run
  // has the first damper again.
  const setups = dampers.map((id, i) => drive(id, id === newer ? [2, 1, 3, 4] : [1, 2, 3, 4], i + 1));
  const forward = { carSetupID: setups[0], field: 'frontLeft.damper.adjusters[0].value', value: 9 };
  await ask('forwardUpdateCarSetup', forward, '{ updatedCarSetupIDs }');
  // Only the first two clicks are compared. The 9 for LS lands at the second place in the newer
  // version. The third run has another damper, which ends the passing on, so the fourth keeps its
  // 1 although its damper would fit.
  expect(setups.map((id) => damperOf(id).slice(1, 3))).toEqual([
    [9, 2],
    [2, 9],
    [1, 2],
    [1, 2],
  ]);
});

test('a damper that is chosen again keeps its clicks, also those of adjusters without a name', async () => {
  const { addSetup, add, ask, damperOf, get, store } = await openCar();
  // The second adjuster has no name by which its clicks could be found again.
  const specificationID = add('AnySpecification', { type: 'DAMPER', damperAdjusters: [{ name: 'LS' }, {}] });
  const setup = addSetup('');
  const adjusters = [{ value: 3 }, { value: 8 }];
  store.transaction(() =>
    store.put('CarSetup', { ...get('CarSetup', setup), frontLeft: { damper: { specificationID, adjusters } } }),
  );
  const choice = { carSetupID: setup, field: 'frontLeft.damper.specificationID', stringValue: specificationID };
  await ask('forwardUpdateCarSetup', choice, '{ updatedCarSetupIDs }');
  // Choosing the damper that is already there must not clear the 8 of the nameless adjuster.
  expect(damperOf(setup)).toEqual([specificationID, 3, 8]);
});

test('a package leaves clicks at their adjusters, whichever damper it chooses', async () => {
  const { ids, addSetup, adjust, ask, damperOf } = await openCar();
  const [first, second] = [addSetup(ids.draft), addSetup(ids.draft)];
  const own = await adjust('HS LS LR HR');
  // The setups wait: they would lose the clicks of LS.
  const newest = await adjust('HS LR HR');
  const record = { type: 'DAMPER', chassisSpecID: ids.draft, damperAdjusters: named('LR HS') };
  const other = (await ask('addSpecification', { record }, recordId)).recordId;
  const clicks = (place: number, value: number) => ({ path: `frontLeft.damper.adjusters[${place}].value`, value });
  const choose = (value: string) => ({ path: 'frontLeft.damper.specification', value });
  const apply = (...packageItems: Fields[]) =>
    ask('applyPackageItems', { packageItems, carSetupIDs: [second] }, '{ success }');
  // Place 1 is LR in the damper that the package names, but LS in the one the setup has.
  await apply(choose(newest), clicks(1, 9));
  // The setup stays on its version, where LS would otherwise be lost, and the 9 goes to LR at its
  // third place.
  expect(damperOf(second)).toEqual([own, 12, 7, 9, 4]);
  await apply(choose(other));
  // The other damper has LR first and HS second, so 9 and 12 swap sides. LS and HR do not exist
  // there, and their clicks are gone.
  expect(damperOf(second)).toEqual([other, 9, 12, null, null]);

  // The same figure as in the first one, but of another adjuster.
  await apply(clicks(0, 12));
  // Both setups now have 12 at the first place, for HS in one and for LR in the other. Compared by
  // place alone, they would seem equal there.
  const between = { baselineSetupID: first, candidateSetupID: second, name: 'p' };
  const { _id: packageID } = await ask('createPackage', between, '{ _id }');
  await ask('applyPackage', { packageID, carSetupIDs: [first] }, '{ success }');
  // The package has carried the 12 for LR. Without it, the first setup would have brought along
  // its own 3.
  expect(damperOf(first).slice(0, 3)).toEqual([other, 12, 12]);
});
