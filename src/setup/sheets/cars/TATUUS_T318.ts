/*
 * Puts together the sheet, values, table and dampers of one car from the parts that the Tatuus
 * cars share, and adds what is particular to this one. `tatuusCorner` is set up once with this
 * car's rows and then called for each corner. What is chosen in `values` applies wherever the
 * sheet or the table names the same path.
 */
import { type Car, chiefs } from '../car.ts';
import { halfOfName } from '../options/halfOfName.ts';
import { options, steps } from '../options/options.ts';
import { block } from '../parts/block.ts';
import { bumpStop } from '../parts/bumpStop.ts';
import { measuredRideHeights } from '../parts/measuredRideHeights.ts';
import { ballastsOfChassis } from '../parts/named-blocks.tsx';
import { ofAxles } from '../parts/table-entries.ts';
import { axleRows, lastRow, tatuusCorner, tatuusDampers, tatuusValues, undertray } from '../parts/tatuus.ts';

/**
 * These rows and the bump stop are fixed here, and the function that comes back takes the corner,
 * its title and, for the left side, the corner to copy to.
 */
const corner = tatuusCorner(
  ['Camber / build', 'suspension.aCamber', 'suspension.aCamberMeasurement'],
  ['Caster / build', 'suspension.aCaster', 'suspension.aCasterMeasurement'],
  bumpStop,
);

/**
 * Gives two cells to spread at the end of a row, so `gear(1)` adds the text `Gear 1` and the path
 * `powertrain.rGearRatios.gear1`. The label has to be a `text` object, because a bare string after
 * the first place of a row is taken as a path.
 */
const gear = (number: number) => [{ text: `Gear ${number}` }, `powertrain.rGearRatios.gear${number}`] as const;

/**
 * Just the left corners name a target, so copying goes from left to right. In the powertrain block
 * each gear shares a row with a value of the differential. The sixth has no such partner, and its
 * empty text cell keeps gear 6 in line with the gears above.
 */
const sheet: Car['sheet'] = [
  [
    [corner('frontLeft', 'Front Left', 'frontRight'), corner('rearLeft', 'Rear Left', 'rearRight')],
    [
      block('Aero', ['aFlapFL', 'aero.aFlapFL', { text: 'aFlapFR' }, 'aero.aFlapFR']),
      block(
        'Front',
        ...axleRows('front'),
        ['FARB', { value: 'front.antiRollBar.name', suffix: 'mm' }],
        ['Blades', 'front.antiRollBar.position'],
        undertray,
      ),
      ballastsOfChassis(['Front', 'Plank', 'Keel', 'Front Skid', 'Seat', 'Rear Skid']),
      block(
        'Rear',
        ...axleRows('rear'),
        ['RARB', 'rear.antiRollBar.name'],
        ['Blades', 'rear.antiRollBar.position'],
        ['Kinematics', 'rear.kinematics.nameString', 'rear.kinematics.nameNumber'],
      ),
      block('Rear Aero', ['aFlapR', 'aero.aFlapR']),
    ],
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  lastRow(
    block(
      'Powertrain',
      ['Preload Cold', 'powertrain.MDiffPreloadCold', ...gear(1)],
      ['Preload Hot', 'powertrain.MDiffPreloadHot', ...gear(2)],
      ['Ramp Drive', 'powertrain.aDiffRampDrive', ...gear(3)],
      ['Ramp Coast', 'powertrain.aDiffRampCoast', ...gear(4)],
      ['Diff Faces', 'powertrain.NFrictionFaces', ...gear(5)],
      ['', { text: () => '' }, ...gear(6)],
    ),
  ),
];

/**
 * An option given as a pair has its label first and the stored value second: `18.7` is shown and
 * `Ø18.7` is stored. The rear kinematics are chosen in two halves, such as `AD` and `13`, which
 * `halfOfName` ties to the one value `rear.kinematics.name`. Entries spread from `tatuusValues`
 * give way to those below with the same path.
 */
export const TATUUS_T318: Car = {
  values: {
    ...tatuusValues,
    ...Object.fromEntries([1, 2, 3, 4, 5, 6].map((gear) => [`powertrain.rGearRatios.gear${gear}`, { unit: 'number' }])),
    'front.antiRollBar.name': { options: options(['18.7', 'Ø18.7'], ['22.5', 'Ø22.5']), roles: chiefs },
    'rear.antiRollBar.name': { options: options('Ø10.0', 'Ø12.0'), roles: chiefs },
    'axle.spring.xSpringPreload': { decimals: 1 },
    'aero.aFlapFL': { options: steps(20, 42) },
    'aero.aFlapFR': { options: steps(20, 42) },
    'aero.aFlapR': { options: steps(6, 25) },
    'axle.spring.kSpring': { unit: 'lb/in', options: steps(700, 1300, 200) },
    'axle.antiRollBar.position': { options: options('DISCO', 'P1', 'P2', 'P3') },
    'rear.kinematics.nameString': {
      options: options('AD', 'AE', 'BD', 'BE', 'BF', 'CE', 'CF'),
      partOf: halfOfName('rear.kinematics.name', 'letters'),
      roles: chiefs,
    },
    'rear.kinematics.nameNumber': {
      options: options('13', '14', '23', '24'),
      partOf: halfOfName('rear.kinematics.name', 'number'),
      roles: chiefs,
    },
  },
  table: {
    columns: [
      { title: 'WING', front: ['aero.aFlapFL', 'aero.aFlapFR'], rear: ['aero.aFlapR'] },
      ofAxles('ARB Pos', 'antiRollBar.position'),
      measuredRideHeights('RH[mm]'),
      ofAxles('Spring', 'spring.kSpring'),
      ofAxles('Preload[mm]', 'spring.xSpringPreload'),
    ],
  },
  dampers: tatuusDampers,
  sheet,
};
