/*
 * Builds car setups for successive runs, together with the sheets, change packages and overview
 * through which they are displayed and edited. A setup starts from shared baseline values, takes
 * on the changes up to its run, and is then linked to its own copy of the chassis assembly. The
 * sheet styles, packages and overview hold no setup values of their own for a car; they address
 * fields of a setup by path, such as frontLeft.hRide. Those paths must therefore stay in step with
 * the shape of the record that addSetup writes.
 */
import { copyAssembly } from '../operations/assemblies.ts';
import { update } from '../write.ts';
import { bar, type Demo, degrees, mm, round } from './add.ts';
import type { Car } from './championship.ts';
import type { ChassisSpec } from './chassis.ts';

/**
 * The values that may differ between runs. Ride heights are plain millimetre numbers until corner
 * passes them through mm(). springF is an index into the spring specifications of the chassis,
 * while the bars and the wing are position numbers that become names such as P3. rBrakeF is a
 * fraction.
 */
interface Values {
  hRideF: number;
  hRideR: number;
  barF: number;
  barR: number;
  wing: number;
  springF: number;
  rBrakeF: number;
}

/**
 * Every key needs a value here, because the entries in the list of changes name only what differs
 * and the merge has nothing else to fall back on.
 */
const baseline: Values = { hRideF: 56, hRideR: 64, barF: 3, barR: 2, wing: 5, springF: 3, rBrakeF: 0.555 };

/** What the mechanics changed before each run. */
const changes: (Partial<Values> & { title: string })[] = [
  { title: 'Race baseline' },
  { title: 'Race baseline' },
  { title: 'Race, more wing', wing: 6 },
  { title: 'Baseline', wing: 5 },
  { title: 'Front bar softer', barF: 2 },
  { title: 'Front ride height 54 mm', hRideF: 54 },
  { title: 'Wing +1', wing: 6 },
  { title: 'Race fuel', hRideR: 65 },
  { title: 'Brake balance', rBrakeF: 0.55 },
  { title: 'Quali', springF: 4, wing: 5 },
];

/**
 * Builds one wheel corner from the axle it belongs to. Only the front spring follows the run:
 * springF 3 picks the fourth specification, and the rear stays at index 2. Left and right corners
 * come from separate calls with the same arguments, so they are equal but do not share an object.
 */
const corner = (spec: ChassisSpec, isFront: boolean, { springF, hRideF, hRideR }: Values) => ({
  aCamber: degrees(isFront ? -3.6 : -2.4),
  xToe: mm(isFront ? -1.2 : 1.8),
  hRide: mm(isFront ? hRideF : hRideR),
  pTyreTarget: bar(1.9),
  spring: { specificationID: spec.springSpecIDs[isFront ? springF : 2], xSpringPreload: mm(2) },
  helperSpring: { specificationID: spec.helperSpringSpecIDs[0] },
  bumpStop: { specificationID: spec.bumpRubberSpecIDs[1], xBumpStopGap: mm(isFront ? 12 : 18) },
  damper: {
    specificationID: spec.damperSpecIDs[0],
    adjusters: [8, 12, 10, 6].map((value) => ({ value })),
  },
});

interface Setup {
  car: Car;
  chassis: ChassisSpec;
  /**
   * The assembly to copy from. The finished setup points to the copy, not to this one.
   */
  chassisAssemblyID: string;
  /** Number of the car's run, from 0. */
  run: number;
}

