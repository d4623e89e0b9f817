import { sum } from 'es-toolkit';
import type { Wheels } from '../../../tabs/masses.ts';

/** Each wheel keeps its share. Of a car that was never weighed each carries a quarter. No car weighs nothing. */
export function withTotal(wheels: Wheels, total: number): Wheels | undefined {
  if (total <= 0) return undefined;
  const before = sum(wheels);
  return wheels.map((mass) => (before ? (mass * total) / before : total / 4)) as unknown as Wheels;
}

/**
 * The front carries this share of the car, and left and right differ as before. Without a mass there is none to share,
 * and no axle carries all of it.
 */
export function withFrontShare(wheels: Wheels, share: number): Wheels | undefined {
  const total = sum(wheels);
  if (!total || share <= 0 || share >= 1) return undefined;
  const axle = (masses: readonly number[], mass: number) => {
    const before = sum(masses);
    return masses.map((one) => (before ? (one * mass) / before : mass / 2));
  };
  const front = axle(wheels.slice(0, 2), total * share);
  return [...front, ...axle(wheels.slice(2), total * (1 - share))] as unknown as Wheels;
}
