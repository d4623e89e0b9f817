/*
 * Describes the setup sheet and run table of a formula car as data: choices, units and decimals by
 * path, the dampers on offer, and where each value stands. The layout of corners, middle and last
 * row comes from `formulaCar.ts`, and this car passes in only the rows that are its own. The left
 * corners can copy their values to the right. Much of `values` is there to override a default,
 * such as psi for the tyres, lb/in for the rear springs and one decimal for heights and angles.
 */
import type { Block, Car } from '../car.ts';
import { dampers, fourWay, twoWay } from '../options/dampers.ts';
import { decimals, options, ratios, steps } from '../options/options.ts';
import { copiedValues } from '../parts/copiedValues.ts';
import { cornerGroups, lastRow, middle } from '../parts/formulaCar.ts';
import { ofAxles, ofCorners, ofFront, ofLeftCorners } from '../parts/table-entries.ts';

/**
 * The sizes are text, not numbers, because they name a part: '19' stays '19'.
 */
const masterCylinders = options('17.4', '19', '20.6', '22.2');
/**
 * Makes the entry for one gear from its tooth pairs, so `gear('14/37', '13/40')` is a number field
 * with two choices. `as const` keeps the unit as the literal 'number'; widened to a string it
 * would no longer fit a type that allows only certain units.
 */
const gear = (...names: readonly string[]) => ({ unit: 'number', options: ratios(names, 15) }) as const;
/**
 * Two gears share this entry, yet each is chosen under its own path, so they can differ within a
 * setup.
 */
const gear3And4 = gear('17/30', '18/30', '19/29', '21/30', '21/27');
/**
 * The pairs run by falling ratio of the second number to the first: 31/23 is about 1.35, 29/23
 * about 1.26, and 24/24 ends at 1. A new pair belongs at its place in that order, or the list
 * becomes hard to search.
 */
const gear5And6 = gear(
  ...['23/31', '23/29', '24/29', '22/26', '25/29', '23/26', '25/28', '29/32', '24/26', '27/28', '24/24'],
);

/**
 * The extra row puts two blankings side by side, with a text cell as the label of the second.
 * Right corners are made without `to` and so have no `copies`.
 */
const corner = (at: string, title: string, to?: string): Block => ({
  at,
  title,
  copies: to ? { to, values: copiedValues } : undefined,
  groups: cornerGroups('Reference Pressure', [
    ['Disc', 'brake.hBrakeDiscBlanking', { text: 'Caliper' }, 'brake.hBrakeCaliperBlanking'],
  ]),
});

/**
 * `lastRow` takes one flat row: a label, then cells. The spreads only keep each text together with
 * its value, so six items arrive in all. The three blankings are separate kinds of value
 * (`hEngineBlanking`, `NEngineBlanking`, `rEngineBlanking`), which is why oil and gearbox bring
 * their own suffix. Reading the oil from `hEngineBlanking` would show another field.
 */
