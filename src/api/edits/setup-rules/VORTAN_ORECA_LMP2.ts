/*
 * Turns a typed corner height into the axle's mean and the corner's measurement, a toe angle into
 * a length, a front camber shim into a camber, and a gearbox grid into six gear ratios.
 */
import { atCorners, degrees, from, meanOfAxle, type Rules } from './rule.ts';

/** Metres from which a ride height is subtracted for its measurement. */
const reference = { front: 0.1855, rear: 0.306 };

/** First to sixth gear. */
const grids: Record<string, readonly number[]> = {
  LS: [13 / 37, 15 / 33, 16 / 31, 18 / 31, 17 / 26, 20 / 27],
  HS: [13 / 37, 15 / 33, 16 / 30, 16 / 26, 19 / 27, 22 / 28],
  LM: [13 / 37, 15 / 33, 16 / 30, 19 / 30, 20 / 27, 23 / 27],
  HS2: [13 / 37, 15 / 33, 16 / 30, 16 / 26, 19 / 27, 21 / 26],
};
/**
 * An empty or unlisted grid sets all six gears to 0, not to null, so the ratios of the grid before
 * it don't stay.
 */
const unknownGrid = [0, 0, 0, 0, 0, 0];

/**
 * The shim rule exists for the front corners only; a rear shim changes nothing.
 */
export const VORTAN_ORECA_LMP2: Rules = {
  ...atCorners('hRide', ({ corner, partner, axle }, height, setup) => ({
    [`${axle}.hRide`]: meanOfAxle(height, setup[partner]?.hRide),
    [`${corner}.hRideMeasurement`]: from(height, (value) => reference[axle] - value),
  })),
  ...atCorners('suspension.aToe', ({ corner }, toe) => ({
    [`${corner}.suspension.xToeMeasurement`]: from(toe, (value) => Math.tan(value) * 0.4),
  })),
  ...atCorners(
    'suspension.aCamberShim',
    ({ corner }, shim) => ({
      [`${corner}.suspension.aCamber`]: from(shim, (value) => -value - degrees(0.2)),
    }),
    'front',
  ),
  'powertrain.gearboxGridType': (grid) =>
    Object.fromEntries(
      (grids[grid] ?? unknownGrid).map((ratio, index) => [`powertrain.rGearRatios.gear${index + 1}`, ratio]),
    ),
};
