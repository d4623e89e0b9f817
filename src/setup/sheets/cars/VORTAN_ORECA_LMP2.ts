/*
 * Builds the sheet, values, table and dampers of one car, mostly from helpers of its own. Small
 * functions make the names of bump stops, the corner blocks, and the rows that front and rear or
 * several gears share. The sheet places these blocks, and `values` gives the choices for the paths
 * in them. Left corners also say which values go to the right side. Since everything is joined by
 * path strings, the paths made by the helpers must match the keys in `values`.
 */
import type { CarSetup } from '../../runtime/SetupContextProvider.tsx';
import type { Block, Car, Cell, Row } from '../car.ts';
import { dampers, fourWay } from '../options/dampers.ts';
import { options, ratios } from '../options/options.ts';
import { block } from '../parts/block.ts';
import { copiedValues } from '../parts/copiedValues.ts';
import { DamperGroup } from '../parts/DamperGroup.tsx';
import { ballasts } from '../parts/named-blocks.tsx';
import { ofAxles, ofCorners, ofLeftCorners } from '../parts/table-entries.ts';
import { weighings } from '../parts/weighings.ts';

/** Each number of bump stops, with the plates around them. */
const stacks = (count: number, ...plates: readonly string[]) =>
  [60, 70, 80, 90].flatMap((hardness) => plates.map((plate) => `${count}x${hardness} ${plate}`));
/**
 * One stop sits between two plates and two stops between three, so each pattern needs one letter
 * more than the count. The four hardnesses give 8 names for one stop and 16 for two, 24 in all,
 * starting with `1x60 C-C`, `1x60 F-F`, `1x70 C-C`.
 */
const centralBumpStops = [...stacks(1, 'C-C', 'F-F'), ...stacks(2, 'C-C-C', 'F-F-F', 'F-C-F', 'C-F-C')];
/**
 * The corners take all 24 central stacks and 16 more with three or four stops, 40 in all. A stack
 * added for the centre therefore appears at the corners as well.
 */
const bumpStops = [...centralBumpStops, ...stacks(3, 'C-C-C-C', 'F-F-F-F'), ...stacks(4, 'C-C-C-C-C', 'F-F-F-F-F')];

/**
 * Front and rear choose from this one list.
 */
const masterCylinders = options('19.05', '20.6', '22.2');
/**
 * Takes one name or several, so a gear with a single ratio still gets a list, with one choice. `as
 * const` keeps the unit as the literal `number` instead of widening it to any string.
 */
const gear = (...names: readonly string[]) => ({ unit: 'number', options: ratios(names) }) as const;

/**
 * These names are also keys of the setup, which lets `toeDirection` look up `setup[at]` with its
 * type checked.
 */
type Corner = 'frontLeft' | 'frontRight' | 'rearLeft' | 'rearRight';

/** Wheels point outwards with a positive toe. */
const toeDirection = (at: Corner) => (setup: CarSetup | null | undefined) =>
  (setup?.[at]?.suspension?.aToe ?? 0) > 0 ? ' ´ out' : ' ´ in';

/** The target camber follows from the block. */
const copied = ['suspension.aCamberShim', ...copiedValues];

/**
 * Makes the block of one corner, with paths that are relative to `at`. The suffix of the toe is a
 * function of the whole setup, because its direction depends on the sign of the stored value: 5
 * reads as out and -5 as in.
 */
