/*
 * Fills the shared Zelt sheet with this car's aero block and ride height rows, and adds its own
 * flap choices and table.
 */
import type { Car, Row } from '../car.ts';
import { options, wingPositions } from '../options/options.ts';
import { block } from '../parts/block.ts';
import { chosenAntiRollBars, ofAxles, ofCorners, ofFront, ofLeftCorners } from '../parts/table-entries.ts';
import { zeltSheet, zeltValues } from '../parts/zelt.ts';

/** Each hole with its angle in degrees, from this one on. */
const flaps = (first: number) =>
  options(...wingPositions.map((hole, index) => [`${hole} - ${first + index}°`, first + index] as const));

/**
 * The end is an axle name, so `height('front')` shows `front.hRide`.
 */
const height = (end: string): Row => ['Ride/Drop Height', `${end}.hRide`];

const aero = block('Aero', ['aFlapFL / FR', 'aero.aFlapFL', 'aero.aFlapFR'], ['Wing Type', 'aero.frontFlapType']);

/**
 * The flaps store the angle and not the hole: with `flaps(20)` the first hole stores 20 and the
 * third 22, while `flaps(6)` starts the rear wing at 6. The left and right front flaps have
 * separate values, so each needs its own entry.
 */
export const ZELT318: Car = {
  values: {
    ...zeltValues,
    'aero.frontFlapType': { options: options('MDF', 'HDF') },
    'aero.aFlapFL': { options: flaps(20) },
    'aero.aFlapFR': { options: flaps(20) },
    'aero.NFlapR': { options: flaps(6) },
  },
  table: {
    columns: [
      { title: 'Wing', front: ['aero.aFlapFL', 'aero.aFlapFR'], rear: ['aero.NFlapR'] },
      ofAxles('RH', 'hRide'),
      ofLeftCorners('BS Gap', 'suspension.xBumpStopGap'),
      chosenAntiRollBars('ARB'),
      ofCorners('BLK BRK', 'brake.hBrakeDiscBlanking'),
      { title: 'BLK WAT', front: ['powertrain.hEngineBlanking.Water'] },
      ofFront('BLK OIL', 'powertrain.hEngineBlanking.Oil'),
      ofFront('BLK GBX', 'powertrain.hEngineBlanking.Gearbox'),
    ],
  },
  sheet: zeltSheet(aero, height('front'), height('rear')),
};
