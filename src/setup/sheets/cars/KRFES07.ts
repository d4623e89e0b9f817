/*
 * Builds one `Car` object: the layout of its setup sheet, the choices for its values, its dampers
 * and its table. Cells name a value by its path. Blocks made by `corner` use paths below their
 * `at`, while the other blocks write the axle or section out in full. The keys of `values` are
 * such paths too, so a renamed value has to change in the layout, in `values` and in the table
 * together.
 */
import type { Block, Car } from '../car.ts';
import { dampers, fourWay } from '../options/dampers.ts';
import { decimals, options, steps } from '../options/options.ts';
import { steeringWheel } from '../options/systems.ts';
import { block } from '../parts/block.ts';
import { bumpStop } from '../parts/bumpStop.ts';
import { DamperGroup } from '../parts/DamperGroup.tsx';
import { electricCarRows, electricCarValues, lastRow, pedals } from '../parts/electricCar.ts';
import { ballasts } from '../parts/named-blocks.tsx';
import { SystemsOfCar } from '../parts/SystemsOfCar.tsx';

/**
 * Front and rear both get this same array, so a change here reaches both axles.
 */
const allDampers = [dampers('ZF-Sachs', [...fourWay, 'BumpDO', 'BumpDY'], 'S05-Steel', 'S06-Steel', 'S07-Steel')];

/**
 * A name that starts with `front` gets the first set of rows, any other name the second. The
 * second adds a toe shim and shows the push rod shim where the first shows `hRide`. With `at` as
 * `rearLeft`, the path `suspension.hToeShim` means `rearLeft.suspension.hToeShim`.
 */
const corner = (at: string, title: string): Block => ({
  at,
  title,
  groups: [
    {
      // What is the same for both corners of an axle, or isn't there, has no cell.
      rows: at.startsWith('front')
        ? [
            ['Camber / shim', 'suspension.aCamber', 'suspension.hCamberShim'],
            ['Toe', 'suspension.xToe'],
            ['Caster / build', 'suspension.aCaster', 'suspension.aCasterMeasurement'],
            ['Ride Height', 'hRide'],
          ]
        : [
            ['Camber / shim', 'suspension.aCamber', 'suspension.hCamberShim'],
            ['Toe / shim', 'suspension.xToe', 'suspension.hToeShim'],
            ['Caster / build', 'suspension.aCaster', 'suspension.aCasterMeasurement'],
            ['Ride Height shim', 'suspension.hPushRodShim'],
          ],
    },
    { View: DamperGroup },
    bumpStop,
    { rows: [['Target Pressure', 'pTyreTarget']] },
    { rows: [['Brakes / Blanking', 'brake.BBrakeDuctEnabled', 'brake.rBrakeDiscBlanking']] },
  ],
});

/**
 * The nesting is three deep: parts of the sheet, columns in a part, blocks in a column. `lastRow`
 * has to supply a whole part, as it stands beside the first one and not inside it.
 */
const sheet: Car['sheet'] = [
  [
    [corner('frontLeft', 'Front Left'), corner('rearLeft', 'Rear Left')],
    [
      block('Aero', ['aFlap L/R', 'aero.aFlapFL', 'aero.aFlapFR']),
      block(
        'Front',
        ['Ride Height', 'front.hRide'],
        ['Front Spring', 'front.spring.dSpring'],
        ['FARB', 'front.antiRollBar.name', 'front.antiRollBar.position'],
        ['Kinematics', 'front.kinematics.name'],
      ),
      pedals('Brakes'),
      { View: SystemsOfCar },
      block(
        'Rear',
        ['Ride Height', 'rear.hRide'],
        ['Rear Spring', 'rear.spring.kSpring'],
        ['RARB', 'rear.antiRollBar.name', 'rear.antiRollBar.position'],
        ['Kinematics', 'rear.kinematics.name'],
      ),
      ballasts(['Front', 'Rear', 'Driver', 'Seatshell+Insert']),
    ],
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  lastRow(
    'Blanking Engine / Gearbox',
    ['Air Restrictor', 'powertrain.dAirRestrictor'],
    ['Diff Faces', 'powertrain.NFrictionFaces'],
  ),
];

/**
 * The shared electric values are spread first, so an entry below replaces a shared one with the
 * same path. In the FARB and RARB rows of the table, `front` and `rear` are just the two places of
 * a row: the first holds the name of the bar and the second its position, both of one axle.
 */
export const KRFES07: Car = {
  values: {
    ...electricCarValues,
    'rear.kinematics.name': { options: options('Standard') },
    'front.spring.dSpring': {
      options: decimals(2, 12.15, 12.5, 12.8, 13.1, 13.65, 13.9, 14.2, 14.5, 14.8, 15, 15.2),
    },
    'rear.spring.kSpring': { options: steps(50, 110, 10) },
    'front.antiRollBar.name': { options: options('Soft [Ti]', 'Stiff [Steel]') },
    'front.antiRollBar.position': {
      options: options('DISCO', 'P1-1', 'P1-2', 'P2-2', 'P2-3', 'P3-3', 'P3-4', 'P4-4'),
    },
    'rear.antiRollBar.name': { options: options('D8', 'D11', 'D13', 'D13.5') },
    'rear.antiRollBar.position': { options: options('DISCO', 'P1', 'P2', 'P3') },
  },
  dampers: { front: allDampers, rear: allDampers },
  systems: steeringWheel,
  table: {
    rows: electricCarRows([
      { title: 'Spring F/R', front: ['front.spring.dSpring'], rear: ['rear.spring.kSpring'] },
      { title: 'FARB', front: ['front.antiRollBar.name'], rear: ['front.antiRollBar.position'] },
      { title: 'RARB', front: ['rear.antiRollBar.name'], rear: ['rear.antiRollBar.position'] },
    ]),
  },
  sheet,
};