function corner(at: Corner, title: string, to?: Corner): Block {
  // In front the camber block is chosen and the target is just read, since it follows from the
  // block. At the rear there is no block to choose, so the target itself can be entered. Both
  // cases must give exactly two cells, or the measured camber would leave its place under `real`.
  const camber: readonly Cell[] = at.startsWith('front')
    ? [
        { value: 'suspension.aCamberShim', suffix: '' },
        { value: 'suspension.aCamber', isRead: true, decimals: 1 },
      ]
    : [{ text: () => '' }, 'suspension.aCamber'];
  // Without `to`, `copies` is undefined and the corner offers no link. With it, `frontLeft` gives
  // its `suspension.aCamberShim` and the other copied values to the same paths below `frontRight`.
  return {
    at,
    title,
    copies: to && { to, values: copied },
    groups: [
      {
        rows: [
          ['Camber / target / real', ...camber, 'suspension.aCamberMeasurement'],
          [
            'aToe',
            { value: 'suspension.aToe', suffix: toeDirection(at) },
            { value: 'suspension.xToeMeasurement', isRead: true },
            'suspension.hToeShim',
          ],
          ['RH / -drop / Pushrod', 'hRide', { value: 'hRideMeasurement', isRead: true }, 'suspension.hPushRodShim'],
        ],
      },
      { View: DamperGroup },
      { label: 'BS', rows: [['Spec / Gap', 'bumpStop.name', 'suspension.xBumpStopGap']] },
      { label: 'Tyres', rows: [['Reference Pressure', 'pTyreTarget']] },
      { label: 'Brakes', rows: [['Brake Blanking', 'brake.hBrakeDiscBlanking']] },
    ],
  };
}

/**
 * These rows are spread into the front and rear blocks, which have no `at`, so each path starts
 * with the axle: `central('rear')` reads `rear.thirdElement.kSpring`. The first row has no title
 * and serves as a heading. The kinematics come last and belong to the axle, not to the third
 * element.
 */
const central = (axle: string): readonly Row[] => [
  ['', { text: 'Central' }],
  ['Spring', `${axle}.thirdElement.kSpring`],
  ['BumpStop', `${axle}.thirdElement.bumpStop.name`],
  ['Transition / Gap', `${axle}.thirdElement.hBumpStopPacker`, `${axle}.thirdElement.xBumpStopGap`],
  ['Kinematics', `${axle}.kinematics.name`],
];

/**
 * Two gears share a row, both to be read and not entered here, with a dash for an unknown ratio.
 * The left label is the title of the row, so it can be a plain string, but the right one stands
 * among the cells and needs `text`.
 */
const gears = (left: number, right: number): Row => [
  `Gear ${left}`,
  { value: `powertrain.rGearRatios.gear${left}`, isRead: true, unknown: '-' },
  { text: `Gear ${right}` },
  { value: `powertrain.rGearRatios.gear${right}`, isRead: true, unknown: '-' },
];

/**
 * The rows are split into four groups within one wide block, which fills a part of the sheet by
 * itself.
 */
const aero: Block = {
  title: 'Aero',
  isWide: true,
  groups: [
    {
      rows: [
        ['Splitter', 'aero.splitterID'],
        ['Nose / Tail', 'aero.noseID', 'aero.tailID'],
        ['Dive Plane F/R', 'aero.lowerDrivePlane', 'aero.upperDrivePlane'],
      ],
    },
    {
      rows: [
        ['Floor leading edge', 'aero.floorLeadingEdgeID'],
        ['Floor BB', 'aero.floorBB'],
        ['Floor Gurney', 'aero.floorGurney'],
      ],
    },
    {
      rows: [
        ['Front Wheel Arch', 'aero.frontWheelArch'],
        ['Z400', 'aero.Z400'],
      ],
    },
    {
      rows: [
        ['aFlapR', 'aero.NFlapR'],
        ['Gurney Flap/Tail', 'aero.rearWingGurney', 'aero.tailGurney'],
      ],
    },
  ],
};

/**
 * The last part of the path is a key of its own, which may be a digit: `blanking('1')` gives
 * `powertrain.hEngineBlanking.1`.
 */
const blanking = (place: string) => `powertrain.hEngineBlanking.${place}`;
/**
 * Rows with an empty title and one text are headings for Diff, Gears and Clutch, so their order
 * matters: a row belongs to the heading above it. Pairing 1 with 4, 2 with 5 and 3 with 6 lets the
 * gears read downwards, first on the left and then on the right.
 */
