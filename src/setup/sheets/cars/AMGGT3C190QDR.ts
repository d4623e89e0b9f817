/*
 * Describes a car's setup sheet and its table in the run sheet as plain data, tied together by
 * value paths. A path such as `front.spring.kSpring` gets its choices or unit once in `values`,
 * and the blocks and columns then only name it. `corner` and `axle` are called once for each
 * corner and each end, so a change to their rows reaches all those places at once. The page is a
 * single row of three columns: left corners, middle, right corners. The rear brake pressure isn't
 * stored under a path; its function is handed on and works it out from the setup.
 */
import type { Block, Car } from '../car.ts';
import { fourWay } from '../options/dampers.ts';
import { options, steps } from '../options/options.ts';
import { toeLinkSleeves } from '../options/toeLinkSleeves.ts';
import { aeroPackage, powertrain } from '../parts/amgGt.ts';
import { block } from '../parts/block.ts';
import { masses } from '../parts/masses.tsx';
import { ballasts, systems } from '../parts/named-blocks.tsx';
import { orZero, rearPressureAt50 } from '../parts/rearBrakePressure.ts';
import { ofAxles, ofCorners, ofLeftCorners } from '../parts/table-entries.ts';

/**
 * The front and the rear pad field share this list, so a pad added here can be chosen at both
 * ends.
 */
const brakePads = options(
  ...['Brembo 340', 'Brembo 170', 'ES88g', 'ES99g', 'RSL 1', 'RS 19-5', 'RSL2', 'RSL 29-5', 'RSL 1 RH', 'RSL D1'],
);

/**
 * The rows name paths relative to `at`: called with `frontLeft`, 'Gas Pressure' means
 * `frontLeft.damper.gasPressure`. Toe is `aToe`, an angle, and the table's toe column reads the
 * same field; `xToe` would be a different value. The damper's maker is an ordinary choice and its
 * clicks are ordinary values here, so the car needs no `dampers` list.
 */
const corner = (at: string, title: string): Block => ({
  at,
  ...block(
    title,
    ['Free Gap', 'suspension.xBumpStopGap'],
    ['Packer', 'suspension.hBumpStopPacker'],
    ['Bumpstop', 'bumpStop.name', 'suspension.hBumpStopStack'],
    ['Camber', 'suspension.aCamber'],
    ['Camber Shim', 'suspension.hCamberShim'],
    ['Toe', 'suspension.aToe'],
    ['Damper Type', 'damper.manufacturer'],
    ['Valving Bump', 'damper.valvingBumpSpec'],
    ['LS Bump', 'damper.NDamperBumpLS'],
    ['HS Bump', 'damper.NDamperBumpHS'],
    ['Valving Rebound', 'damper.valvingReboundSpec'],
    ['LS Rebound', 'damper.NDamperReboundLS'],
    ['HS Rebound', 'damper.NDamperReboundHS'],
    ['Gas Pressure', 'damper.gasPressure'],
  ),
});

/**
 * Gives a cell its own suffix in place of the one its unit would bring. Labels such as 'Aero Ride
 * Height [mm]' already name the unit for the whole row.
 */
const plain = (value: string) => ({ value, suffix: '' });
/**
 * `place` counts from zero: `splitter(3)` becomes `aero.hSplitterF[3]`, the fourth height. The
 * sheet uses places 0 to 4.
 */
const splitter = (place: number) => plain(`aero.hSplitterF[${place}]`);
/**
 * Holds a place in a row without showing a value. With one on either side, the splitter's angle
 * lands in the middle of three cells, below the second height and 'Rake:'.
 */
const empty = { text: () => '' };

/** One sleeve for both corners of an axle, which the left one keeps. */
const axle = (end: 'front' | 'rear', title: string, antiRollBar: string): Block =>
  block(
    title,
    ['Aero Ride Height [mm]', plain(`${end}Left.hRide`), plain(`${end}Right.hRide`)],
    ['FIA Ride Height [mm]', plain(`${end}Left.hRideRegulation`), plain(`${end}Right.hRideRegulation`)],
    ['Spring / Helper', `${end}.spring.kSpring`, `${end}.spring.kHelperSpring`],
    [antiRollBar, `${end}.antiRollBar.name`, `${end}.antiRollBar.position`],
    [
      'Toe Link Sleeve',
      ...[{ text: 'Top' }, plain(`${end}Left.suspension.hToeLinkSleeveTop`)],
      ...[{ text: 'Bottom' }, plain(`${end}Left.suspension.hToeLinkSleeveBottom`)],
    ],
  );

/**
 * A block without a title that holds one group, one row and one value, for figures that stand
 * alone between the larger blocks.
 */
const single = (label: string, value: string): Block => ({ groups: [{ rows: [[label, value]] }] });

/**
 * Blocks appear in the order of the lists, so the lone figures sit between the front and the rear
 * corner of their column. 'Min Dry Weight' reads `massRegulation` and 'Measured Dry Weight' reads
 * `massSetup`; the two share the name `mCarTotal` and are easily confused. `powertrain` is called
 * without a row for the restrictor because that has a block of its own on the right.
 */
