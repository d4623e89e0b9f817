/*
 * Creates a chassis specification with its history: version 1.0.0, version 1.1.0 and a draft of
 * 1.2.0. `addChassisSpec` first adds what the chassis refers to, then the chassis, then the parts
 * that name the chassis in turn, and only afterwards writes their ids back to it. Releases then
 * run in sequence, since each one yields the id of the version that follows. Between them the
 * second version gets its extra spring, and `nameChassis` ties the elements to a version. Other
 * modules receive the ids of version 1.1.0 and of its parts.
 */
import { elementsOf } from '../operations/specification-versions.ts';
import { operations } from '../operations/specifications.ts';
import { update } from '../write.ts';
import { type Demo, mm, ownPort } from './add.ts';
import { addElements } from './chassis-elements.ts';
import { addInspections } from './inspections.ts';
import type { MasterData } from './master-data.ts';
import { addAssemblyTemplate } from './parts.ts';

/** What can be adjusted on the parts of a car: one number for each place that a part sits in. */
const discThickness = {
  type: 'LENGTH',
  index: 0,
  name: 'Disc thickness',
  adjustableLength: { unit: 'MILLIMETRES', minValue: mm(22), maxValue: mm(32), step: 0.1 },
};
const camberShims = { type: 'NUMBER', index: 0, name: 'Camber shims', adjustableNumber: { minValue: 0, maxValue: 8 } };
const gearboxOil = {
  type: 'STRING',
  index: 0,
  name: 'Oil',
  adjustableString: { valueNames: ['75W-90', '75W-140'] },
};

/**
 * Spread into parts that need a reading at each corner; `single` is for those with one reading for
 * the whole car.
 */
const atCorners = { readingsRequired: 'CORNERS' };
const single = { readingsRequired: 'SINGLE' };

/**
 * Only the maker is absent, because its id is known once the master data exists; `addChassisSpec`
 * adds it.
 */
const brakeDisc = {
  ...atCorners,
  name: 'Brake disc',
  subsystem: 'Brakes',
  drawingNumber: 'HR-2401',
  reference: 'BD-380',
  manufacturerReference: 'CB 380x34',
  description: 'Floating, with 72 vanes',
  adjustableProperties: [discThickness],
  massProperties: { mass: 9.1, COGx: 0, COGy: 0, COGz: 0 },
};

/**
 * Shared by both kinds of camber plate, since `groups` copies the fields of a group onto each of
 * its kinds.
 */
const plateHole = { type: 'NUMBER', index: 0, name: 'Hole', adjustableNumber: { minValue: 1, maxValue: 6 } };

