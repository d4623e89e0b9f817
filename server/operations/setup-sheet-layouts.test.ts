/*
 * Checks which setup sheet layouts a version of a chassis specification shows, and when the last
 * layout for everybody may go. Both tests start from openVersions, whose versions form one family
 * through rootSpecificationID. The steps within a test build on each other: each expectation
 * depends on the layouts, choices and setups left by the lines before it.
 */
import { expect, test } from 'vitest';
import { openStore } from '../testing/ask.ts';

/** Three versions of a chassis specification, the last one a draft. */
function openVersions() {
  const server = openStore();
  const { add, ask } = server;
  const first = add('AnySpecification', { type: 'CHASSIS', name: 'car', released: true });
  const versions = [
    first,
    ...['2', '3'].map((version) => add('AnySpecification', { type: 'CHASSIS', version, rootSpecificationID: first })),
  ];
  // Without further members a layout is of type FULL and for everybody, because both target lists
  // are empty.
  const layout = (chassisSpecID: string, name: string, type = 'FULL', more: object = {}) =>
    add('SetupSheetStyle', { name, type, chassisSpecID, targetRoles: [], targetUserIDs: [], ...more });
  const shown = async (_id: string) => {
    const selection = '{ ... on ChassisSpec { setupSheetStyles { name } } }';
    const { setupSheetStyles } = await ask('specification', { _id }, selection);
    return setupSheetStyles.map(({ name }: { name: string }) => name);
  };
  return { ...server, versions, layout, shown };
}

test('a layout that moves to a newer version hides none of the others, and the old version keeps it', async () => {
  const { ask, add, get, versions, layout, shown } = openVersions();
  const [first, second, third] = versions;
  const forMechanics = { targetRoles: ['MECHANIC', 'WORKSHOP_MANAGEMENT'] };
  const standard = layout(first, 'standard');
  layout(first, 'workshop', 'FULL', forMechanics);
  layout(first, 'mini', 'MINI');
  await ask('updateSetupSheetLayoutChassisSpec', { setupSheetLayoutID: standard, chassisSpecID: second }, '{ status }');
  // Sorted, because the order depends on the version asked: the first one lists its own workshop
  // and mini before standard, the second one begins with standard.
  for (const id of versions) expect((await shown(id)).toSorted()).toEqual(['mini', 'standard', 'workshop']);

  // The same people in another order. Whoever has a layout of their own doesn't see the one before.
  layout(third, 'new workshop', 'FULL', { targetRoles: forMechanics.targetRoles.toReversed() });
  // Roles are compared in sorted order, so "new workshop" serves the same people as "workshop" and
  // hides it here. The second version looks back to the first before it looks ahead to the third,
  // and so keeps "workshop".
  expect(await shown(third)).toEqual(['new workshop', 'standard', 'mini']);
  expect(await shown(second)).toEqual(['standard', 'workshop', 'mini']);

  // What was chosen decides alone, as long as there is any of it.
  const chosen = layout(add('AnySpecification', { type: 'CHASSIS' }), 'chosen');
  await ask(
    'updateSpecification',
    { _id: third, currentChassisSpecID: third, record: { setupSheetStyleIDs: [chosen] } },
    '{ recordId }',
  );
  expect(await shown(third)).toEqual(['chosen']);
  await ask('removeSetupSheetStyle', { _id: chosen }, '{ recordId }');
  // Deleting the layout also takes it out of the choice. The empty list counts as no choice, and
  // the three layouts from before come back.
  expect(get('AnySpecification', third).setupSheetStyleIDs).toEqual([]);
  expect(await shown(third)).toHaveLength(3);
});

test('the last layout for everybody stays while the specification has setups, in whatever version', async () => {
  const { add, ask, versions, layout } = openVersions();
  const [first, second, third] = versions;
  const remove = (_id: string) => ask('removeSetupSheetStyle', { _id }, '{ recordId }');
  const [last, spare] = [layout(first, 'last'), layout(third, 'spare')];
  const otherCar = add('AnySpecification', { type: 'CHASSIS' });
  // Any entry in targetUserIDs will do to make a layout personal, here simply the ID of a layout.
  const others = [layout(first, 'own', 'FULL', { targetUserIDs: [last] }), layout(otherCar, 'other car')];
  const setup = add('CarSetup', { chassisSpecID: second });
  // What was chosen decides alone, so the others don't help.
  const chosen = [layout(second, 'chosen'), layout(second, 'workshop', 'FULL', { targetRoles: ['MECHANIC'] })];
  const choose = (setupSheetStyleIDs: string[]) =>
    ask(
      'updateSpecification',
      { _id: second, currentChassisSpecID: second, record: { setupSheetStyleIDs } },
      '{ recordId }',
    );
  await choose(chosen);
  await expect(remove(chosen[0])).rejects.toThrow('that is chosen for version 2');
  // Chosen alone it gives way to all others when it is deleted, but not when it is meant for fewer people.
  await choose([chosen[0]]);
  const narrow = { _id: chosen[0], record: { targetRoles: ['MECHANIC'] } };
  await expect(ask('updateSetupSheetStyle', narrow, '{ recordId }')).rejects.toThrow('that is chosen for version 2');
  await choose([]);
  for (const id of chosen) await remove(id);
  // "spare" may go while "last" is there, the personal one doesn't count as one for everybody, and
  // the other car has no setups.
  for (const id of [spare, ...others]) await remove(id);
  await expect(remove(last)).rejects.toThrow('The setups of "car" need it');
  const upgrade = (chassisSpecID: string) =>
    ask('updateSetupSheetLayoutChassisSpec', { setupSheetLayoutID: last, chassisSpecID }, '{ status }');
  await expect(upgrade(otherCar)).rejects.toThrow('The setups of "car" need it');
  const change = (record: object) => ask('updateSetupSheetStyle', { _id: last, record }, '{ recordId }');
  // Each record alone ends the layout's role: fewer people, no list of users at all, or another
  // type.
  for (const record of [{ targetRoles: ['MECHANIC'] }, { targetUserIDs: null }, { type: 'MINI' }])
    await expect(change(record)).rejects.toThrow('The setups of "car" need it');
  // Another name changes nothing about whom the layout serves, and the third version is still the
  // same car.
  await change({ name: 'still the last', targetRoles: [], chassisSpecID: first });
  await upgrade(third);
  // Without the setup no version is in need any more, so even the last layout can be deleted.
  await ask('removeCarSetup', { _id: setup }, '{ recordId }');
  await remove(last);
});