const powertrain = block(
  'Powertrain',
  ['Engine', 'info.engineID'],
  ['Gearbox', 'info.gearboxID'],
  // It has no place of its own.
  ['ECU', 'info.inverterID'],
  ['Blanking Water', blanking('1'), blanking('2')],
  ['Gearbox / Oil', blanking('Gearbox'), blanking('GearboxOil')],
  ['', { text: 'Diff' }],
  ['RampDrive', 'powertrain.aDiffRampDrive', { text: 'RampCoast' }, 'powertrain.aDiffRampCoast'],
  ['Friction Faces', 'powertrain.NFrictionFaces', { text: 'Diff Preload Cold' }, 'powertrain.MDiffPreloadCold'],
  ['', { text: 'Gears' }],
  gears(1, 4),
  gears(2, 5),
  gears(3, 6),
  ['Drop Gear', 'powertrain.rDropGear', { text: 'Bevel Set' }, 'powertrain.rBevelSet'],
  ['Grid Type', 'powertrain.gearboxGridType'],
  ['', { text: 'Clutch' }],
  ['Clutch Type', 'powertrain.clutch', { text: 'Clutch Cylinder' }, 'powertrain.clutchCylinder'],
);

/**
 * Three parts stand below each other: the corners around the axle blocks, the wide aero block, and
 * the powertrain beside the weighings. The ride heights of the axles are marked as read here,
 * while those of the corners can be entered.
 */
