/*
 * Describes the setup sheet and run table of a formula car as data, on the layout that
 * `formulaCar.ts` provides. Choices and units are set by path in `values`; the sheet and the table
 * then refer to those paths. This car passes its own brake row, middle rows and engine blanking to
 * the shared parts. Its corners name no partner, so nothing is copied from left to right.
 */
import type { Block, Car } from '../car.ts';
import { dampers, twoWay } from '../options/dampers.ts';
import { options, ratios, steps } from '../options/options.ts';
import { cornerGroups, lastRow, middle } from '../parts/formulaCar.ts';
import { ofAxles, ofCorners, ofFront, ofLeftCorners } from '../parts/table-entries.ts';

/**
 * Text rather than numbers, as they name parts, and shared by the front and the rear cylinder.
 */
const masterCylinders = options('17.8', '19', '20.6');
/**
 * Builds the field of one gear. A gear with a single pair still gets a list, of one choice, so all
 * six gears have the same form and another pair is just one more argument.
 */
const gear = (...names: readonly string[]) => ({ unit: 'number', options: ratios(names, 15) }) as const;

/**
 * The first argument is the label of the tyre pressure, the second the rows that only this car
 * has. The block's paths begin at the corner, so the caliper row of `rearLeft` reads
 * `rearLeft.brake.hBrakeCaliperBlanking`.
 */
const corner = (at: string, title: string): Block => ({
  at,
  title,
  groups: cornerGroups('Target Pressure', [['Caliper', 'brake.hBrakeCaliperBlanking']]),
});

/**
 * `middle` takes the path for its own front row first and then any further rows, here two for the
 * rear axle. Water, oil and gearbox all lie under `hEngineBlanking`, so plain paths are enough and
 * no cell needs a suffix of its own.
 */
const sheet: Car['sheet'] = [
  [
    [corner('frontLeft', 'Front Left'), corner('rearLeft', 'Rear Left')],
    middle(
      'front.kinematics.name',
      ['Rocker', 'rear.antiRollBar.rockerPosition'],
      ['Kinematics', 'rear.kinematics.name'],
    ),
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  lastRow([
    'Water',
    'powertrain.hEngineBlanking.Water',
    ...[{ text: 'Oil' }, 'powertrain.hEngineBlanking.Oil'],
    ...[{ text: 'Gearbox' }, 'powertrain.hEngineBlanking.Gearbox'],
  ]),
];

/**
 * The two front flaps have the same steps but separate paths, so left and right can be set apart.
 * Positions of the anti-roll bars are the same at both ends and stand once under `axle.`, while
 * the names differ and stand twice. In the upper gears the second number over the first falls to 1
 * and below: fifth offers 24/24, which is 1, and 24/25, which is 0.96; sixth offers about 0.857
 * and 0.833. The rear dampers have one option more than the front, so the two lists can't be
 * merged.
 */
export const F319: Car = {
  values: {
    'corner.hRideMeasurement': { decimals: 1 },
    'corner.suspension.aCaster': { decimals: 1 },
    'corner.pTyreTarget': { unit: 'psi' },
    'axle.hRide': { decimals: 1 },
    'axle.hRideMeasurement': { decimals: 1 },
    'aero.frontFlapType': { options: options('On', 'Off') },
    'front.spring.dSpring': { options: steps(900, 1600, 100) },
    'rear.spring.kSpring': { unit: 'lb/in', options: options(800, 900, 1000) },
    'front.antiRollBar.name': { options: options('221', '117', 'Titanium', 'none') },
    'rear.antiRollBar.name': { options: options('16 - Ti Blade', '20x2', '30x5', 'none') },
    'axle.antiRollBar.position': { options: options('1', '2', '3', '4', '5', 'disco') },
    'rear.antiRollBar.rockerPosition': { options: options('narrow', 'wide') },
    'front.kinematics.name': { options: options('STD', 'OPT') },
    'rear.kinematics.name': {
      options: options(
        ...['A1-B1_C1-D1', 'A1-B1_C1-D2', 'A1-B1_C2-D1', 'A1-B1_C2-D2', 'A1-B1_C3-D2'],
        ...['A2-B2_C1-D1', 'A2-B2_C1-D2', 'A2-B2_C2-D1', 'A2-B2_C2-D2', 'A2-B2_C3-D2'],
      ),
    },
    'steering.steeringPinion': { options: options('6T', '7T', '8T') },
    'steering.rSteerF': { unit: 'number' },
    'brakeSystem.masterCylinderFSpec': { options: masterCylinders },
    'brakeSystem.masterCylinderRSpec': { options: masterCylinders },
    'corner.brake.brakeBlankingStyle': {
      options: options('Bottom to Top', 'Top to Bottom', 'Inside to Outside', 'Outside to Inside'),
    },
    'corner.bumpStop.name': {
      options: options(
        ...['Blue_1532', 'Blue_1541', 'Blue_1545', 'Blue_1941', 'Red_1532', 'Red_1541', 'Red_1545', 'Red_1941'],
        ...['Yellow_1532', 'Yellow_1541', 'Yellow_1545', 'Yellow_1941'],
        ...['SB_50', 'SB_51', 'SB_60', 'SB_61', 'SB_70', 'SB_71', 'SB_80', 'SB_81'],
        ...['01259S-80', '01119S-61', '01263S-50', '01263S-60'],
      ),
    },
    'aero.aFlapFL': { options: steps(12, 28) },
    'aero.aFlapFR': { options: steps(12, 28) },
    'aero.aFlapR': { options: steps(3, 22) },
    'powertrain.rGearRatios.gear1': gear('14/35'),
    'powertrain.rGearRatios.gear2': gear('16/29'),
    'powertrain.rGearRatios.gear3': gear('18/26'),
    'powertrain.rGearRatios.gear4': gear('22/26'),
    'powertrain.rGearRatios.gear5': gear('24/24', '25/24'),
    'powertrain.rGearRatios.gear6': gear('28/24', '24/20'),
  },
  dampers: {
    front: [dampers('Koni', twoWay, 'STD', 'Option 1', 'Option 2')],
    rear: [dampers('Koni', twoWay, 'STD', 'Option 1', 'Option 2', 'Option 3')],
  },
  table: {
    columns: [
      { title: 'Wing', front: ['aero.aFlapFL', 'aero.aFlapFR'], rear: ['aero.aFlapR'] },
      ofAxles('RH', 'hRide'),
      ofLeftCorners('BS Gap', 'suspension.xBumpStopGap'),
      ofAxles('ARB', 'antiRollBar.name'),
      ofAxles('Position', 'antiRollBar.position'),
      ofCorners('BLK BRK', 'brake.hBrakeDiscBlanking'),
      { title: 'BLK WAT', front: ['powertrain.hEngineBlanking.Water'] },
      ofFront('BLK OIL', 'powertrain.hEngineBlanking.Oil'),
      ofFront('BLK GBX', 'powertrain.hEngineBlanking.Gearbox'),
    ],
  },
  sheet,
};
