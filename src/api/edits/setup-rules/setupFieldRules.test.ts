/*
 * Checks which values follow when one field of a setup is typed, and that the search for sources
 * copes with an empty setup. Each row of the table gives a style, the setup before, the field, the
 * typed value and the expected followers. The helper lays the typed value into the setup, asks
 * derivedInSetup what follows, and gathers the answer into one object, so that an unexpected extra
 * value fails a row as well.
 */
import { expect, test } from 'vitest';
import { inputFor, lay } from '../record-path.ts';
import { setupPathOf } from '../setup-path.ts';
import { derivedInSetup, setupFieldRules, sourcesInSetup } from './setupFieldRules.ts';

const degrees = (angle: number) => (angle * Math.PI) / 180;

/** What is saved beside a value that is typed into a setup. */
function followers(setupSheetStyle: keyof typeof setupFieldRules, setup: object, name: string, value: unknown) {
  const path = setupPathOf(name);
  // The value has to be laid in first, because derivedInSetup reads it from the setup by its path.
  // The style is spread last and wins over one in the setup; it selects the rules.
  const derived = derivedInSetup(lay({ ...setup, setupSheetStyle }, path, value), path);
  // Starts from an empty object, so the result holds neither the typed value nor what stood in the
  // setup before.
  const after = derived.reduce((state, [place, one]) => lay(state, place, one), {});
  return inputFor(
    after,
    derived.map(([place]) => place),
  );
}

type Case = [style: keyof typeof setupFieldRules, setup: object, name: string, value: unknown, derived: object];
/**
 * Fills the front corners only; null stands for a height that nobody has entered.
 */
const heights = (left: number | null, right: number | null) => ({
  frontLeft: { hRide: left },
  frontRight: { hRide: right },
});

// Plain decimals are compared exactly, which works because from() rounds to twelve places: 0.1 -
// 0.079 becomes 0.021. Angles in radians have no short decimal form and use closeTo. The last row
// needs its cast because that style has no rules, and nothing may follow there.
test.each<Case>([
  ['TATUUS_T318', {}, 'front.hRideMeasurement', 0.1, { front: { hRide: 0.021 } }],
  ['TATUUS_T421', {}, 'rear.hRide', 0.05, { rear: { hRideMeasurement: 0.13 } }],
  ['TATUUS_T318', { front: { hRide: 0.02 } }, 'front.hRideMeasurement', null, { front: { hRide: null } }],

  [
    'F319',
    heights(0.02, 0.03),
    'frontLeft.hRide',
    0.04,
    { front: { hRide: 0.035, hRideMeasurement: 0.0847 }, frontLeft: { hRideMeasurement: 0.0797 } },
  ],
  // Beside an empty corner the axle has the height of the other.
  [
    'F319',
    {},
    'rearRight.hRide',
    0.04,
    { rear: { hRide: 0.04, hRideMeasurement: 0.125 }, rearRight: { hRideMeasurement: 0.125 } },
  ],
  [
    'F319',
    heights(0.02, 0.03),
    'frontLeft.hRide',
    null,
    { front: { hRide: null, hRideMeasurement: null }, frontLeft: { hRideMeasurement: null } },
  ],
  [
    'F319',
    {},
    'front.hRide',
    0.02,
    {
      front: { hRideMeasurement: 0.0997 },
      frontLeft: { hRide: 0.02, hRideMeasurement: 0.0997 },
      frontRight: { hRide: 0.02, hRideMeasurement: 0.0997 },
    },
  ],
  ['F319', {}, 'steering.steeringPinion', '6T', { steering: { rSteerF: 14.7 } }],
  ['F319', {}, 'steering.steeringPinion', null, { steering: { rSteerF: null } }],

  [
    'F218_2020',
    { rearLeft: { suspension: { aCaster: 1 } } },
    'rearLeft.suspension.aCasterMeasurement',
    0,
    { rearLeft: { suspension: { aCaster: expect.closeTo(degrees(-14.01), 10) } } },
  ],
  // A measurement of 0 counts; without one there is no caster.
  [
    'F218_2020',
    { frontLeft: { suspension: { aCasterMeasurement: 0 } }, steering: { steeringPinion: '7T' } },
    'steering.steeringArm',
    'OPT18',
    {
      steering: { rSteerF: 12.7 },
      frontLeft: { suspension: { aCaster: expect.closeTo(degrees(6.41), 10) } },
      frontRight: { suspension: { aCaster: null } },
    },
  ],
  // A camber says nothing about a corner whose height nobody has entered.
  ['F218_2020', heights(null, 0.02), 'frontLeft.suspension.aCamber', 0.05, {}],
  [
    'F218_2020',
    { frontRight: { hRide: 0.02, hRideMeasurement: 0.06 } },
    'frontLeft.hRide',
    0.03,
    {
      frontLeft: { hRideMeasurement: 0.05565, damper: { xDamperMax: 0.02975 } },
      frontRight: { damper: { xDamperMax: 0.02975 } },
      front: { hRide: 0.025, hRideMeasurement: 0.057825 },
    },
  ],

  [
    'VORTAN_ORECA_LMP2',
    {},
    'frontLeft.suspension.aCamberShim',
    degrees(2),
    { frontLeft: { suspension: { aCamber: expect.closeTo(degrees(-2.2), 10) } } },
  ],
  ['VORTAN_ORECA_LMP2', { rearLeft: { hRide: 0.04 } }, 'rearLeft.suspension.aCamberShim', 1, {}],
  [
    'VORTAN_ORECA_LMP2',
    { powertrain: { rGearRatios: { gear1: 1 } } },
    'powertrain.gearboxGridType',
    null,
    { powertrain: { rGearRatios: [1, 2, 3, 4, 5, 6].map((gear) => [`gear${gear}`, 0]) } },
  ],
  ['AMGGT3C190' as 'F319', heights(1, 1), 'frontLeft.hRide', 2, {}],
])('%s, in %j %s is set to %j', (style, setup, name, value, derived) => {
  expect(followers(style, setup, name, value)).toEqual(derived);
});