/** Each setup has the car as it was built for its run, so that a part which is changed later stays in the old ones. */
export function addSetup({ add, context }: Demo, { car, chassis: spec, chassisAssemblyID, run }: Setup): string {
  // Changes add up, with later ones winning. Run 5 merges the first six entries: the wing goes to
  // 6 and back to 5, the front bar to 2 and the front ride height to 54, under the title of the
  // sixth entry. A run beyond the end of the list gets all changes and keeps the last title. The
  // empty object as target keeps the shared baseline from being modified.
  const values = Object.assign({}, baseline, ...changes.slice(0, run + 1)) as Values & { title: string };
  const { title, barF, barR, wing, rBrakeF } = values;
  // The place of the car moves mass from the rear wheels to the front ones without changing the
  // total: 322 + 338 is 660 per side, so the car has 1320 at any place. For place 0 the front
  // share is 644 / 1320, or 0.4879.
  const [mFront, mRear] = [322 + car.place, 338 - car.place];
  const mCarTotal = 2 * (mFront + mRear);
  // Drivers take turns by run: with two of them, run 3 gets the one at index 1. If the contestant
  // isn't in the store, chassisID stays undefined. The corner masses are the same left and right,
  // which is why the cross weight is exactly 0.5.
  const id = add('CarSetup', {
    title,
    setupInfo: title,
    setupSheetStyle: 'FLEX',
    chassisSpecID: spec.id,
    contestantID: car.contestantID,
    chassisID: context.store.get('Contestant', car.contestantID)?.chassisIDs[0],
    driverID: car.driverIDs[run % car.driverIDs.length],
    engineerID: car.engineerID,
    frontLeft: corner(spec, true, values),
    frontRight: corner(spec, true, values),
    rearLeft: corner(spec, false, values),
    rearRight: corner(spec, false, values),
    front: { antiRollBar: { specificationID: spec.antiRollBarSpecIDs[0], position1: `P${barF}` } },
    rear: { antiRollBar: { specificationID: spec.antiRollBarSpecIDs[1], position1: `P${barR}` } },
    aeroPackage: {
      specificationID: spec.aeroPackageSpecID,
      aeroElements: [{ specificationID: spec.aeroElementSpecIDs[0], position: wing, positionName: `P${wing}` }],
    },
    brakeSystem: { rBrakeF, brakePadFSpec: 'CB-22', brakePadRSpec: 'CB-19' },
    powertrainCentral: {
      differentialSpecID: spec.differentialSpecID,
      differentialConfigName: '45/60, 8 faces',
      gears: spec.usualGears,
    },
    powertrain: { hEngineBlanking: { L: 0.04, R: 0 }, engineBlankingDetails: { louvresLeft: '2', louvresRight: '0' } },
    massSetup: {
      mCarFL: mFront,
      mCarFR: mFront,
      mCarRL: mRear,
      mCarRR: mRear,
      mCarTotal,
      rWeightF: round((2 * mFront) / mCarTotal, 4),
      rCarCross: 0.5,
    },
    mBallasts: { floor: 12 + car.place },
    info: { tyreCompound: 'Medium', setupComments: title },
  });
  // The setup has to exist first, since the copy is given its ID. The ID of the copy is known only
  // afterwards, so the link back takes a second write.
  const assembly = copyAssembly(context, chassisAssemblyID, { carSetupID: id });
  update(context, 'CarSetup', id, { chassisAssemblyID: assembly._id });
  return id;
}

const input = (label: string, fieldKey: string, decimals = 1) => ({
  items: [
    { type: 'LABEL', label, colSpan: 1 },
    { type: 'INPUT', fieldKey, decimals, colSpan: 1 },
  ],
});

/** One row for both sides of the car: left value, label, right value. */
const pair = (label: string, axle: string, field: string, decimals = 1) => ({
  items: [
    { type: 'INPUT', fieldKey: `${axle}Left.${field}`, decimals, colSpan: 1 },
    { type: 'LABEL', label, alignment: 'center', colSpan: 1 },
    { type: 'INPUT', fieldKey: `${axle}Right.${field}`, decimals, colSpan: 1 },
  ],
});

/** The same with more room for the values, in a narrow column. */
const narrowPair = (label: string, axle: string, field: string) => {
  // Relies on pair returning its items in the order left, label, right. The row then spans 2 + 1 +
  // 2 columns instead of three.
  const [left, name, right] = pair(label, axle, field).items;
  return { items: [{ ...left, colSpan: 2 }, name, { ...right, colSpan: 2 }] };
};

/**
 * The axle, front or rear, is used in two ways: pair adds Left or Right to it for the corner
 * fields, while the anti-roll bar sits on the axle itself, as in front.antiRollBar.
 */
