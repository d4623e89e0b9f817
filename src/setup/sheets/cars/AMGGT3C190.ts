import type { Block, Car, TableEntry } from '../car.ts';
import { dampers, fourWay } from '../options/dampers.ts';
import { options, steps } from '../options/options.ts';
import { toeLinkSleeves } from '../options/toeLinkSleeves.ts';
import { carInfo, middle, powertrain } from '../parts/amgGt.ts';
import { DamperGroup } from '../parts/DamperGroup.tsx';
import { brakePressures, orZero } from '../parts/rearBrakePressure.ts';
import { ofAxles, ofCorners, ofLeftCorners } from '../parts/table-entries.ts';
import { usualWeighings } from '../parts/weighings.ts';

/*
 * How to describe the next car
 *
 * 1. `values` holds only what the name of a value doesn't tell: "hRide" is a height in mm, "aCamber" an angle in °,
 *    "kSpring" a rate in N/mm (see `units.ts`). Choices, another unit and fixed decimals stand here once, and both the
 *    sheet and the run sheet's table show the value that way. "corner." and "frontCorner." stand for several corners,
 *    "axle." for both axles.
 * 2. `table` and `sheet` only place values, by their paths; `car.ts` tells what else a row may hold. What is calculated
 *    is a plain function of the setup. In a block with `at` all paths begin there.
 * 3. Lists that several cars share stand in `options`, blocks and rows in `parts`. What follows from a value when it is
 *    typed stands in `setupFieldRules`, and is saved with it without any doing of the sheet.
 * 4. Name the car in `cars.ts`. `cars.test.ts` then tries every path and every choice against the schema.
 */

const values: Car['values'] = {
  'front.spring.kSpring': { options: options(250, 275, 300, 330, 360, 390) },
  'rear.spring.kSpring': { options: steps(150, 275, 25) },
  'axle.spring.kHelperSpring': { options: options(15) },
  'front.antiRollBar.name': { options: options('Black 50x3', 'Black 50x1.5', 'Black 50x2') },
  'front.antiRollBar.position': {
    options: options('1-1', '1-2', '2-2', '2-3', '3-3', '3-4', '4-4', '4-5', '5-5', '5-6', '6-6'),
  },
  'rear.antiRollBar.name': { options: options('Black 30x3', 'Red 40x3') },
  'rear.antiRollBar.position': { options: options('1-1', '1-2', '2-2', '2-3', '3-3', '3-4', '4-4') },
  'front.kinematics.name': { options: options('Std', ['Caster 13', 'Caster13']) },
  'corner.bumpStop.name': { options: options('B-Y-B', 'B-B-B', 'B-Y-Y') },
  ...toeLinkSleeves,
  'aero.aeroPackage': { options: options('GP', 'NSL') },
  'brakeSystem.rBrakeF': { decimals: 1 },
  // The discs stand where the maker of the pads has its place.
  'brakeSystem.brakePadFManufacturer': { options: options('Brembo 390 x 35.1 mm') },
  'brakeSystem.brakePadRManufacturer': { options: options('Brembo 355 x 32.1 mm') },
};

const columns: readonly TableEntry[] = [
  ofCorners('RH [mm]', 'hRide'),
  ofCorners('Camber [°]', 'suspension.aCamber'),
  ofCorners('Toe [mm]', 'suspension.xToe'),
  ofAxles('Spring', 'spring.kSpring'),
  ofAxles('ARB', 'antiRollBar.name'),
  ofAxles('Position', 'antiRollBar.position'),
  ofLeftCorners('BumpStop', 'bumpStop.name'),
  ofLeftCorners('Gap [mm]', 'suspension.xBumpStopGap'),
  {
    title: 'Splitter / Wing',
    front: ['aero.aSplitterF', 'aero.hSplitterF'],
    rear: ['aero.aFlapR', 'aero.aeroPackage'],
  },
  { title: 'Brake Balance', front: ['brakeSystem.rBrakeF'], rear: [{ text: orZero(brakePressures) }] },
];

const corner = (at: string, title: string): Block => ({
  at,
  title,
  groups: [
    {
      rows: [
        ['Camber / shim / real', 'suspension.aCamber', 'suspension.hCamberShim', 'suspension.aCamberMeasurement'],
        ['Toe / shim / real', 'suspension.xToe', 'suspension.hToeShim', 'suspension.xToeMeasurement'],
        ['Toe Link Sleeve', 'suspension.hToeLinkSleeveTop', 'suspension.hToeLinkSleeveBottom'],
        ['Ride Height / Regs / real', 'hRide', 'hRideRegulation', 'hRideMeasurement'],
      ],
    },
    { View: DamperGroup },
    {
      rows: [
        ['Bumpstop', 'bumpStop.name'],
        ['Packer / Gap', 'suspension.hBumpStopPacker', 'suspension.xBumpStopGap'],
      ],
    },
    { rows: [['Target Pressure', 'pTyreTarget']] },
    { rows: [['Brakes / Blanking', 'brake.BBrakeDuctEnabled', 'brake.rBrakeDiscBlanking']] },
  ],
});

const sheet: Car['sheet'] = [
  [
    [corner('frontLeft', 'Front Left'), corner('rearLeft', 'Rear Left')],
    middle('Rear Spring'),
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  [[powertrain(['Restrictor', 'powertrain.dAirRestrictor']), carInfo], ...usualWeighings],
];

const allDampers = {
  front: [dampers('Multimatic', fourWay, 'P_IDO/S_14', 'S_14/S_14', 'Customer')],
  rear: [dampers('Multimatic', fourWay, 'P_IDL/S_14', 'S_14/S_14', 'Customer')],
};

export const AMGGT3C190: Car = { values, dampers: allDampers, table: { columns }, sheet };