/** Of each group, one is on the car. */
const groups = [
  {
    group: 'Camber plate',
    kinds: ['Standard', 'Long'],
    ...atCorners,
    subsystem: 'Suspension',
    adjustableProperties: [plateHole],
  },
  { group: 'Front brake master cylinder', kinds: ['17.8 mm', '19.1 mm', '20.6 mm'], ...single, subsystem: 'Brakes' },
  { group: 'Rear brake master cylinder', kinds: ['19.1 mm', '20.6 mm', '22.2 mm'], ...single, subsystem: 'Brakes' },
  { group: 'Handbrake cylinder', kinds: ['15.9 mm', '17.8 mm'], ...single, subsystem: 'Brakes' },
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

/** The places on the car where parts are mounted. */
const sockets = [
  ...['Front', 'Rear', 'Front Left', 'Front Right', 'Rear Left', 'Rear Right'],
  ...['Front Aero', 'Rear Aero', 'Powertrain', 'Cockpit'],
].map((name) => ({ name }));

/** Points that are measured on the finished car. */
const measurementPoints = [
  { name: 'splitter', displayName: 'Splitter height', description: 'At its front edge, on the centre line' },
  { name: 'diffuser', displayName: 'Diffuser height', description: 'At its rear edge, on the centre line' },
  { name: 'Wishbones.upper', displayName: 'Upper wishbone', description: 'Front left, at the chassis' },
  { name: 'Wishbones.lower', displayName: 'Lower wishbone', description: 'Front left, at the chassis' },
];

/**
 * Milliseconds in 24 hours, for turning an age in days into a release date.
 */
const DAY = 86_400_000;

/** Elements name the version that they were made for, and those of an aero package that package. */
function nameChassis({ context }: Demo, chassisSpecID: string) {
  // Read once before the loop, so the wing can find its package in the same list, whichever of the
  // two comes first.
  const elements = elementsOf(context.store, chassisSpecID);
  for (const { _id, type, chassisSpecID: known } of elements) {
    // An element keeps the first version it was tied to. Custom parts name theirs from the start,
    // and a later call for a newer version leaves shared elements alone.
    if (known) continue;
    // Only aero elements look for a package. If the type differs or no package lists the element,
    // `holder` is falsy and the chassis itself becomes the parent.
    const holder = type === 'AERO_ELEMENT' && elements.find((one) => one.aeroElementSpecIDs?.includes(_id));
    const allowableParentSpecIDs = [holder ? holder._id : chassisSpecID];
    const record = { chassisSpecID, initialChassisSpecID: chassisSpecID, allowableParentSpecIDs };
    update(context, 'AnySpecification', _id, record);
  }
}

/**
 * A chassis specification with two released versions, the elements that its setups choose from, and the draft of the next
 * version. Answers the newest released one.
 */
export function addChassisSpec(demo: Demo, name: string, reference: string, master: MasterData) {
  const { add, context, now } = demo;
  const { manufacturers } = master;
  // Comes first because the chassis record below stores these ids.
  const elements = addElements(demo, master);
  const { springSpecIDs, damperSpecIDs } = elements;
  // Two names under which distance may arrive, with the manual odometer at priority 1 and the run
  // distance at 2.
  const sourceIDs = [
    { aliasType: 'Manual', aliasString: 'odometer', priority: 1, displayUnit: 'KILOMETRES' },
    { aliasType: 'RunDistance', aliasString: 'mileage', priority: 2, displayUnit: 'KILOMETRES' },
  ].map((alias) => add('TrackingSourceAlias', alias));
  const trackingSourceID = add('TrackingSource', {
    name: 'RunDistance',
    description: 'Distance of the runs that a part was on the car for',
    displayUnit: 'KILOMETRES',
    NDecimals: 0,
    isDefault: true,
    sourceIDs,
  });
  /** All cars calculate alike. */
  const calculate = (calculation: { name: string; [field: string]: unknown }) =>
    context.store.where('Calculation', 'name', calculation.name)[0]?._id ??
    add('Calculation', { type: 'CAR_SETUP', isActive: true, version: '1', ...calculation });
  // `calculate` looks the name up first, so a second chassis gets the id of the existing record
  // and its fields here are ignored. Changing a formula therefore has no effect on a store that
  // already holds that name. `type` overrides the default 'CAR_SETUP', because the fields are
  // spread last.
  const calculationID = calculate({
    name: 'Front tyre pressure gain',
    type: 'LAP',
    parameter: 'pTyreGain',
    displayUnit: 'BAR',
    functionString: 'return $lap.lapKPI.pTyreFLAvg - 155000',
  });

  // Formulas are stored as text that reads a `setup`. Ride heights are in metres: with 62 mm in
  // front and 84 mm at the rear, the rake is 0.022, which is 22 mm in the display unit. These ids
  // are also returned on their own, unlike those of the platform heights.
  const setupCalculationIDs = [
    ['Rake', 'hRake', 'MILLIMETRES', 'return setup.rearLeft.hRide - setup.frontLeft.hRide'],
    ['Front weight', 'rWeightF', 'PERCENT', 'return setup.massSetup.rWeightF'],
  ].map(([name, parameter, displayUnit, functionString]) =>
    calculate({ name, parameter, displayUnit, functionString }),
  );
  // Millimetres, which the table of the off-road car shows as they are.
  const platformCalculationIDs = Object.entries({
    frontLeft: 'FL',
    frontRight: 'FR',
    rearLeft: 'RL',
    rearRight: 'RR',
  }).map(([place, corner]) =>
    calculate({
      name: `Platform ${corner}`,
      parameter: `hPlatform${corner}`,
      functionString: `return setup.${place}.hRide * 1000`,
    }),
  );

  const chassisMeasurementIDs = measurementPoints.map((point) => add('ChassisMeasurement', point));
  // The first version, stored before its custom parts because they need its id. Whatever it lists
  // by id here must already exist; the custom parts and groups are added to it by an update
  // further down.
  const firstID = add('AnySpecification', {
    type: 'CHASSIS',
    name,
    reference,
    version: '1.0.0',
    decommissioned: false,
    manufacturerID: manufacturers.Halden,
    modelTypes: ['CUSTOM'],
    customSimulationModels: [
      { name: 'Lap time', version: '1', dataMapping: 'Flat', endPoint: 'simulation', serverPort: ownPort, data: {} },
    ],
    simulationModels: { canopy: { id: 'baseline-car' }, canopyId: 'baseline-car' },
    canopyVersion: '1.0',
    setupChangesFilter,
    simulationAvailable: true,
    measurements: {
      angles: 'DEGREES',
      forces: 'NEWTONS',
      inertias: 'KILOGRAM_METRES_SQUARED',
      lengths: 'MILLIMETRES',
      masses: 'KILOGRAMS',
      pressures: 'BAR',
      ratios: 'PERCENT',
      springRates: 'NEWTONS_PER_MILLIMETRE',
      temperatures: 'CELSIUS',
      torques: 'NEWTON_METRES',
      torsionRates: 'NEWTON_METRES_PER_DEGREE',
      toeMeasurementMethod: 'LENGTH',
      toeRefFront: 0.46,
      toeRefRear: 0.46,
      xTrackFront: 1.66,
      xTrackRear: 1.65,
      xWheelbase: 2.74,
    },
    mass: { base: { mass: 1285, COGx: 1.42, COGy: 0, COGz: 0.41 }, driver: { mass: 80 } },
    powertrain: elements.powertrain,
    powerUnits: [{ name: 'V8 4.0 sprint' }, { name: 'V8 4.0 endurance' }],
    rBrakeBias: { minValue: 45, maxValue: 65, step: 0.1, unit: 'PERCENT', sign: false },
    sockets,
    regulationSets: [{ name: 'Sprint', massMin: 1300, hRideFrontMin: mm(50), hRideRearMin: mm(50) }],
    trackingSourceIDs: [trackingSourceID],
    calculationIDs: [calculationID, ...setupCalculationIDs, ...platformCalculationIDs],
    // The stiffest spring came with the second version.
    springSpecIDs: springSpecIDs.filter((_, place) => place !== 4),
    helperSpringSpecIDs: elements.helperSpringSpecIDs,
    torsionBarSpecIDs: elements.torsionBarSpecIDs,
    bumpRubberSpecIDs: elements.bumpRubberSpecIDs,
    damperSpecIDs,
    antiRollBarSpecIDs: elements.antiRollBarSpecIDs,
    kinematicsExternalSpecIDs: elements.kinematicsExternalSpecIDs,
    kinematicsInternalSpecIDs: elements.kinematicsInternalSpecIDs,
    aeroPackageSpecIDs: [elements.aeroPackageSpecID],
    chassisMeasurementIDs,
    buildSheetStyleIDs: [add('BuildSheetStyle', { name: `${name} build` })],
  });
  // The warning value lies below the critical one, so with `GREATER_THAN` the warning comes first
  // as the distance grows.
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
  // The defaults come before `...spec`, so a part's own adjustable properties replace the empty
  // list. The wishbone and the driveshaft have none and keep it. All of them name the first
  // version and share one mileage limit.
  const customSpecIDs = [
    { ...brakeDisc, manufacturerID: manufacturers['Corvane Brakes'] },
    {
      name: 'Upright',
      ...atCorners,
      subsystem: 'Suspension',
      drawingNumber: 'HR-3110',
      adjustableProperties: [camberShims],
    },
    {
      name: 'Gearbox',
      ...single,
      subsystem: 'Powertrain',
      drawingNumber: 'HR-5000',
      adjustableProperties: [gearboxOil],
    },
    { name: 'Wishbone', readingsRequired: 'CORNER_LOWER_UPPER', subsystem: 'Suspension', drawingNumber: 'HR-3120' },
    { name: 'Driveshaft', readingsRequired: 'LEFT_RIGHT', subsystem: 'Powertrain', drawingNumber: 'HR-5210' },
  ].map((spec) =>
    add('AnySpecification', {
      type: 'CUSTOM',
      chassisSpecID: firstID,
      decommissioned: false,
      trackingItemIDs: [trackingItemID],
      adjustableProperties: [],
      ...spec,
    }),
  );
  // The damper was added before the tracking item existed, so it gets the link afterwards. Place 0
  // is 'Norvik N4'; the other dampers stay without a limit.
  update(context, 'AnySpecification', damperSpecIDs[0], { trackingItemIDs: [trackingItemID] });
  addInspections(demo, customSpecIDs);
  // `group` and `kinds` are taken out so that they don't end up on the parts. Each kind becomes a
  // specification of its own with the shared fields and the id of its group, ten in all.
  const grouped = groups.map(({ group, kinds, ...record }) => {
    const specificationGroupID = add('SpecificationGroup', { name: group });
    const common = { ...record, type: 'CUSTOM', chassisSpecID: firstID, specificationGroupID, decommissioned: false };
    return { specificationGroupID, ids: kinds.map((name) => add('AnySpecification', { ...common, name })) };
  });
  // Closes the circle between chassis and parts: five custom parts plus ten from the groups. It
  // happens before the first release, while this is still the only version.
  update(context, 'AnySpecification', firstID, {
    customSpecIDs: [...customSpecIDs, ...grouped.flatMap(({ ids }) => ids)],
    specificationGroupIDs: grouped.map(({ specificationGroupID }) => specificationGroupID),
  });
  // Releases a version, then sets its release date back by the given number of days. The answer is
  // `nextIterationID` from the updated record: the version that follows, not the one released.
  // Each call therefore supplies the id that the next one works on.
  const release = (chassisSpecID: string, version: string, daysAgo: number): string => {
    operations.releaseChassisSpec({ chassisSpecID, version }, context);
    const releaseDate = new Date(now.getTime() - daysAgo * DAY).toISOString();
    return update(context, 'AnySpecification', chassisSpecID, { releaseDate }).nextIterationID;
  };
  // `id` is the second version from here on, still unreleased; the first counts as released 210
  // days ago.
  const id = release(firstID, '1.0.0', 210);
  // The full list brings in the 240 N/mm spring, so this version offers six springs and the first
  // one keeps five.
  update(context, 'AnySpecification', id, { springSpecIDs });
  // The older version goes first, so elements found in both are tied to it. In the other order
  // they would belong to the second version.
  for (const chassisSpecID of [firstID, id]) nameChassis(demo, chassisSpecID);
  // Place 2 is 'Norvik N3'. It goes out of use through the operation, which is told the current
  // version, and this happens before that version is released.
  const lastOfThem = { _id: damperSpecIDs[2], currentChassisSpecID: id, record: { decommissioned: true } };
  operations.updateSpecification(lastOfThem, context);
  // Releases the second version, dated 60 days ago. What comes back is the draft that follows it.
  const draftID = release(id, '1.1.0', 60);
  // The draft gets its number here and is not released, so 1.1.0 remains the newest released
  // version.
  update(context, 'AnySpecification', draftID, { version: '1.2.0' });
  // `elements` is spread first, so the fields after it would win over any of the same name.
  // `springSpecIDs` therefore holds all six springs, and `customSpecIDs` only the five parts
  // outside the groups.
  return {
    ...elements,
    id,
    name,
    setupCalculationIDs,
    trackingItemID,
    chassisMeasurementIDs,
    customSpecIDs,
    assemblyTemplateID: addAssemblyTemplate(demo, name, master),
  };
}

/**
 * Follows the return value, which includes everything that `addElements` answers, so a new list of
 * elements there shows up here too.
 */
export type ChassisSpec = ReturnType<typeof addChassisSpec>;