test('F218_2020: both corners move with their axle, an empty one takes its height, and doing it again changes nothing', () => {
  // The mean of the corners is 0.025, so an axle at 0.035 is expected to lift both by 0.01 and
  // keep the difference between them.
  const moved = followers('F218_2020', heights(0.02, 0.03), 'front.hRide', 0.035);
  expect(moved).toMatchObject({ frontLeft: { hRide: 0.03 }, frontRight: { hRide: 0.04 }, front: { hRide: 0.035 } });
  // Here the setup is the result of the first call, whose corners already have the mean 0.035.
  expect(followers('F218_2020', moved, 'front.hRide', 0.035)).toEqual(moved);
  expect(followers('F218_2020', heights(0.02, null), 'front.hRide', 0.035)).toMatchObject(heights(0.035, 0.035));
  expect(followers('F218_2020', heights(0.02, 0.03), 'front.hRide', null)).toEqual({
    frontLeft: { hRide: null, hRideMeasurement: null, damper: { xDamperMax: null } },
    frontRight: { hRide: null, hRideMeasurement: null, damper: { xDamperMax: null } },
    front: { hRide: null, hRideMeasurement: null },
  });
});

test.each(Object.keys(setupFieldRules))(
  '%s: a setup in which nothing stands yet has sources, too',
  (setupSheetStyle) => {
    const groups = ['front', 'rear', 'frontLeft', 'frontRight', 'rearLeft', 'rearRight', 'steering', 'powertrain'];
    // The groups are null, not absent. sourcesInSetup runs every rule of the style on this setup,
    // so a rule that reads into a group without a guard would throw here.
    const empty = { ...Object.fromEntries(groups.map((group) => [group, null])), setupSheetStyle };
    // Sources are found by the names in a rule's result, so a rule has to name its targets for an
    // empty value too: in F319 an empty corner height still gives front.hRide, as null.
    expect(sourcesInSetup(empty, setupPathOf('front.hRide')).length).toBeGreaterThan(0);
  },
);
