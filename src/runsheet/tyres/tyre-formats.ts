/*
 * Derives from a block's settings the unit and decimals of each kind of tyre value, and the number
 * of tread points. The rows get the result as their formats and pass its entries to their cells.
 */
import type { TypedUnit } from '../../domain/units.ts';
import type { BlockOf } from '../blocks/run-sheet-style.ts';

export interface TyreFormat {
  typedUnit: TypedUnit;
  limitDecimals: number;
}

/** Units and decimals of the block's values. An empty unit is none. */
export function tyreFormats(block: BlockOf<'TyreTableBlock'>) {
  const { standardTyrePressureBox: pressureBox, standardTyreTempBox: temperatureBox, staggerSettings } = block;
  // Without a unit a length is in millimetres. Mileage brings its own fallback of kilometres and
  // so doesn't get here without one.
  const length = (unit: typeof block.mileageUnit, limitDecimals: number): TyreFormat => ({
    typedUnit: { type: 'LENGTH', unit: unit || 'MILLIMETRES' },
    limitDecimals,
  });
  // Units fall back with || so that an empty text counts as missing, decimals with ?? so that a
  // setting of 0 is kept.
  return {
    pressure: {
      typedUnit: { type: 'PRESSURE', unit: block.pressureUnit || pressureBox?.unit || 'BAR' },
      limitDecimals: pressureBox?.decimalPlaces ?? 2,
    },
    temperature: {
      typedUnit: { type: 'TEMPERATURE', unit: block.temperatureUnit || temperatureBox?.unit || 'CELSIUS' },
      limitDecimals: temperatureBox?.decimalPlaces ?? 2,
    },
    mileage: length(block.mileageUnit || 'KILOMETRES', 1),
    tread: length('MILLIMETRES', 2),
    wear: length(block.treadDepthUnit, 1),
    stagger: length(staggerSettings?.unit ?? null, staggerSettings?.decimals ?? 0),
  } satisfies Record<string, TyreFormat>;
}

export type TyreFormats = ReturnType<typeof tyreFormats>;

const STANDARD_POINTS = 3;

/** How many points of each tyre's tread the block has. */
export function treadPointsOf({ tyreTreadDepthMeasurements: points }: BlockOf<'TyreTableBlock'>): number {
  // A setting of 0 is valid and gives no points. Missing, negative or fractional ones, such as
  // 2.5, give 3.
  return Number.isInteger(points) && Number(points) >= 0 ? Number(points) : STANDARD_POINTS;
}
