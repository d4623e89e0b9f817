/*
 * Runs one long scenario against a store from `openStore`: it builds a chassis specification, an
 * assembly, parts and a car setup, then applies package items by key and reads back where each
 * value landed. Some values end up in the setup itself, others in part instances. The steps share
 * that store, so later checks rest on what earlier ones wrote and on records added in between.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

test('a package sets whatever a setup sheet shows', async () => {
  const { store, add, get, ask } = openStore();
  const element = (record: Fields) => add('AnySpecification', record);
  const spring = element({ type: 'ELASTIC', elasticType: 'SPRING', name: 'soft' });
  const bar = element({ type: 'ELASTIC', elasticType: 'TORSION_BAR', name: 'bar' });
  const disc = element({ type: 'CUSTOM', name: 'disc' });
  // A later iteration of `disc`, tied to it by `rootSpecificationID`. The chassis lists only this
  // one, so a key that carries the id of `disc` has to be led here.
  const newDisc = element({ type: 'CUSTOM', name: 'disc', rootSpecificationID: disc });
  const [pump, otherPump] = ['a', 'b'].map((name) => element({ type: 'CUSTOM', name }));
  const gear = element({ type: 'GEAR', gearType: 'STANDARD', name: '13/37' });
  // Positions and names pair up by index: P4 is 4 and P5 is 5.
  const wing = element({ type: 'AERO_ELEMENT', name: 'Rear wing', positions: [4, 5], positionNames: ['P4', 'P5'] });
  const aeroPackage = element({ type: 'AERO_PACKAGE', aeroElementSpecIDs: [wing] });
  const aeroPackageSpecIDs = [aeroPackage];
  const chassisSpecID = element({
    type: 'CHASSIS',
    customSpecIDs: [newDisc, pump, otherPump],
    springSpecIDs: [spring],
    torsionBarSpecIDs: [bar],
    powertrain: { gearSpecIDs: [gear] },
    aeroPackageSpecIDs,
  });
  const groupID = add('SpecificationGroup', { name: 'Pump' });
  const chassisAssemblyID = add('AnyAssembly', { type: 'CHASSIS' });
  const pumpID = add('PartInstance', {
    parentID: chassisAssemblyID,
    specificationID: pump,
    specificationGroupID: groupID,
  });
  const partID = add('Part', { specificationID: spring });
  const discID = add('Part', { specificationID: newDisc });
  // Gear 1 has no specification yet and gear R has no entry at all, so the package must fill in
  // the one and add the other.
  const setupID = add('CarSetup', {
    title: 'x',
    chassisSpecID,
    chassisAssemblyID,
    frontLeft: { spring: { specificationID: spring } },
    aeroPackage: { specificationID: aeroPackage },
    powertrainCentral: { gears: [{ gearNumber: '1' }] },
  });
  const apply = (items: Fields) => {
    const packageItems = Object.entries(items).map(([path, value]) => ({ path, value }));
    return ask('applyPackageItems', { packageItems, carSetupIDs: [setupID] }, '{ success }');
  };
  await apply({
    'aero.Rear wing.positionNames': 'P5',
    'frontRight.torsionBar.specification': bar,
    'part.springSpecs.FRONT_LEFT': partID,
    'powertrainCentral.gears.1': gear,
    'powertrainCentral.gears.R': gear,
    [`spec.${disc}.adjustables.0.SINGLE`]: 12,
    [`part.custom.${newDisc}.SINGLE.select`]: discID,
    [`specGroup.${groupID}.specification`]: otherPump,
  });
  // The torsion bar is expected under `spring`, although its key says `torsionBar`.
  expect(get('CarSetup', setupID)).toMatchObject({
    aeroPackage: { aeroElements: [{ specificationID: wing, position: 5, positionName: 'P5' }] },
    frontRight: { spring: { specificationID: bar } },
    powertrainCentral: {
      gears: [
        { gearNumber: '1', specificationID: gear },
        { gearNumber: 'R', specificationID: gear },
      ],
    },
  });
  expect(get('PartInstance', pumpID).specificationID).toBe(otherPump);
  const found = (specificationID: string) => store.where('PartInstance', 'specificationID', specificationID);
  // An array must match in length too, so exactly one instance may exist for each specification.
  // For the disc, the value 12 came by the old id and the part by the new one, and both must meet
  // in the same instance.
  expect(found(spring)).toMatchObject([{ partID, readingLocation: 'FRONT_LEFT' }]);
  // An older iteration's id leads to the one that the car is built by.
  expect(found(newDisc)).toMatchObject([{ partID: discID, readingLocation: 'SINGLE', measurements: [{ value: 12 }] }]);

  // The key of an element that was renamed since, in a newer version.
  add('AnySpecification', { type: 'AERO_ELEMENT', name: 'Wing 2026', rootSpecificationID: wing });
  await apply({ 'aero.Wing 2026.positionNames': 'P4' });
  // The setup keeps the id of the wing that its package lists, and the entry is replaced, not
  // joined by a second: position 5 becomes 4.
  expect(get('CarSetup', setupID).aeroPackage.aeroElements).toMatchObject([{ specificationID: wing, position: 4 }]);

  const foreign = element({ type: 'CUSTOM', name: 'disc of another car' });
  for (const [key, value] of [
    ['frontLeft.spring.specification', foreign],
    [`spec.${foreign}.adjustables.0.SINGLE`, 12],
    ['frontLeft.hRide', 'abc'],
    ['aero.Rear wing.positionNames', 'P9'],
    ['part.damperSpecs.FRONT_LEFT', partID],
  ] as const) {
    // Each key is applied alone, so one rejection can't hide another, and the key is passed as the
    // message to show which case failed.
    await expect(apply({ [key]: value }), key).rejects.toThrow(/no value|no position|no damper|has no "disc of/);
  }

  // A part that is chosen in the sheet is found by what it is.
  const record = {
    partID: add('Part', { specificationID: disc }),
    parentID: chassisAssemblyID,
    readingLocation: 'FRONT',
  };
  const { recordId } = await ask('addPartInstance', { record }, '{ recordId }');
  // The record names no specification. The part is of `disc`, yet the instance gets the iteration
  // that the chassis lists.
  expect(get('PartInstance', recordId).specificationID).toBe(newDisc);

  // A layout that moves to a newer chassis takes its keys along.
  const items = [`spec.${disc}.adjustables.0.SINGLE`, `part.custom.${disc}.SINGLE.select`].map((fieldKey) => ({
    fieldKey,
  }));
  const blocks = [{ tabs: [{ groups: [{ rows: [{ items }] }] }] }];
  const setupSheetLayoutID = add('SetupSheetStyle', { blocks });
  await ask('updateSetupSheetLayoutChassisSpec', { setupSheetLayoutID, chassisSpecID }, '{ status }');
  const moved = get('SetupSheetStyle', setupSheetLayoutID).blocks[0].tabs[0].groups[0].rows[0].items;
  // Only the `spec.` key changes to the newer id; the `part.custom.` key is expected just as it
  // was stored.
  expect(moved).toMatchObject([{ fieldKey: `spec.${newDisc}.adjustables.0.SINGLE` }, items[1]]);
});
