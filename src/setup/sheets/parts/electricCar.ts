/*
 * Supplies what sheets of electric cars have in common: table rows, a block for the pedals, the
 * last row, and the choices and units of some values. `electricCarRows` and `lastRow` are frames
 * with a fixed beginning and end, into which the caller puts the rows that differ. Rows and
 * `electricCarValues` meet only through the path of a value, so a path has to be spelled the same
 * in both.
 */
import type { Block, CarValues, Row, SheetRow, TableEntry } from '../car.ts';
import { options } from '../options/options.ts';
import { block } from './block.ts';
import { ofFront } from './table-entries.ts';
import { massAndDistribution } from './weighing.ts';
import { usualWeighings } from './weighings.ts';

/**
 * The two sides needn't be axles: "Flap L/R" puts the left flap under `front` and the right one
 * under `rear`.
 */
const pair = (title: string, left: string, right: string): TableEntry => ({ title, front: [left], rear: [right] });

/** What the tables of the electric single-seaters begin and end with. Between them stand springs and anti-roll bars. */
export const electricCarRows = (between: readonly TableEntry[]): readonly TableEntry[] => [
  pair('FRH/RRH [mm]', 'front.hRide', 'rear.hRide'),
  pair('Flap L/R', 'aero.aFlapFL', 'aero.aFlapFR'),
  pair('Blank L/R [%]', 'frontLeft.brake.rBrakeDiscBlanking', 'frontRight.brake.rBrakeDiscBlanking'),
  ...between,
  pair('aCamberF [°]', 'frontLeft.suspension.aCamber', 'frontRight.suspension.aCamber'),
  pair('aCamberR [°]', 'rearLeft.suspension.aCamber', 'rearRight.suspension.aCamber'),
  ofFront('Diff PL [Nm]', 'powertrain.MDiffPreloadCold'),
  massAndDistribution,
  // A setup has no place for it.
  ofFront('OSUS', { text: '-' }),
];

/**
 * Only the title varies. The positions to choose from and the unit of the second field come from
 * `electricCarValues`.
 */
export const pedals = (title: string): Block =>
  block(title, ['Brake Pedal', 'brakeSystem.brakePedalPosition', 'brakeSystem.rBrakePedal']);

const plain = (value: string) => ({ value, suffix: '' });

/** The last row of the sheet: powertrain, parts and weighings. */
export const lastRow = (blanking: string, ...rows: readonly Row[]): SheetRow => [
  [
    block(
      'Powertrain',
      [blanking, plain('powertrain.hEngineBlanking.main'), plain('powertrain.hGearboxBlanking.main')],
      ...rows,
      ['Diff Preload Cold / Hot', 'powertrain.MDiffPreloadCold', 'powertrain.MDiffPreloadHot'],
    ),
    block(
      'Car Info',
      ['Engine ID', 'info.engineID'],
      ['Gearbox ID', 'info.gearboxID'],
      ['Inverter ID', 'info.inverterID'],
      ['Driveshaft ID', 'info.driveshaftID'],
      ['Battery ID', 'info.batteryID'],
    ),
  ],
  ...usualWeighings,
];

/**
 * A flap of 0 is a choice with the number 0 as its value, not an empty one.
 */
export const electricCarValues: CarValues = {
  'aero.aFlapFL': { options: options(0, 15, 20) },
  'aero.aFlapFR': { options: options(0, 15, 20) },
  'front.kinematics.name': { options: options('Standard') },
  'brakeSystem.brakePedalPosition': { options: options('Top', 'Middle', 'Bottom') },
  'brakeSystem.rBrakePedal': { unit: 'number' },
};
