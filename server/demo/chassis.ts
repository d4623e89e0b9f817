import { operations } from '../operations/specifications.ts';
import { update } from '../write.ts';
import { type Demo, mm } from './add.ts';
import type { MasterData } from './master-data.ts';
import { addAssemblyTemplate } from './parts.ts';

const CORNERS = ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'];
const SOCKETS = ['Front Left', 'Front Right', 'Rear Left', 'Rear Right'];
const FRONT = { allowableSockets: SOCKETS.slice(0, 2), readingsAllowable: CORNERS.slice(0, 2) };
const REAR = { allowableSockets: SOCKETS.slice(2), readingsAllowable: CORNERS.slice(2) };
const OUT_OF_USE = { decommissioned: true };

/** Spring rates in N/mm, as they stand on the springs, and where not all corners take them. */
const springs: [rate: number, fits?: object][] = [[160, REAR], [180], [200], [220], [240, FRONT], [140, OUT_OF_USE]];

/** Teeth of the two wheels for each gear, the usual pair first. */
const gears = [
  [1, '13/37', '14/37'],
  [2, '16/34', '17/34'],
  [3, '19/32', '20/32'],
  [4, '22/31', '23/31'],
  [5, '24/29', '25/29'],
  [6, '26/28', '27/28'],
] as const;

/** What can be adjusted on the parts of a car: one number for each place that a part sits in. */
const discThickness = {
  type: 'LENGTH',
  index: 0,
  name: 'Disc thickness',
  adjustableLength: { unit: 'MILLIMETRES', minValue: mm(22), maxValue: mm(32), step: mm(0.1) },
};
const camberShims = { type: 'NUMBER', index: 0, name: 'Camber shims', adjustableNumber: { minValue: 0, maxValue: 8 } };
const gearboxOil = {
  type: 'STRING',
  index: 0,
  name: 'Oil',
  adjustableString: { valueNames: ['75W-90', '75W-140'] },
};

const plateHole = { type: 'NUMBER', index: 0, name: 'Hole', adjustableNumber: { minValue: 1, maxValue: 6 } };

/** Of each group, one is on the car. */
const groups = [
  {
    group: 'Camber plate',
    kinds: ['Standard', 'Long'],
    readingsRequired: 'CORNERS',
    adjustableProperties: [plateHole],
  },
  { group: 'Front brake master cylinder', kinds: ['17.8 mm', '19.1 mm', '20.6 mm'], readingsRequired: 'SINGLE' },
  { group: 'Rear brake master cylinder', kinds: ['19.1 mm', '20.6 mm', '22.2 mm'], readingsRequired: 'SINGLE' },
  { group: 'Handbrake cylinder', kinds: ['15.9 mm', '17.8 mm'], readingsRequired: 'SINGLE' },
];

/** The record's own data and the car's odometer are no change of a setup. */
const setupChangesFilter = {
  blackListFilter: [
    '^(created|updated)At$',
    '^lastModifiedBy',
    '^team(ID)?',
    '^chassisSpec(Root)?ID',
    '^driver',
    '^engineer',
    '^manual(Start|End)Mileage',
  ],
  whiteListFilter: [],
};

/** Every step of a wing: drag, front and rear downforce, in m² (coefficient times area). */
const wing = { positions: [3, 4, 5, 6, 7], CxT: [1.02, 1.05, 1.08, 1.12, 1.17], CzR: [1.7, 1.79, 1.88, 1.97, 2.05] };

/** Points that are measured on the finished car. */
const measurementPoints = [
  { name: 'splitter', displayName: 'Splitter height', description: 'At its front edge, on the centre line' },
  { name: 'diffuser', displayName: 'Diffuser height', description: 'At its rear edge, on the centre line' },
  { name: 'Wishbones.upper', displayName: 'Upper wishbone', description: 'Front left, at the chassis' },
  { name: 'Wishbones.lower', displayName: 'Lower wishbone', description: 'Front left, at the chassis' },
];

/**
 * A released chassis specification with the elements that its setups choose from, and the draft of the next version.
 * Answers the released one.
 */