const sheet: Car['sheet'] = [
  [
    [corner('frontLeft', 'Front Left', 'frontRight'), corner('rearLeft', 'Rear Left', 'rearRight')],
    [
      block(
        'Front',
        ['Ride Height', { value: 'front.hRide', isRead: true }],
        ['Torsion Bar', 'front.spring.dSpring'],
        ['FARB', 'front.antiRollBar.name', 'front.antiRollBar.position'],
        ...central('front'),
      ),
      block(
        'Brake System',
        ['', { text: 'Front' }, { text: 'Rear' }],
        ['Master Cylinder', 'brakeSystem.masterCylinderFSpec', 'brakeSystem.masterCylinderRSpec'],
        ['Pad Spec', 'brakeSystem.brakePadFSpec', 'brakeSystem.brakePadRSpec'],
        ['Disc Spec', 'brakeSystem.brakePadFManufacturer', 'brakeSystem.brakePadRManufacturer'],
        ['Brake Balance', 'brakeSystem.rBrakeF'],
      ),
      block(
        'Rear',
        ['Ride height', { value: 'rear.hRide', isRead: true }],
        ['Spring / Preload', 'rear.spring.kSpring', 'rear.spring.xSpringPreload'],
        ['RARB', 'rear.antiRollBar.name', 'rear.antiRollBar.position'],
        ...central('rear'),
      ),
      ballasts(['Keel', 'Passenger', 'Engine #1', 'Engine #2', 'Gearbox #1', 'Gearbox #2']),
    ],
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  [[aero]],
  [[powertrain], ...weighings('FIA Mass', 'Back To Garage Mass')],
];

/**
 * Keys may cover several places: `corner` stands for all four corners, `frontCorner` for the front
 * two and `axle` for both axles. Pairs hold the label and then the stored value, so a camber block
 * of 1.4 is shown as `1.40°` and stored as 1.4. The wing stores its place in the list of colours,
 * from `P1 - Green` as 1 to `P9 - Black` as 9, so reordering the colours would change what stored
 * setups mean. In the table, the wing column keeps an empty front because the value exists for the
 * rear alone.
 */
export const VORTAN_ORECA_LMP2: Car = {
  values: {
    'corner.hRide': { decimals: 1 },
    'corner.hRideMeasurement': { decimals: 1 },
    'axle.hRide': { decimals: 1 },
    'corner.suspension.xToeMeasurement': { decimals: 1 },
    'corner.suspension.hToeShim': { decimals: 1 },
    'corner.suspension.hPushRodShim': { decimals: 1 },
    'corner.suspension.xBumpStopGap': { decimals: 1 },
    'front.spring.dSpring': { options: options(150, 220, 280, 333) },
    'rear.spring.kSpring': { unit: 'lb/in', options: options(650, 700, 750, 800, 900, 950, 1000, 1100, 1200, 1300) },
    'front.thirdElement.kSpring': {
      unit: 'lb/in',
      options: options(['500-1000', 500], ['600-1200', 600], 1000, 1400, 1600, 2000, ['NONE', 0]),
    },
    'rear.thirdElement.kSpring': { unit: 'lb/in', options: options(1000, 1400, 1600, 2000, ['NONE', 0]) },
    'front.antiRollBar.name': { options: options('D36', 'D32', 'D25', 'D22', 'D18', 'Off') },
    'rear.antiRollBar.name': { options: options('D13.7', 'D11.8', 'D10.1', 'D8.6', 'D7.5', 'Off') },
    'axle.antiRollBar.position': { options: options('H-H', 'S-H', 'S-S') },
    'front.kinematics.name': { options: options('STD', 'B', 'D', 'G') },
    'rear.kinematics.name': { options: options('STD', 'B', 'C', 'I', 'L') },
    'axle.thirdElement.bumpStop.name': { options: options(...centralBumpStops) },
    'corner.bumpStop.name': { options: options(...bumpStops) },
    'frontCorner.suspension.aCamberShim': {
      options: options(
        ...[1.4, 1.75, 2, 2.25, 2.5, 2.75, 3, 3.25, 3.5].map((angle) => [`${angle.toFixed(2)}°`, angle] as const),
      ),
    },
    'corner.suspension.aToe': { unit: "'", decimals: 1 },
    'brakeSystem.masterCylinderFSpec': { options: masterCylinders },
    'brakeSystem.masterCylinderRSpec': { options: masterCylinders },
    'brakeSystem.brakePadFSpec': { options: options('Hitco H17/18') },
    'brakeSystem.brakePadRSpec': { options: options('Hitco H17/18') },
    // The discs stand where the maker of the pads has its place.
    'brakeSystem.brakePadFManufacturer': { options: options('AP') },
    'brakeSystem.brakePadRManufacturer': { options: options('AP') },
    'brakeSystem.rBrakeF': { decimals: 1 },
    'aero.NFlapR': {
      options: options(
        ...['Green', 'Blue', 'Pink', 'Purple', 'Yellow', 'White', 'Brown', 'Red', 'Black'].map(
          (colour, index) => [`P${index + 1} - ${colour}`, index + 1] as const,
        ),
      ),
    },
    'aero.rearWingGurney': { options: options('On', 'Off') },
    'aero.tailGurney': { options: options('On', 'Off', 'LM') },
    'powertrain.gearboxGridType': { options: options('LS', 'HS', 'LM', 'HS2') },
    'powertrain.rDropGear': gear('16/42'),
    'powertrain.rBevelSet': gear('21/23'),
    'powertrain.rGearRatios.gear1': gear('13/37'),
    'powertrain.rGearRatios.gear2': gear('15/33'),
    'powertrain.rGearRatios.gear3': gear('16/31', '16/30'),
    'powertrain.rGearRatios.gear4': gear('18/31', '16/26', '19/30'),
    'powertrain.rGearRatios.gear5': gear('17/26', '19/27', '20/27'),
    'powertrain.rGearRatios.gear6': gear('20/27', '22/28', '23/27', '21/26'),
  },
  dampers: {
    front: [dampers('Damper', ['BumpDO', ...fourWay], '2017 V1 FT (#06)')],
    rear: [dampers('Damper', ['BumpDO', ...fourWay], '2017 V1 RR (#06)')],
  },
  table: {
    columns: [
      ofCorners('Ride height [mm]', 'hRide'),
      ofCorners('Camber', 'suspension.aCamber'),
      ofAxles(
        'Central',
        ...['kSpring', 'bumpStop.name', 'hBumpStopPacker', 'xBumpStopGap'].map((value) => `thirdElement.${value}`),
      ),
      { title: 'Spring', front: ['front.spring.dSpring'], rear: ['rear.spring.kSpring'] },
      ofAxles('ARB', 'antiRollBar.name'),
      ofAxles('Position', 'antiRollBar.position'),
      ofLeftCorners('BumpStop', 'bumpStop.name'),
      ofLeftCorners('Gap', 'suspension.xBumpStopGap'),
      { title: 'Wing', front: [], rear: ['aero.NFlapR'] },
    ],
  },
  sheet,
};