const sheet: Car['sheet'] = [
  [
    [
      corner('frontLeft', 'Front Left'),
      ballasts(['BoP Weight', 'BoP Weight + Driver', 'Driver weight', 'Driver ballast'], 1),
      single('Min Dry Weight', 'massRegulation.mCarTotal'),
      corner('rearLeft', 'Rear Left'),
    ],
    [
      block(
        'Aero',
        ['Splitter [mm]', splitter(0), splitter(1), splitter(2)],
        ['', splitter(3), { text: 'Rake:' }, splitter(4)],
        ['', empty, 'aero.aSplitterF', empty],
      ),
      axle('front', 'Front', 'FARB'),
      block(
        'Brake System',
        ['', { text: 'Front' }, { text: 'Rear' }],
        ['Brake Pad Spec', 'brakeSystem.brakePadFSpec', 'brakeSystem.brakePadRSpec'],
        ['Brake Disc Spec', 'brakeSystem.brakePadFManufacturer', 'brakeSystem.brakePadRManufacturer'],
        ['Brake Balance', 'brakeSystem.rBrakeF', { text: rearPressureAt50 }],
      ),
      masses('massOutOfGarage', 'Setup Mass'),
      single('Measured Dry Weight', 'massSetup.mCarTotal'),
      powertrain(),
      axle('rear', 'Rear', 'RARB'),
      aeroPackage,
    ],
    [
      corner('frontRight', 'Front Right'),
      systems(['ABS', 'TC', 'EngineMapping'], 1),
      single('Restrictor', 'powertrain.dAirRestrictor'),
      single('Tyres', 'info.tyreCompound'),
      corner('rearRight', 'Rear Right'),
    ],
  ],
];

/**
 * The front springs come in two runs, split by an entry that has a name but no value and so serves
 * as a heading. 390 stands in both runs, so the stored number alone doesn't tell which maker's
 * spring was meant. The click column builds its paths from `fourWay`: an entry `BumpLS` gives
 * `damper.NDamperBumpLS`. The table wraps the rear pressure in `orZero`, while the sheet uses the
 * bare function.
 */
export const AMGGT3C190QDR: Car = {
  values: {
    'front.spring.kSpring': {
      options: [
        ...options(250, 275, 300, 330, 360, 390),
        { name: 'Bilstein:' },
        ...options(245, 262, 298, 306, 315, 332, 350, 390),
      ],
    },
    'rear.spring.kSpring': { options: steps(150, 275, 25) },
    'axle.spring.kHelperSpring': { options: options(15) },
    'front.antiRollBar.name': { options: options('Black 50x2', 'Black 50x3', 'Blue 50x3', 'Blue blades 50x2') },
    'front.antiRollBar.position': {
      options: options('Disco', '1-1', '1-2', '2-2', '2-3', '3-3', '3-4', '4-4', '4-5', '5-5', '5-6', '6-6'),
    },
    'rear.antiRollBar.name': { options: options('Black 30x3', 'Red 40x3') },
    'rear.antiRollBar.position': { options: options('Disco', '1-1', '1-2', '2-2', '2-3', '3-3', '3-4', '4-4') },
    'corner.bumpStop.name': {
      options: options('Std', 'Y41+Y41', 'Y41+Y41+Y41', 'Y41+Y41+Y15', 'Y41+Y15', 'B41+Y15', 'Bi Y+Y+Y'),
    },
    ...toeLinkSleeves,
    'corner.suspension.aToe': { unit: "'" },
    'corner.damper.manufacturer': { options: options('Multimatic', 'Bilstein') },
    'corner.damper.gasPressure': { unit: 'bar' },
    'aero.aeroPackage': { options: options('GP', 'NSL') },
    // The discs stand where the maker of the pads has its place.
    'brakeSystem.brakePadFManufacturer': { options: options('Brembo 390 x 35.1 mm') },
    'brakeSystem.brakePadRManufacturer': { options: options('Brembo 355 x 32.1 mm') },
    'brakeSystem.brakePadFSpec': { options: brakePads },
    'brakeSystem.brakePadRSpec': { options: brakePads },
    'brakeSystem.rBrakeF': { decimals: 1 },
  },
  table: {
    columns: [
      ofCorners('RH [mm]', 'hRide'),
      ofCorners('Camber [°]', 'suspension.aCamber'),
      ofCorners("Toe [']", 'suspension.aToe'),
      ofAxles('Spring', 'spring.kSpring'),
      ofAxles('ARB', 'antiRollBar.name'),
      ofAxles('Position', 'antiRollBar.position'),
      ofLeftCorners('BumpStop', 'bumpStop.name'),
      ofLeftCorners('Gap [mm]', 'suspension.xBumpStopGap'),
      ofLeftCorners('Damper Clicks', ...fourWay.map((adjuster) => `damper.NDamper${adjuster}`)),
      {
        title: 'Splitter / Wing',
        // Of its five heights the one in the middle.
        front: ['aero.aSplitterF', 'aero.hSplitterF[1]'],
        rear: ['aero.aFlapR', 'aero.aeroPackage'],
      },
      { title: 'Brake Balance', front: ['brakeSystem.rBrakeF'], rear: [{ text: orZero(rearPressureAt50) }] },
      {
        title: 'Diff Preload',
        front: ['powertrain.MDiffPreloadCold'],
        rear: [{ text: 'Plates' }, 'powertrain.NFrictionFaces'],
      },
    ],
  },
  sheet,
};
