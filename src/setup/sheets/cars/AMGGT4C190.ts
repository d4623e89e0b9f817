/*
 * Describes a car's setup sheet and run table as data, with choices and units in `values` and only
 * paths in the blocks and columns. It differs from a car with one damper maker in that the choice
 * of maker decides which models and adjusters are on offer. The left corners also name a partner
 * on the right to which their values can be copied. Rows and blocks shared with other cars come
 * from `parts`, so a change there shows on those sheets too.
 */
import type { Block, Car } from '../car.ts';
import { dampers, fourWay, twoWay } from '../options/dampers.ts';
import { options, steps } from '../options/options.ts';
import { carInfo, middle, powertrain } from '../parts/amgGt.ts';
import { bumpStop } from '../parts/bumpStop.ts';
import { copiedValues } from '../parts/copiedValues.ts';
import { DamperGroup } from '../parts/DamperGroup.tsx';
import { brakePressures, orZero } from '../parts/rearBrakePressure.ts';
import { ofAxles, ofCorners, ofLeftCorners } from '../parts/table-entries.ts';
import { usualWeighings } from '../parts/weighings.ts';

/**
 * The pair is a label and the value stored for it. The spring fields hold numbers, so a spring
 * outside the steps is kept as 0, and whatever reads `kSpring` has to expect a 0 that isn't a
 * rate.
 */
const other = options(['Other', 0]);
/**
 * The two spreads join into one list of 18 names, in this order, for the front and the rear
 * cylinder alike.
 */
const masterCylinders = options(
  ...['AP 14.9', 'AP 15.0', 'AP 15.9', 'AP 16.2', 'AP 16.8', 'AP 17.3', 'AP 17.8', 'AP 18.8', 'AP 19.1', 'AP 20.2'],
  ...['AP 20.6', 'AP 21.2', 'AP 21.8', 'AP 22.2', 'AP 22.4', 'AP 23.7', 'AP 23.8', 'AP 25.4'],
);
/**
 * Shared by the front and the rear disc field, so a disc added for one axle is offered on the
 * other as well.
 */
const discs = options('AP CP7384 (FA)', 'AP CP5772 (RA)', 'BREMBO 09.A027 (RA)');
/**
 * The adjusters belong to the maker: two-way for KW, four-way for Bilstein. 'Other' occurs under
 * both, so the model's name means little without its maker.
 */
const allDampers = [dampers('KW', twoWay, 'Standard', 'Other'), dampers('Bilstein', fourWay, 'Evo RT 4-way', 'Other')];

/**
 * With `to`, the block can copy its values to that corner: the shared `copiedValues` and, for this
 * car, the target pressure as well. Without it `copies` is undefined and the block offers none. A
 * value added to the rows isn't copied until its path is in that list too.
 */
const corner = (at: string, title: string, to?: string): Block => ({
  at,
  title,
  copies: to ? { to, values: [...copiedValues, 'pTyreTarget'] } : undefined,
  groups: [
    {
      rows: [
        ['Camber / shim / real', 'suspension.aCamber', 'suspension.hCamberShim', 'suspension.aCamberMeasurement'],
        ['Toe / shim / real', 'suspension.xToe', 'suspension.hToeShim', 'suspension.xToeMeasurement'],
        ['Ride Height / Regs / real', 'hRide', 'hRideRegulation', 'hRideMeasurement'],
      ],
    },
    { View: DamperGroup },
    bumpStop,
    { rows: [['Target Pressure', 'pTyreTarget']] },
    { rows: [['Brake Blanking', 'brake.rBrakeDiscBlanking']] },
  ],
});

/**
 * Only the left corners get a partner, so copying runs from left to right and never back. In the
 * second row `usualWeighings` is spread, so its entries become columns beside the one with the
 * powertrain and the car info.
 */
const sheet: Car['sheet'] = [
  [
    [corner('frontLeft', 'Front Left', 'frontRight'), corner('rearLeft', 'Rear Left', 'rearRight')],
    middle('Rear Spring / Helper'),
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  [[powertrain(['Power Level', 'powertrain.PPowerLevel']), carInfo], ...usualWeighings],
];

/**
 * A path with `axle.` covers both ends, as for the names of the anti-roll bars; their positions
 * differ from front to rear and need an entry each. The bump stop is a chosen specification rather
 * than a name, so its column spells out its cells and takes the left corner of each axle.
 */
export const AMGGT4C190: Car = {
  values: {
    'powertrain.PPowerLevel': { unit: 'kW' },
    'front.kinematics.name': { options: options('Std', ['Caster 13', 'Caster13']) },
    'axle.spring.kSpring': { options: [...steps(50, 350, 10), ...other] },
    'axle.spring.kHelperSpring': { options: [...steps(10, 100, 10), ...other] },
    'axle.antiRollBar.name': { options: options('Standard', 'Other') },
    'front.antiRollBar.position': {
      options: options('Soft-Soft', 'Soft-Hard', 'Hard-Soft', 'Hard-Hard', 'Disconnected'),
    },
    'rear.antiRollBar.position': { options: options('Soft', 'Medium', 'Hard', 'Disconnected') },
    'brakeSystem.masterCylinderFSpec': { options: masterCylinders },
    'brakeSystem.masterCylinderRSpec': { options: masterCylinders },
    // The discs stand where the maker of the pads has its place.
    'brakeSystem.brakePadFManufacturer': { options: discs },
    'brakeSystem.brakePadRManufacturer': { options: discs },
    'brakeSystem.rBrakeF': { decimals: 1 },
    'aero.aeroPackage': { options: options('Standard', 'GT4', 'SP8T', 'TS', 'GT2', 'Other') },
  },
  dampers: { front: allDampers, rear: allDampers },
  table: {
    columns: [
      ofCorners('RH [mm]', 'hRide'),
      ofCorners('Camber [°]', 'suspension.aCamber'),
      ofCorners('Toe [mm]', 'suspension.xToe'),
      ofAxles('Spring', 'spring.kSpring'),
      ofAxles('ARB', 'antiRollBar.name'),
      ofAxles('Position', 'antiRollBar.position'),
      {
        title: 'BumpStop',
        front: [{ specification: 'frontLeft.bumpStop.specification' }],
        rear: [{ specification: 'rearLeft.bumpStop.specification' }],
      },
      ofLeftCorners('Gap [mm]', 'suspension.xBumpStopGap'),
      {
        title: 'Splitter / Wing',
        front: ['aero.aSplitterF', 'aero.hSplitterF'],
        rear: ['aero.aFlapR', 'aero.aeroPackage'],
      },
      { title: 'Brake Balance', front: ['brakeSystem.rBrakeF'], rear: [{ text: orZero(brakePressures) }] },
    ],
  },
  sheet,
};