export function addChassisSpec(demo: Demo, name: string, reference: string, master: MasterData) {
  const { add, context, now } = demo;
  const { manufacturers } = master;
  const released = new Date(now.getTime() - 60 * 86_400_000).toISOString();
  const element = (type: string, record: object) =>
    add('AnySpecification', {
      ...{ type, decommissioned: false, allowableSockets: SOCKETS, readingsAllowable: CORNERS },
      ...record,
    });

  const springSpecIDs = springs.map(([rate, fits]) => {
    const spring = { name: `Spring ${rate} N/mm`, elasticType: 'SPRING', kSpring: rate * 1000, xFree: mm(160) };
    return element('ELASTIC', { ...spring, ...fits });
  });
  const helperSpringSpecIDs = [20, 35].map((rate) =>
    element('ELASTIC', {
      ...{ name: `Helper spring ${rate} N/mm`, elasticType: 'HELPER_SPRING', kSpring: rate * 1000, xFree: mm(45) },
    }),
  );
  const torsionBarSpecIDs = [21, 23].map((diameter) =>
    element('ELASTIC', {
      ...{ name: `Torsion bar ${diameter} mm`, elasticType: 'TORSION_BAR', kSpring: diameter * 8000 },
      ...FRONT,
    }),
  );
  const gearSpecIDs = gears.map(([gear, ...pairs]) =>
    pairs.map((name) => {
      const [numerator, denominator] = name.split('/').map(Number);
      const record = { name, gearType: 'STANDARD', allowableGearNums: [gear], numerator, denominator };
      return add('AnySpecification', { type: 'GEAR', decommissioned: false, ...record });
    }),
  );
  const bumpRubberSpecIDs = ['soft', 'medium', 'hard'].map((kind, index) =>
    element('ELASTIC', {
      name: `Bump rubber ${kind}`,
      elasticType: 'BUMP_RUBBER',
      kSpring: 90_000 + 40_000 * index,
      xFree: mm(30),
      ...(kind === 'hard' && REAR),
    }),
  );
  const dampers = { 'Norvik N4': {}, 'Norvik N4 short': FRONT, 'Norvik N3': OUT_OF_USE };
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
    }),
  );
  const antiRollBarSpecIDs = ['FRONT', 'REAR'].map((axle) =>
    element('ANTI_ROLL_BAR', {
      name: `Anti-roll bar ${axle.toLowerCase()}`,
      antiRollBarDisplayLocation: axle,
      antiRollBarConfigs: [1, 2, 3, 4, 5].map((step) => ({ position1: `P${step}`, kARB: 210_000 + 45_000 * step })),
    }),
  );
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
  const aeroPackageSpecID = element('AERO_PACKAGE', { name: 'Sprint package', aeroElementSpecIDs });
  const kinematics = (type: string, name: string, readings = {}) =>
    ['FRONT', 'REAR'].map((axle) => element(type, { name: `${name} ${axle.toLowerCase()}`, axle, ...readings }));
  const atBothWheels = { readingsRequired: 'LEFT_RIGHT' };
  const readings = { aCamber: atBothWheels, aCaster: atBothWheels, aToe: atBothWheels, hRide: atBothWheels };
  const kinematicsExternalSpecIDs = kinematics('KINEMATICS_EXTERNAL', 'Wishbones', readings);
  const kinematicsInternalSpecIDs = kinematics('KINEMATICS_INTERNAL', 'Pushrod and rocker');
  const differentialSpecID = element('DIFFERENTIAL', {
    name: 'Plate differential',
    powertrainLocation: 'CENTRAL',
    differentialConfigs: [
      { name: '45/60, 8 faces', rampAccel: 45, rampDecel: 60, frictionFaces: '8', decommissioned: false },
      { name: '40/55, 10 faces', rampAccel: 40, rampDecel: 55, frictionFaces: '10', decommissioned: false },
    ],
  });
  const trackingSourceID = add('TrackingSource', {
    name: 'RunDistance',
    description: 'Distance of the runs that a part was on the car for',
    displayUnit: 'KILOMETRES',
    NDecimals: 0,
    isDefault: true,
    sources: [
      { aliasType: 'Manual', aliasString: 'odometer', priority: 1, displayUnit: 'KILOMETRES' },
      { aliasType: 'RunDistance', aliasString: 'mileage', priority: 2, displayUnit: 'KILOMETRES' },
    ],
  });
  const calculationID = add('Calculation', {
    name: 'Front tyre pressure gain',
    type: 'LAP',
    isActive: true,
    parameter: 'pTyreGain',
    displayUnit: 'BAR',
    functionString: 'return $lap.lapKPI.pTyreFLAvg - 155000',
    version: '1',
  });

  const setupCalculationIDs = [
    ['Rake', 'MILLIMETRES', 'return setup.rearLeft.hRide - setup.frontLeft.hRide'],
    ['Front weight', 'PERCENT', 'return setup.massSetup.rWeightF'],
  ].map(([name, displayUnit, functionString]) =>
    add('Calculation', { name, displayUnit, functionString, type: 'CAR_SETUP', isActive: true, version: '1' }),
  );
  // Millimetres, which the table of the off-road car shows as they are.
  const platformCalculationIDs = Object.entries({
    frontLeft: 'FL',
    frontRight: 'FR',
    rearLeft: 'RL',
    rearRight: 'RR',
  }).map(([place, corner]) =>
    add('Calculation', {
      name: `Platform ${corner}`,
      parameter: `hPlatform${corner}`,
      functionString: `return setup.${place}.hRide * 1000`,
      type: 'CAR_SETUP',
      isActive: true,
      version: '1',
    }),
  );

  const chassisMeasurementIDs = measurementPoints.map((point) => add('ChassisMeasurement', point));
  const id = add('AnySpecification', {
    type: 'CHASSIS',
    name,
    reference,
    version: '1',
    decommissioned: false,
    manufacturerID: manufacturers.Halden,
    modelTypes: ['CUSTOM'],
    customSimulationModels: [
      { name: 'Lap time', version: '1', dataMapping: 'Flat', endPoint: 'simulation', serverPort: 8347, data: {} },
    ],
    simulationModels: { canopy: { id: 'baseline-car' } },
    canopyVersion: '1.0',
    setupChangesFilter,
    simulationAvailable: true,
    measurements: {
      angles: 'DEGREES',
      lengths: 'MILLIMETRES',
      masses: 'KILOGRAMS',
      pressures: 'BAR',
      ratios: 'PERCENT',
      springRates: 'NEWTONS_PER_MILLIMETRE',
      temperatures: 'CELSIUS',
      torques: 'NEWTON_METRES',
      toeMeasurementMethod: 'LENGTH',
      xTrackFront: 1.66,
      xTrackRear: 1.65,
      xWheelbase: 2.74,
    },
    mass: { base: { mass: 1285, COGx: 1.42, COGy: 0, COGz: 0.41 }, driver: { mass: 80 } },
    powertrain: {
      layout: 'MR',
      numGears: gears.length,
      differentialSpecIDs: [differentialSpecID],
      gearSpecIDs: gearSpecIDs.flat(),
    },
    regulationSets: [{ name: 'Sprint', massMin: 1300, hRideFrontMin: mm(50), hRideRearMin: mm(50) }],
    trackingSourceIDs: [trackingSourceID],
    calculationIDs: [calculationID, ...setupCalculationIDs, ...platformCalculationIDs],
    springSpecIDs,
    helperSpringSpecIDs,
    torsionBarSpecIDs,
    bumpRubberSpecIDs,
    damperSpecIDs,
    antiRollBarSpecIDs,
    kinematicsExternalSpecIDs,
    kinematicsInternalSpecIDs,
    aeroPackageSpecIDs: [aeroPackageSpecID],
    chassisMeasurementIDs,
  });
  const trackingItemID = add('TrackingItem', {
    name: 'RunDistance',
    description: 'Mileage',
    trackingSourceID,
    displayUnit: 'KILOMETRES',
    NDecimals: 0,
    active: true,
    isDefault: true,
    resettable: true,
    cumulativeCalculation: true,
    operator: 'GREATER_THAN',
    warningCumulativeValue: 2_500_000,
    criticalCumulativeValue: 3_000_000,
  });
  const customSpecIDs = [
    { part: 'Brake disc', readingsRequired: 'CORNERS', adjustable: discThickness },
    { part: 'Upright', readingsRequired: 'CORNERS', adjustable: camberShims },
    { part: 'Gearbox', readingsRequired: 'SINGLE', adjustable: gearboxOil },
  ].map(({ part, readingsRequired, adjustable }) =>
    add('AnySpecification', {
      type: 'CUSTOM',
      name: part,
      chassisSpecID: id,
      readingsRequired,
      adjustableProperties: [adjustable],
      decommissioned: false,
      trackingItemIDs: [trackingItemID],
    }),
  );
  const grouped = groups.map(({ group, kinds, ...record }) => {
    const specificationGroupID = add('SpecificationGroup', { name: group });
    const common = { ...record, type: 'CUSTOM', chassisSpecID: id, specificationGroupID, decommissioned: false };
    return { specificationGroupID, ids: kinds.map((name) => add('AnySpecification', { ...common, name })) };
  });
  update(context, 'AnySpecification', id, {
    customSpecIDs: [...customSpecIDs, ...grouped.flatMap(({ ids }) => ids)],
    specificationGroupIDs: grouped.map(({ specificationGroupID }) => specificationGroupID),
  });
  operations.releaseChassisSpec({ chassisSpecID: id, version: '1' }, context);
  const { nextIterationID } = update(context, 'AnySpecification', id, { releaseDate: released });
  update(context, 'AnySpecification', nextIterationID, { version: '2' });
  return {
    id,
    name,
    springSpecIDs,
    helperSpringSpecIDs,
    usualGears: gears.map(([gear], index) => ({ gearNumber: String(gear), specificationID: gearSpecIDs[index][0] })),
    bumpRubberSpecIDs,
    damperSpecIDs,
    antiRollBarSpecIDs,
    kinematicsExternalSpecIDs,
    setupCalculationIDs,
    aeroPackageSpecID,
    aeroElementSpecIDs,
    differentialSpecID,
    trackingItemID,
    chassisMeasurementIDs,
    customSpecIDs,
    assemblyTemplateID: addAssemblyTemplate(demo, name, master),
  };
}

export type ChassisSpec = ReturnType<typeof addChassisSpec>;
