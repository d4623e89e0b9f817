/*
 * Tells what else changes in a setup when one value is typed: a corner's ride height gives the
 * axle's mean and the drops, an axle's height goes to both its corners, a measured caster gets an
 * offset, and a pinion selects a steering ratio.
 */
import { atAxles, atCorners, cornersOf, degrees, from, meanOfAxle, type Rules } from './rule.ts';

/** Metres from which a ride height is subtracted for the drop. */
const reference = { front: 0.1197, rear: 0.165 };
const casterOffset = { front: degrees(7.5), rear: degrees(10.73) };
const steeringRatios: Record<string, number> = { '6T': 14.7, '7T': 12.6 };

export const F319: Rules = {
  ...atCorners('hRide', ({ corner, partner, axle }, height, setup) => {
    // The setup holds the typed height already, so only the partner is read from it: 0.04 beside
    // 0.03 gives 0.035, and a front drop of 0.1197 - 0.035 = 0.0847.
    const mean = meanOfAxle(height, setup[partner]?.hRide);
    const dropOf = (value: number) => reference[axle] - value;
    return {
      [`${axle}.hRide`]: mean,
      [`${axle}.hRideMeasurement`]: from(mean, dropOf),
      [`${corner}.hRideMeasurement`]: from(height, dropOf),
    };
  }),
  ...atAxles('hRide', (axle, height) => {
    const drop = from(height, (value) => reference[axle] - value);
    const ofCorners = cornersOf(axle).flatMap(({ corner }) => [
      [`${corner}.hRide`, height],
      [`${corner}.hRideMeasurement`, drop],
    ]);
    return { [`${axle}.hRideMeasurement`]: drop, ...Object.fromEntries(ofCorners) };
  }),
  ...atCorners('suspension.aCasterMeasurement', ({ corner, axle }, measured) => ({
    [`${corner}.suspension.aCaster`]: from(measured, (value) => value + casterOffset[axle]),
  })),
  'steering.steeringPinion': (pinion) => ({ 'steering.rSteerF': pinion ? (steeringRatios[pinion] ?? 11) : null }),
};
