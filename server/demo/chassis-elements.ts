/*
 * Fills the store with the specifications that a chassis can be built from: springs, dampers,
 * bars, wing, kinematics, gears and gearboxes. Small tables give the values as people write them,
 * and helpers turn them into stored units and force curves. `addElements` adds each part before
 * whatever refers to it, such as the wing before its package and the gears before the gearboxes.
 * It returns the ids, in lists whose order matters, because callers pick parts by their place.
 */
import { type Demo, mm, round } from './add.ts';
import type { MasterData } from './master-data.ts';

/**
 * Front corners come first; `FRONT` and `REAR` are cut from this list by position, so reordering
 * it would put parts on the wrong axle.
 */
const CORNERS = ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'];
/**
 * Spread into a record, this replaces the default of all four corners.
 */
const FRONT = { readingsAllowable: CORNERS.slice(0, 2) };
const REAR = { readingsAllowable: CORNERS.slice(2) };
/** N·m/° as it is stored, in N·m/rad. */
const perDegree = (rate: number) => (rate * 180) / Math.PI;
/**
 * Works only when spread after the default `decommissioned: false`, as `element` does with its
 * record.
 */
const OUT_OF_USE = { decommissioned: true };
/** As records from before the positions have them. */
const SOCKETS = { allowableSockets: ['Front Left', 'Front Right', 'Rear Left', 'Rear Right'] };

/** Spring rates in N/mm, as they stand on the springs, and where not all corners take them. */
const springs: [rate: number, fits?: object][] = [
  [160, REAR],
  [180],
  [200],
  [220],
  [240, FRONT],
  [140, { ...OUT_OF_USE, ...SOCKETS }],
];

/** Teeth of the two wheels for each gear, the usual pair first. */
const gears = [
  [1, '13/37', '14/37'],
  [2, '16/34', '17/34'],
  [3, '19/32', '20/32'],
  [4, '22/31', '23/31'],
  [5, '24/29', '25/29'],
  [6, '26/28', '27/28'],
] as const;

/** Every step of a wing: drag, front and rear downforce, in m² (coefficient times area). */
const wing = { positions: [3, 4, 5, 6, 7], CxT: [1.02, 1.05, 1.08, 1.12, 1.17], CzR: [1.7, 1.79, 1.88, 1.97, 2.05] };

/** N over m/s, for a damper that is opened so far: 1 is the usual setting. */
const dampingCurve = (opening: number) => {
  // Each velocity belongs to the force at the same index, so both lists must keep the same length.
  // The ends match the `xMin` and `xMax` of the damper configs.
  const velocity = [-0.3, -0.15, -0.05, 0, 0.05, 0.15, 0.3];
  // Forces scale in proportion and are rounded to whole newtons: at 0.82, -2150 becomes -1763 and
  // 1610 becomes 1320, while 0 stays 0.
  return { velocity, force: [-2150, -1480, -690, 0, 540, 1120, 1610].map((force) => Math.round(force * opening)) };
};

/** N over m: a rubber gets harder the further it is pressed. */
const rubberCurve = (rate: number) => {
  // `map` also passes the index to `mm`, which therefore has to work from its first argument
  // alone.
  const x = [0, 5, 10, 15, 20].map(mm);
  // The factor in brackets grows with the travel, which makes the curve steeper than a straight
  // line. For the soft rubber at 20 mm: 90,000 × 0.02 × (1 + 1.2) = 3960 N, against 1800 N without
  // it.
  return { xMin: 0, xMax: 20, x, force: x.map((way) => round(rate * way * (1 + 60 * way), 0)) };
};