const axleTab = (title: string, axle: string) => ({
  title,
  type: 'CUSTOM',
  groups: [
    {
      header: 'Geometry',
      rows: [pair('Camber', axle, 'aCamber'), pair('Toe', axle, 'xToe'), pair('Ride height', axle, 'hRide')],
    },
    {
      header: 'Springs and dampers',
      rows: [
        pair('Spring', axle, 'spring.specification'),
        pair('Helper spring', axle, 'helperSpring.specification'),
        pair('Bump stop', axle, 'bumpStop.specification'),
        pair('Damper', axle, 'damper.specification'),
        input('Anti-roll bar', `${axle}.antiRollBar.specification`),
      ],
    },
  ],
});

/**
 * Puts the tabs together once and stores them as several styles for the same chassis. The full
 * style shows all blocks, the workshop style reuses the first two, and the two small styles have a
 * single block with rows of their own.
 */
export function addSetupSheetStyle({ add }: Demo, spec: ChassisSpec, authorID: string) {
  const general = {
    title: 'Car',
    type: 'CUSTOM',
    groups: [
      {
        header: 'Aerodynamics',
        rows: [
          input('Aero package', 'aeroPackage.specification'),
          input('Rear wing', 'aero.Rear wing.positionNames'),
          input('Comments', 'info.setupComments'),
        ],
      },
    ],
  };
  // The IDs are taken by position, so the chassis must list disc, upright and gearbox in this
  // order. Another order would put the fields under the wrong labels.
  const [discID, uprightID, gearboxID] = spec.customSpecIDs;
  // One label followed by an input for each place. The 0 in the key addresses the first adjustable
  // of the part, so further adjustables of the same part don't appear.
  const adjustable = (label: string, id: string, places: string[], decimals = 0) => ({
    items: [
      { type: 'LABEL', label, colSpan: 1 },
      ...places.map((place) => ({
        type: 'INPUT',
        fieldKey: `spec.${id}.adjustables.0.${place}`,
        decimals,
        colSpan: 1,
      })),
    ],
  });
  // These inputs choose which damper is fitted at a place, whereas the adjustable rows edit a
  // value of the part.
  const fitted = (label: string, places: string[]) => ({
    items: [
      { type: 'LABEL', label, colSpan: 1 },
      ...places.map((place) => ({ type: 'INPUT', fieldKey: `part.damperSpecs.${place}.select`, colSpan: 1 })),
    ],
  });
  const parts = {
    title: 'Parts',
    type: 'CUSTOM',
    groups: [
      {
        header: 'Adjusted on the parts',
        rows: [
          adjustable('Brake discs front', discID, ['FRONT_LEFT', 'FRONT_RIGHT'], 1),
          adjustable('Brake discs rear', discID, ['REAR_LEFT', 'REAR_RIGHT'], 1),
          adjustable('Camber shims front', uprightID, ['FRONT_LEFT', 'FRONT_RIGHT']),
          fitted('Dampers front', ['FRONT_LEFT', 'FRONT_RIGHT']),
          fitted('Dampers rear', ['REAR_LEFT', 'REAR_RIGHT']),
          input('Gearbox', `part.custom.${gearboxID}.SINGLE.select`),
          adjustable('Gearbox oil', gearboxID, ['SINGLE']),
        ],
      },
      {
        header: 'Gears',
        rows: spec.usualGears.map(({ gearNumber }) =>
          input(`Gear ${gearNumber}`, `powertrainCentral.gears.${gearNumber}`),
        ),
      },
    ],
  };
  const measured = [
    { title: 'Masses', type: 'MASS', massConfig: { massOption: 'massSetup' } },
    { title: 'Mileage', type: 'MILEAGE', mileageConfig: { showManualInput: true } },
    { title: 'Chassis', type: 'CHASSIS_MEASUREMENT' },
  ];
  const tabs = [[general, parts], measured];
  // Lays the four blocks out in two columns of width 3: indexes 0 and 1 land at x 0 and 3 in the
  // first line, 2 and 3 below them at y 1. The order of the array thus decides the position, and
  // the workshop style depends on the axles coming first.
  const blocks = [[axleTab('Front', 'front')], [axleTab('Rear', 'rear')], ...tabs].map((tabs, index) => ({
    tabs,
    x: 3 * (index % 2),
    y: Math.floor(index / 2),
    width: 3,
    height: 1,
  }));
  // Without target roles the list is empty. The name of the chassis is put in front of the style
  // name.
  const style = (name: string, type: string, blocks: object[], targetRoles: string[] = []) =>
    add('SetupSheetStyle', {
      name: `${spec.name} ${name}`,
      type,
      blocks,
      targetRoles,
      targetUserIDs: [],
      chassisSpecID: spec.id,
      authorID,
      isPublic: true,
      targetEventType: 'ANY',
    });
  const small = (title: string, rows: object[]) => [
    { tabs: [{ title, type: 'CUSTOM', groups: [{ rows }] }], x: 0, y: 0, width: 3, height: 1 },
  ];
  style('standard', 'FULL', blocks);
  style('workshop', 'FULL', blocks.slice(0, 2), ['MECHANIC', 'WORKSHOP_MANAGEMENT']);
  style(
    'at a glance',
    'MINI',
    small('Car', [pair('Ride height', 'front', 'hRide'), pair('Camber', 'front', 'aCamber')]),
  );
  // Labels are matched to the calculations by index, so the chassis has to list the rake before
  // the front weight.
  const calculated = spec.setupCalculationIDs.map((id, index) =>
    input(['Rake', 'Front weight'][index], `calculations.${id}`),
  );
  style(
    'simulation',
    'SIMULATION',
    small('Simulated car', [
      narrowPair('Height F', 'front', 'hRide'),
      narrowPair('Height R', 'rear', 'hRide'),
      narrowPair('Spring F', 'front', 'spring.specification'),
      narrowPair('Spring R', 'rear', 'spring.specification'),
      input('Rear wing', 'aero.Rear wing.positionNames'),
      ...calculated,
    ]),
  );
}

