/*
 * Puts together the sheet, values, table and dampers of one car from the shared Tatuus parts. The
 * corner function is made first, the sheet calls it four times, and the exported object joins the
 * sheet with the choices for its values. The table repeats some paths of the sheet, so both show
 * the same stored values.
 */
import { type Car, chiefs } from '../car.ts';
import { options, wingPositions } from '../options/options.ts';
import { block } from '../parts/block.ts';
import { measuredRideHeights } from '../parts/measuredRideHeights.ts';
import { ballastsOfChassis } from '../parts/named-blocks.tsx';
import { ofAxles, ofCorners, ofLeftCorners } from '../parts/table-entries.ts';
import { axleRows, lastRow, tatuusCorner, tatuusDampers, tatuusValues, undertray } from '../parts/tatuus.ts';

/**
 * Two rows are all that this car adds to the shared corner: camber with its shim, and caster
 * without a second value. No bump stop is passed.
 */
const corner = tatuusCorner(
  ['Camber / shim', 'suspension.aCamber', 'suspension.xCamberMeasurement'],
  ['Caster', 'suspension.aCaster'],
);

/**
 * Left corners carry the name of the right one that they copy to, and right corners carry none.
 * The front bar has a name and a position in one row, while the rear bar is described by its
 * position alone.
 */
const sheet: Car['sheet'] = [
  [
    [corner('frontLeft', 'Front Left', 'frontRight'), corner('rearLeft', 'Rear Left', 'rearRight')],
    [
      block('Aero', ['aFlapFL', 'aero.aFlapF', { text: 'Gurney' }, 'aero.hGurneyF']),
      block(
        'Front',
        ...axleRows('front'),
        ['FARB / Position', { value: 'front.antiRollBar.name', suffix: 'mm' }, 'front.antiRollBar.position'],
        undertray,
      ),
      ballastsOfChassis(['Pedals', 'Seat', 'Engine']),
      block('Rear', ...axleRows('rear'), ['RARB', 'rear.antiRollBar.position'], ['Kinematics', 'rear.kinematics.name']),
      block('Rear Aero', ['NFlapR', 'aero.NFlapR']),
    ],
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  lastRow(
    block(
      'Powertrain',
      ['Preload Cold / Hot', 'powertrain.MDiffPreloadCold', 'powertrain.MDiffPreloadHot'],
      ['Ramp Drive / Coast', 'powertrain.aDiffRampDrive', 'powertrain.aDiffRampCoast'],
      ['Diff Faces', 'powertrain.NFrictionFaces', { text: 'Gear Ratios' }, 'powertrain.rDropGear'],
    ),
  ),
];

/**
 * Pairs hold the label and then the stored value, and the type of the latter matters: `Short`
 * stores the string `1`, but a Gurney that is `On` stores the number 1. In the table,
 * `ofLeftCorners` covers the left dampers, so the column for the right ones writes out
 * `frontRight` and `rearRight` itself. The front bar fills two places there and the rear bar one,
 * as in the sheet.
 */
export const TATUUS_T421: Car = {
  values: {
    ...tatuusValues,
    'powertrain.rDropGear': { unit: 'number', options: options(['Short', '1'], ['Long', '2']), roles: chiefs },
    'aero.aFlapF': { options: options(3, 5, 7) },
    'aero.hGurneyF': { unit: 'number', options: options(['Off', 0], ['On', 1]) },
    'aero.NFlapR': { options: options(...wingPositions) },
    'axle.spring.kSpring': { unit: 'lb/in', options: options(700, 900, 1000, 1100) },
    'front.antiRollBar.name': { options: options('22', '25'), roles: chiefs },
    'front.antiRollBar.position': { options: options('DISCO', 'SS', 'SM', 'SH', 'MM', 'MH', 'HH') },
    'rear.antiRollBar.position': { options: options('10', '14') },
  },
  table: {
    columns: [
      { title: 'WING / Gurney', front: ['aero.aFlapF', 'aero.hGurneyF'], rear: ['aero.NFlapR'] },
      {
        title: 'ARB',
        front: [{ value: 'front.antiRollBar.name', suffix: 'mm' }, 'front.antiRollBar.position'],
        rear: ['rear.antiRollBar.position'],
      },
      measuredRideHeights('RH'),
      ofAxles('Spring', 'spring.kSpring'),
      ofCorners('Camber', 'suspension.aCamber'),
      ofCorners('Toe', 'suspension.xToe'),
      ofLeftCorners('Damper L B/R', 'damper.NDamperBumpLS', 'damper.NDamperReboundLS'),
      {
        title: 'Damper R B/R',
        front: ['frontRight.damper.NDamperBumpLS', 'frontRight.damper.NDamperReboundLS'],
        rear: ['rearRight.damper.NDamperBumpLS', 'rearRight.damper.NDamperReboundLS'],
      },
    ],
  },
  dampers: tatuusDampers,
  sheet,
};