/** Adds what a car can be built of. Springs and gears come in the order in which a setup counts them. */
export function addElements({ add }: Demo, { manufacturers }: MasterData) {
  // The record is spread last, so it can override any default: a part fits all four corners and is
  // in use unless it says otherwise. The result is the id of the new specification.
  const element = (type: string, record: object) =>
    add('AnySpecification', {
      type,
      decommissioned: false,
      allowableSockets: [],
      readingsAllowable: CORNERS,
      ...record,
    });

  // Ids come out in the order of the table, and the chassis relies on it: place 4, the 240 N/mm
  // spring, is held back from its first version.
  const springSpecIDs = springs.map(([rate, fits]) => {
    // N/mm times 1000 gives N/m, so 160 is stored as 160,000. Where `fits` is undefined, spreading
    // it adds nothing.
    const spring = { name: `Spring ${rate} N/mm`, elasticType: 'SPRING', kSpring: rate * 1000, xFree: mm(160) };
    return element('ELASTIC', { ...spring, xDamperSetupDefault: mm(318), ...fits });
  });
  const helperSpringSpecIDs = [20, 35].map((rate) =>
    element('ELASTIC', {
      name: `Helper spring ${rate} N/mm`,
      elasticType: 'HELPER_SPRING',
      kSpring: rate * 1000,
      xFree: mm(45),
    }),
  );
  // The rate rises in proportion to the diameter: 21 mm gives 2940 N·m/°, stored as about 168,450
  // N·m/rad. These bars fit the front corners only.
  const torsionBarSpecIDs = [21, 23].map((diameter) =>
    element('ELASTIC', {
      name: `Torsion bar ${diameter} mm`,
      elasticType: 'TORSION_BAR',
      kSpring: perDegree(diameter * 140),
      ...FRONT,
    }),
  );
  // Rates step up by 40,000 N/m from 90,000: 130,000 for medium and 170,000 for hard. Only the
  // hard one is limited to the rear; for the others the condition is false, and spreading false
  // adds nothing.
  const bumpRubberSpecIDs = ['soft', 'medium', 'hard'].map((kind, index) => {
    const kSpring = 90_000 + 40_000 * index;
    const rubber = { name: `Bump rubber ${kind}`, elasticType: 'BUMP_RUBBER', kSpring, xFree: mm(30) };
    return element('ELASTIC', { ...rubber, forceTable: rubberCurve(kSpring), ...(kind === 'hard' && REAR) });
  });
  // The order of the keys is the order of the ids. The chassis gives the first damper a mileage
  // limit and takes the third out of use.
  const dampers = { 'Norvik N4': {}, 'Norvik N4 short': FRONT, 'Norvik N3': {} };
  const damperSpecIDs = Object.entries(dampers).map(([name, fits]) =>
    element('DAMPER', {
      name,
      ...fits,
      manufacturerID: manufacturers['Norvik Dampers'],
      damperAdjusters: ['Bump LS', 'Bump HS', 'Rebound LS', 'Rebound HS'].map((adjuster) => ({
        name: adjuster,
        minSetting: 0,
        maxSetting: 24,
        step: 1,
      })),
      damperConfigs: [
        { name: 'Standard valving', forceTable: { xMin: -0.3, xMax: 0.3, ...dampingCurve(1) } },
        { name: 'Kerb valving', forceTable: { xMin: -0.3, xMax: 0.3, ...dampingCurve(0.82) } },
      ],
    }),
  );
  // One bar for each axle, so its allowed reading is the axle itself rather than a list of
  // corners. Five positions go from 4400 N·m/° at P1 to 7600 at P5, in steps of 800.
  const antiRollBarSpecIDs = ['FRONT', 'REAR'].map((axle) =>
    element('ANTI_ROLL_BAR', {
      name: `Anti-roll bar ${axle.toLowerCase()}`,
      readingsAllowable: [axle],
      antiRollBarDisplayLocation: axle,
      antiRollBarConfigs: [1, 2, 3, 4, 5].map((step) => ({
        position1: `P${step}`,
        kARB: perDegree(3600 + 800 * step),
      })),
    }),
  );
  // The lists in `wing` run in parallel with its positions. `CzF` is therefore a list of zeros of
  // the same length, not a single 0.
  const aeroElementSpecIDs = [
    element('AERO_ELEMENT', {
      name: 'Rear wing',
      aeroElementType: 'INTERPOLATE',
      aeroElementInterpolationMethod: 'LINEAR',
      ...wing,
      CzF: wing.positions.map(() => 0),
      positionNames: wing.positions.map((position) => `P${position}`),
    }),
  ];
  // Lists the wing's id, so the wing has to be added first. Through this list the wing later finds
  // the package as its parent.
  const aeroPackageSpecID = element('AERO_PACKAGE', { name: 'Sprint package', aeroElementSpecIDs });

  const atBothWheels = { readingsRequired: 'LEFT_RIGHT' };
  const angle = { ...atBothWheels, unit: 'DEGREES', step: 0.05 };
  // Caster overrides the angle step of 0.05 with 1, since its own `step` comes after the spread.
  // Only the front axle also gets three named values.
  const kinematicsExternalSpecIDs = ['FRONT', 'REAR'].map((axle) =>
    element('KINEMATICS_EXTERNAL', {
      name: `Wishbones ${axle.toLowerCase()}`,
      axle,
      hRide: { ...atBothWheels, unit: 'MILLIMETRES', minValue: 45, maxValue: 80, step: 0.5 },
      aCamber: { ...angle, minValue: -5, maxValue: -1 },
      aToe: { ...angle, minValue: -0.5, maxValue: 0.5, sign: true },
      aCaster: {
        ...angle,
        minValue: 8,
        maxValue: 12,
        step: 1,
        ...(axle === 'FRONT' && { values: [8.5, 9.5, 11], valueNames: ['Low', 'Standard', 'High'] }),
      },
    }),
  );
  const way = { unit: 'MILLIMETRES', step: 0.5, sign: false };
  const kinematicsInternalSpecIDs = ['FRONT', 'REAR'].map((axle) =>
    element('KINEMATICS_INTERNAL', {
      name: `Pushrod and rocker ${axle.toLowerCase()}`,
      axle,
      springReference: 'DROOP',
      bumpRubberReference: 'STATIC',
      xSpringSetup: { ...way, minValue: 120, maxValue: 165 },
      FSpringSetup: { unit: 'NEWTONS', minValue: 0, maxValue: 2500, step: 50, sign: false },
      xBumpRubberSetup: { ...way, minValue: 0, maxValue: 40 },
    }),
  );

  // Adds the record directly, not through `element`, so a gear has no list of corners or sockets.
  // The name is the source of the teeth: '13/37' gives numerator 13 and denominator 37.
  const addGear = (gearType: string, name: string, record = {}) => {
    const [numerator, denominator] = name.split('/').map(Number);
    return add('AnySpecification', {
      type: 'GEAR',
      decommissioned: false,
      gearType,
      name,
      numerator,
      denominator,
      ...record,
    });
  };
  // One pair of ids for each gear, the usual ratio at 0 and the alternative at 1. Flattening this
  // too early would break the choice by `place` below.
  const gearSpecIDs = gears.map(([gear, ...pairs]) =>
    pairs.map((name) => addGear('STANDARD', name, { allowableGearNums: [gear] })),
  );
  const dropGearSpecIDs = ['25/28', '26/27'].map((name) => addGear('DROP_GEAR', name));
  const bevelSetSpecIDs = [addGear('BEVEL_SET', '17/31')];
  const differentialSpecID = element('DIFFERENTIAL', {
    name: 'Plate differential',
    powertrainLocation: 'CENTRAL',
    differentialConfigs: [
      { name: '45/60, 8 faces', rampAccel: 45, rampDecel: 60, frictionFaces: '8', decommissioned: false },
      { name: '40/55, 10 faces', rampAccel: 40, rampDecel: 55, frictionFaces: '10', decommissioned: false },
    ],
  });
  // `place` picks from both lists: the sprint gearbox takes the usual ratios with drop gear 25/28,
  // the endurance one the alternatives with 26/27. A third gearbox would need a third entry in
  // each.
  const gearBoxSpecIDs = ['Sprint gearbox', 'Endurance gearbox'].map((name, place) =>
    element('GEAR_BOX', {
      name,
      bevelSetSpecID: bevelSetSpecIDs[0],
      dropGearSpecID: dropGearSpecIDs[place],
      differentialSpecID,
      assignedGears: gearSpecIDs.map((pair) => ({ gearID: pair[place], useHeadGear: false })),
    }),
  );

  // `usualGears` takes the first ratio of each gear, so gear 1 is '1' with the id of 13/37.
  // `powertrain` offers all twelve in one flat list.
  return {
    springSpecIDs,
    helperSpringSpecIDs,
    torsionBarSpecIDs,
    bumpRubberSpecIDs,
    damperSpecIDs,
    antiRollBarSpecIDs,
    aeroElementSpecIDs,
    aeroPackageSpecID,
    kinematicsExternalSpecIDs,
    kinematicsInternalSpecIDs,
    differentialSpecID,
    usualGears: gears.map(([gear], index) => ({ gearNumber: String(gear), specificationID: gearSpecIDs[index][0] })),
    powertrain: {
      layout: 'MR',
      numGears: gears.length,
      differentialSpecIDs: [differentialSpecID],
      gearSpecIDs: gearSpecIDs.flat(),
      dropGearSpecIDs,
      bevelSetSpecIDs,
      gearBoxSpecIDs,
    },
  };
}
