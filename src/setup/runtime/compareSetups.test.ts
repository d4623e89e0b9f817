/*
 * Feeds pairs of small setups through the comparison and checks the exact list of differences,
 * order included. The table covers the setup's own values and also runs the filter, which drops
 * empty differences and splits blocks that are gone. The later tests take one step each: the
 * filter alone, with a change made by hand, then the comparison alone, with the chassis
 * specification that part values need.
 */
import { expect, test } from 'vitest';
import { compareSetups, filterSetupChanges } from './compareSetups.ts';

// A row holds the shown setup, the compared one and the expected changes, so prev comes from the
// second object and current from the first. In the last row null against a missing hRide is a
// difference at first, undefined on both sides, until the filter drops it.
test.each<[string, object, object, object[]]>([
  [
    'what belongs to the record',
    { title: 'A', createdAt: '1', runSheet: { NRun: 2 } },
    { title: 'B', createdAt: '2' },
    [],
  ],
  [
    'a value, at its path',
    { frontLeft: { aCamber: -0.05, aToe: 0 } },
    { frontLeft: { aCamber: -0.06, aToe: 0 } },
    [{ key: 'frontLeft.aCamber', prev: -0.06, current: -0.05 }],
  ],
  [
    'one of a list',
    { frontLeft: { damper: { adjusters: [{ value: 1 }, { value: 4 }] } } },
    { frontLeft: { damper: { adjusters: [{ value: 1 }, { value: 5 }] } } },
    [{ key: 'frontLeft.damper.adjusters.1.value', prev: 5, current: 4 }],
  ],
  [
    'a block that is new, without its empty values',
    { brakeSystem: { rBrakeF: 0.55, name: null, discs: { front: 'A' } } },
    { brakeSystem: null },
    [
      { key: 'brakeSystem.rBrakeF', prev: undefined, current: 0.55 },
      { key: 'brakeSystem.discs.front', prev: undefined, current: 'A' },
    ],
  ],
  [
    'a block that is gone, without its empty values',
    { rearRight: null },
    { rearRight: { aCamber: -0.04, aToe: null, damper: { _id: 'd', adjusters: [{ value: 1 }, { value: 0 }] } } },
    [
      { key: 'rearRight.aCamber', prev: -0.04, current: undefined },
      { key: 'rearRight.damper.adjusters.0.value', prev: 1, current: undefined },
      { key: 'rearRight.damper.adjusters.1.value', prev: 0, current: undefined },
    ],
  ],
  ['what was emptied', { hRide: null }, { hRide: 0.07 }, [{ key: 'hRide', prev: 0.07, current: undefined }]],
  [
    'nothing of a spring that has another version, but what is different there',
    { spring: { specificationID: 'b2', specification: { _id: 'b2', rootSpecificationID: 'b', kSpring: 2 } } },
    { spring: { specificationID: 'b1', specification: { _id: 'b1', rootSpecificationID: 'b', kSpring: 1 } } },
    [{ key: 'spring.specification.kSpring', prev: 1, current: 2 }],
  ],
  [
    'another spring, also before its description is there',
    { spring: { specificationID: 'c', specification: { _id: 'b', rootSpecificationID: 'b' } } },
    { spring: { specificationID: 'b', specification: { _id: 'b', rootSpecificationID: 'b' } } },
    [{ key: 'spring.specificationID', prev: 'b', current: 'c' }],
  ],
  ['nothing that became nothing', { hRide: null, gone: 1 }, { gone: 1 }, []],
])('tells %s', (_, shown, compared, changes) => {
  // With no chassis specification, the description read with a spring tells its versions: b2 has
  // the root b, so the new id is no change. Where the id is c but the description is still that of
  // b, the id is told.
  const found = filterSetupChanges(compareSetups(shown, compared, null));
  // For the setup's own values fieldKey equals key, so the rows give only key.
  expect(found).toEqual(changes.map((change) => ({ fieldKey: (change as { key: string }).key, ...change })));
});

test('a place that a part has lost is one value', () => {
  // The unit keeps prev whole. Without it the filter would tell front.Duct.Place.x and
  // front.Duct.Place.y.
  const place = {
    key: 'front.Duct.Place',
    unit: 'AdjustableLocationProperty',
    prev: { x: 0.1, y: 0 },
    current: undefined,
  };
  expect(filterSetupChanges([place])).toEqual([place]);
});

test('parts are compared by place and by the first iteration of their specification', () => {
  const chassisSpec = {
    customSpecs: [
      {
        _id: 'duct2',
        rootSpecificationID: 'duct',
        name: 'Brake duct',
        adjustableProperties: [{ __typename: 'AdjustableLengthProperty', name: 'Opening', index: 3 }],
      },
    ],
  };
  // The idx must equal the index of the Opening property, 3, for the value to be found.
  const instance = (id: string, place: string, part: string, opening: number) => ({
    specificationID: id,
    specification: { rootSpecificationID: 'duct' },
    readingLocation: place,
    partID: part,
    part: { reference: part },
    measurements: [{ idx: 3, value: opening }],
  });
  const setup = (...nestedPartInstances: ReturnType<typeof instance>[]) => ({
    chassisAssembly: { nestedPartInstances },
  });

  // REAR gives nothing: its opening stays 0.02, and the virtual reference in place of D2 is not a
  // new part. FRONT keeps D1, so only its opening is told.
  const changes = compareSetups(
    setup(
      instance('duct2', 'REAR', '_dummyPartVLM', 0.02),
      instance('duct2', 'FRONT', 'D1', 0.03),
      instance('duct2', 'MGU_IN', 'D5', 0.03),
    ),
    setup(
      instance('duct1', 'REAR', 'D2', 0.02),
      instance('duct1', 'FRONT', 'D1', 0.01),
      instance('duct1', 'LEFT', 'D3', 1),
    ),
    chassisSpec,
  );
  // Part values come first, sorted by place with unlisted ones such as MGU_IN last, then chosen
  // parts, then removed ones. Values are walked from the shown parts, so the opening of LEFT is
  // not told.
  expect(changes).toEqual([
    {
      key: 'front.Brake duct.Opening',
      fieldKey: 'spec.duct2.adjustables.3.FRONT',
      unit: 'AdjustableLengthProperty',
      prev: 0.01,
      current: 0.03,
    },
    expect.objectContaining({ key: 'MGU_IN.Brake duct.Opening', current: 0.03 }),
    expect.objectContaining({ key: 'MGU_IN.Brake duct.PartReference', current: 'D5' }),
    { key: 'part.custom.duct.MGU_IN.select', current: 'D5' },
    { key: 'part.custom.duct.left.select', prev: 'D3' },
  ]);
});
