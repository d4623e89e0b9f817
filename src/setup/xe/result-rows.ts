/*
 * Turns the numbers of a finished calculation into rows of text for a table: a short list for
 * decisions and a long one with the intermediate steps. Both lists are built by the same helpers,
 * which scale a number, round it and put it in the column for front, rear or the whole car.
 * Nothing is calculated here beyond that scaling. The order of the entries is the order of the
 * rows.
 */
import type { Axles, Calculation } from './calculate.ts';

/** The name of a result, and its texts for front, rear and the whole car. */
export type ResultRow = readonly [label: string, front: string, rear: string, total?: string];

interface Format {
  /**
   * Counted after the factor is applied, so it describes the unit that is shown and not the one
   * that is stored.
   */
  decimals: number;
  /** 1000 for m in mm, 100 for a share in per cent. */
  factor?: number;
}

/**
 * Scaling comes before rounding, or the digits would be lost: 0.36175 with factor 1000 and 0
 * decimals gives "362", whereas rounding first would give "0". A NaN comes out as the text "NaN".
 */
const text = (value: number, { decimals, factor = 1 }: Format) => (value * factor).toFixed(decimals);

/**
 * The total is compared with undefined and not tested for truthiness, so that a total of 0 still
 * gets its text. Results without a total leave the last place undefined.
 */
const axles = (label: string, { F, R, Total }: Axles & { Total?: number }, format: Format): ResultRow => [
  label,
  text(F, format),
  text(R, format),
  Total === undefined ? undefined : text(Total, format),
];

/**
 * For a value that belongs to the car and not to an axle. It stands in the front column, the rear
 * stays blank and there is no total.
 */
const one = (label: string, value: number, decimals: number): ResultRow => [label, text(value, { decimals }), ''];

/** What decides about the setup. */
export const summaryRows = (result: Calculation, gLatPeak: number): ResultRow[] => [
  axles('Ride Height [mm]', result.hRide, { decimals: 0, factor: 1000 }),
  axles(`Suspension Travel @ ${gLatPeak} g [mm]`, result.xSpring1, { decimals: 2 }),
  axles('Roll Moment Distribution [%]', result.rRoll, { decimals: 2, factor: 100 }),
  axles('Rate Switch From Static [mm]', result.xRateSwitchPointStatic, { decimals: 1 }),
  axles('Rate Switch Margin [mm]', result.xRateSwitchMargin, { decimals: 1 }),
  axles('Rate Switch Margin [%]', result.rRateSwitchMargin, { decimals: 2, factor: 100 }),
  axles('Damper Ride Zone Compression', result.xDamperRideCompression, { decimals: 1 }),
  axles('Damper Ride Zone Rebound', result.xDamperRideRebound, { decimals: 1 }),
];

/**
 * The peak acceleration goes into labels alone, so it has to be the one that the result was
 * calculated with. Some figures recur from the summary in another unit: a ride height of 0.36175
 * reads 362 there and 0.362 here. 'Roll Stiffness' labels two different rows, one by axle and one
 * for the tyres, so a label can't serve as a unique key. Rows with words in their cells are
 * written out by hand, because the helpers format bare numbers.
 */
export const detailRows = (result: Calculation, gLatPeak: number): ResultRow[] => [
  ['Sprung Mass:', String(result.mCarSprung), ''],
  axles('a/b: ', result.xCoG, { decimals: 2 }),
  axles('Wheel Rate (excl tyres): ', result.kHeaveBody, { decimals: 0 }),
  axles('Ride Rate', result.kHeave, { decimals: 0 }),
  one('CoG Height', result.hCoG, 3),
  one('Pitch Moment', result.MPitchTotal, 1),
  one('Roll Moment', result.MRollTotal, 1),
  ['Tyre Pitch', `Stiffness: ${result.kTyrePitch.toFixed(0)}`, `Angle: ${result.aTyrePitch.toFixed(2)}`],
  ['Sprung Pitch', `Moment: ${result.MPitchBody.toFixed(0)}`, `Stiffness: ${result.kPitchBody.toFixed(0)}`],
  axles('Roll Stiffness', result.kRoll, { decimals: 0 }),
  axles('Side Force @0.1g', result.FLat01, { decimals: 0 }),
  axles('Sprung Roll Moment', result.MRollBody, { decimals: 0 }),
  ['Roll', `Angle: ${result.aRoll01.toFixed(3)}`, `Compliance: ${result.dgRollBody.toFixed(2)}`],
  axles(`Wheel Travel @ ${gLatPeak}g`, result.xWheel1, { decimals: 2 }),
  axles(`Suspension Travel @ ${gLatPeak}g`, result.xSpring1, { decimals: 2 }),
  one('Roll Stiffness', result.kRollTyre, 2),
  one('Roll Compliance (Tyres)', result.dgRollTyre, 3),
  one('Roll Compliance (incl. Tyres)', result.dgRollTotal, 3),
  axles('Sprung Weight Transfer', result.dFzLatSprung, { decimals: 1 }),
  axles('Mechanical Weight Transfer', result.dFzLatMechanical, { decimals: 2 }),
  axles('Weight Transfer', result.dFzLat, { decimals: 1 }),
  axles('Roll Moment Distribution', result.rRoll, { decimals: 2, factor: 100 }),
  axles('Mech/Sprung Distribution', result.rRollMechanical, { decimals: 2, factor: 100 }),
  axles('WT/Axle', result.rTLLTDWD, { decimals: 2 }),
  axles('Total Preload [mm]', result.xPreload, { decimals: 3, factor: 1000 }),
  axles('Ride Height', result.hRide, { decimals: 3 }),
  axles('Preload Force', result.FPreload, { decimals: 0 }),
  axles('Preload Force Hub', result.FPreloadHub, { decimals: 0 }),
  axles('Tender Installed Deflection', result.xTenderDelta, { decimals: 2 }),
  axles('Tender Installed Length', result.xTender, { decimals: 1 }),
  axles('Mass Force', result.FMass, { decimals: 0 }),
  axles('Spring Displacement @RH', result.xSpringTotal, { decimals: 1, factor: 1000 }),
  axles('Deflection from FD @RH', result.xSpringFullDroop, { decimals: 1, factor: 1000 }),
  axles('Crossover Travel', result.xCrossOver, { decimals: 1 }),
  axles('Rate Switch Point (mm)', result.xRateSwitchPoint, { decimals: 1 }),
  axles('Rate Switch From Static (mm)', result.xRateSwitchPointStatic, { decimals: 1 }),
  axles('Rate Switch Margin (mm)', result.xRateSwitchMargin, { decimals: 1 }),
  axles('Rate Switch Margin (%)', result.rRateSwitchMargin, { decimals: 2, factor: 100 }),
  axles('Damper Ride Zone Compression', result.xDamperRideCompression, { decimals: 1 }),
  axles('Damper Ride Zone Rebound', result.xDamperRideRebound, { decimals: 1 }),
  axles('1g long travel used', result.xDamper01, { decimals: 1 }),
  axles(`Total travel from FD under ${gLatPeak}g`, result.xDamper01Total, { decimals: 1 }),
];