/**
 * Gives both sides of an axle the same value: front and hRide become the paths frontLeft.hRide and
 * frontRight.hRide.
 */
const corners = (axle: string, field: string, value: number) =>
  ['Left', 'Right'].map((side) => ({ path: `${axle}${side}.${field}`, value }));

/**
 * Each item names a path in the setup and the value to put there. What isn't listed has no entry,
 * so the wet package says nothing about springs or wing.
 */
const packages = [
  {
    name: 'Wet',
    isPublic: true,
    items: [
      ...corners('front', 'hRide', mm(60)),
      ...corners('rear', 'hRide', mm(69)),
      { path: 'front.antiRollBar.position1', value: 'P1' },
      { path: 'rear.antiRollBar.position1', value: 'P1' },
      { path: 'brakeSystem.rBrakeF', value: 0.53 },
      { path: 'info.tyreCompound', value: 'Wet' },
    ],
  },
  {
    name: 'Tyre saver',
    isPublic: false,
    useAsCopyReference: true,
    items: [...corners('front', 'aCamber', degrees(-3.2)), ...corners('rear', 'aCamber', degrees(-2))],
  },
];

/** Changes that are made to a setup in one go. */
export function addPackages({ add }: Demo, { id: chassisSpecID }: ChassisSpec, teamID: string) {
  // The spread makes a new record for each call, so the shared list stays free of chassis and team
  // IDs.
  for (const one of packages) add('Package', { ...one, chassisSpecID, teamIDs: [teamID], isActive: true });
}

const element = (field: string, type: string, unit: string, decimals: number) => ({
  field: `setup.${field}`,
  unitType: { type, unit },
  gain: 1,
  decimals,
});

/** Which values stand side by side when setups are looked over. */
export function addSetupOverview({ add }: Demo) {
  // Makes one row with four elements, always in the order front left, front right, rear left, rear
  // right, so that the columns line up between rows. For hRide the first field is
  // setup.frontLeft.hRide.
  const row = (title: string, field: string, type: string, unit: string, decimals: number) => ({
    title,
    elements: ['frontLeft', 'frontRight', 'rearLeft', 'rearRight'].map((corner) =>
      element(`${corner}.${field}`, type, unit, decimals),
    ),
  });
  add('SetupOverviewConfig', {
    title: 'Corners',
    isPublic: true,
    fields: [],
    rows: [
      row('Ride height', 'hRide', 'LENGTH', 'MILLIMETRES', 1),
      row('Camber', 'aCamber', 'ANGLE', 'DEGREES', 1),
      row('Target pressure', 'pTyreTarget', 'PRESSURE', 'BAR', 2),
    ],
  });
}