const sheet: Car['sheet'] = [
  [
    [corner('frontLeft', 'Front Left', 'frontRight'), corner('rearLeft', 'Rear Left', 'rearRight')],
    middle('steering.steeringArm', ['RKIN', 'rear.kinematics.name']),
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  lastRow([
    'Water',
    'powertrain.hEngineBlanking.Water',
    ...[{ text: 'Oil' }, { value: 'powertrain.NEngineBlanking.Oil', suffix: 'r' }],
    ...[{ text: 'Gearbox' }, { value: 'powertrain.rEngineBlanking.Gearbox', suffix: '' }],
  ]),
];

/**
 * The first number given to `decimals` is the count of places, not a choice: 2 because of springs
 * like 15.05, 1 because of flaps like 9.5. Front springs are chosen by `dSpring` and rear ones by
 * `kSpring`, so they can't share an `axle.` entry. Gearbox blanking pairs a label with a number,
 * so '25%' is stored as 25. The rear dampers are put together by hand because `dampers` gives one
 * set of adjusters to all its names, while 'other' needs two-way beside the four-way models.
 */
export const F218_2020: Car = {
  values: {
    'corner.hRide': { decimals: 1 },
    'corner.hRideMeasurement': { decimals: 1 },
    'corner.suspension.aCamber': { decimals: 1 },
    'corner.suspension.xToe': { decimals: 1 },
    'corner.suspension.aCaster': { decimals: 1 },
    'corner.suspension.aCasterMeasurement': { decimals: 1 },
    'corner.suspension.xBumpStopGap': { decimals: 1 },
    'corner.suspension.xDroopStopGap': { decimals: 1 },
    'corner.pTyreTarget': { unit: 'psi' },
    'axle.hRide': { decimals: 1 },
    'axle.hRideMeasurement': { decimals: 1 },
    'aero.frontFlapType': { options: options('On', 'Off') },
    'front.spring.dSpring': {
      options: decimals(2, 13.1, 13.5, 13.9, 14.3, 14.7, 15.05, 15.4, 15.7, 16, 16.25, 16.5),
    },
    'rear.spring.kSpring': { unit: 'lb/in', options: steps(800, 1600, 100) },
    'front.antiRollBar.name': {
      options: options(
        ...['Ø15-SOFT_ConA', 'Ø15-SOFT_ConB', 'Ø15-STIFF_ConA', 'Ø15-STIFF_ConB'],
        ...['Ø18-SOFT_ConA', 'Ø18-SOFT_ConB', 'Ø18-STIFF_ConA', 'Ø18-STIFF_ConB'],
      ),
    },
    'front.antiRollBar.position': { options: options('1', '2', '3', '4', '5', '6', '7', '8', '9') },
    'rear.antiRollBar.name': { options: options('Ø16-D1', 'Ø16-D2', 'Ø18-D1', 'Ø18-D2') },
    'rear.antiRollBar.position': { options: options('1', '2', '3', '4', '5') },
    'steering.steeringArm': { options: options('STD', 'OPT18', 'OPT20') },
    'steering.steeringPinion': { options: options('6T', '7T') },
    'steering.rSteerF': { unit: 'number' },
    'rear.kinematics.name': {
      options: options(
        ...['1A --- (A1-B1-C1-D2)', '1B --- (A2-B2-C1-D2)', '1C --- (A2-B2-C2-D3)', '2A --- (A1-B1-C1-D1)'],
        ...['2B --- (A1-B1-C2-D2)', '2C --- (A2-B2-C1-D1)', '2D --- (A2-B2-C2-D2)', '3A --- (A1-B1-C2-D1)'],
        ...['3B --- (A2-B2-C2-D1)', '3C --- (A2-B1-C2-D1)', '4A --- (A2-B1-C1-D1)', '4B --- (A2-B1-C2-D2)'],
      ),
    },
    'brakeSystem.masterCylinderFSpec': { options: masterCylinders },
    'brakeSystem.masterCylinderRSpec': { options: masterCylinders },
    'corner.brake.brakeBlankingStyle': {
      options: options('Bottom to Top', 'Top to Bottom', 'Inside to Outside', 'Outside to Inside'),
    },
    'corner.bumpStop.name': {
      options: options(
        ...['01119S-61', '01259S-71', '01259S-81', '01263S-50', '01263S-60', '01263S-80'],
        ...['2x_01119S-61', '2x_01259S-71', '2x_01259S-81', '2x_01263S-50', '2x_01263S-60', '2x_01263S-80'],
        ...['01263S-50_01263-60', '01263S-50_01263-80', '01263S-60_01263-80'],
        ...['SMACSTIC Soft 01263S-50', 'SMACSTIC Medium 01263S-60', 'SMACSTIC Hard 01263S-70'],
        ...['SMACSTIC Super Hard 01263S-80', 'SMACTANE Hard 01259S-71', 'SMACTANE Super Hard 01259S-81'],
        ...['SMACTANE Super Hard 01263S-81', 'SMACTANE Medium 01119S-61'],
        ...['Multimatic Red P0800150', 'Multimatic Yellow P0801150', 'Multimatic Blue P0801250'],
        ...['2xMultimatic Red P0800150', '2xMultimatic Yellow P0801150', '2xMultimatic Blue P0801250'],
      ),
    },
    'aero.aFlapFL': { options: steps(15, 30) },
    'aero.aFlapFR': { options: steps(15, 30) },
    'aero.aFlapR': { options: decimals(1, 7, 9.5, 12, 14.5, 17, 19.5, 22, 24.5, 27, 29.5) },
    'powertrain.rEngineBlanking.Gearbox': {
      options: options(['0%', 0], ['25%', 25], ['50%', 50], ['75%', 75], ['100%', 100]),
    },
    'powertrain.NEngineBlanking.Oil': { unit: 'number' },
    'powertrain.rGearRatios.gear1': gear('14/37', '13/40'),
    'powertrain.rGearRatios.gear2': gear('15/33', '16/33', '16/32', '18/35'),
    'powertrain.rGearRatios.gear3': gear3And4,
    'powertrain.rGearRatios.gear4': gear3And4,
    'powertrain.rGearRatios.gear5': gear5And6,
    'powertrain.rGearRatios.gear6': gear5And6,
  },
  dampers: {
    isStrokeDerived: true,
    front: [
      dampers(
        'Koni',
        twoWay,
        ...['FA – 1800', 'FA – 1803', 'FA – 1901', 'FA – 2001', 'FA – 2002', 'FA – 2003', 'FA – 2004'],
        ...['FA – 2101', 'FA – 2102', 'other'],
      ),
    ],
    rear: [
      {
        maker: 'Koni',
        models: [
          ...dampers('Koni', fourWay, 'RA – 1800', 'RA – 1801', 'RA – 2001', 'RA – 2101').models,
          { name: 'other', adjusters: twoWay },
        ],
      },
    ],
  },
  table: {
    columns: [
      { title: 'Wing [°]', front: ['aero.aFlapFL', 'aero.aFlapFR'], rear: ['aero.aFlapR'] },
      ofAxles('RH [mm]', 'hRide'),
      ofLeftCorners('BS Gap [mm]', 'suspension.xBumpStopGap'),
      ofAxles('ARB', 'antiRollBar.name'),
      ofAxles('Position', 'antiRollBar.position'),
      ofCorners('BLK BRK [mm]', 'brake.hBrakeDiscBlanking'),
      { title: 'BLK WAT', front: ['powertrain.hEngineBlanking.Water'] },
      ofFront('BLK OIL', { value: 'powertrain.NEngineBlanking.Oil', suffix: 'r' }),
      ofFront('BLK GBX', 'powertrain.rEngineBlanking.Gearbox'),
    ],
  },
  sheet,
};
