/*
 * Runs setups through setupInputOf, calculate and the result rows, and compares them with figures
 * worked out by hand. One reference car serves for most cases; the others leave out parts of it,
 * or change a single input, to show what falls back to a default and what becomes NaN.
 */
import { expect, test } from 'vitest';
import { type Calculation, calculate } from './calculate.ts';
import { setupInputOf, startingInput } from './inputs.ts';
import { detailRows, summaryRows } from './result-rows.ts';

/**
 * Lengths are in m and the rate in N/m. With the front preload below, the spring is pressed
 * together by 0.6346 - 0.629 = 0.0056, and 0.0056 * 78800 gives the 441.28 N expected as FPreload.
 */
const specification = { name: '43', kSpring: 78_800, xFree: 0.6346 };
const car = {
  front: { xSpringPreload: 0.629, xSecondSpringTransition: 0.076, specification },
  rear: { xSpringPreload: 0.63, xSecondSpringTransition: 0.071, specification },
};
/**
 * Spread in the same order as in XeCalculationBlock: changes replace the starting values, and what
 * follows from the setup wins over both.
 */
const resultOf = (setup: Parameters<typeof setupInputOf>[0], changes = {}) =>
  calculate({ ...startingInput, ...changes, ...setupInputOf(setup) });

/** Worked out by hand; a single figure, or those of front, rear and the whole car. */
const worked: [keyof Calculation, ...number[]][] = [
  ['mCarSprung', 1573],
  ['xCoG', 1.608536, 1.392464],
  ['kHeaveBody', 27266.4, 27266.4],
  ['kHeave', 49530.9, 49530.9],
  ['xPreload', 0.0056, 0.0046],
  ['hRide', 0.36245, 0.35042],
  ['hCoG', 0.7212],
  ['MPitchTotal', 13472.3],
  ['kTyrePitch', 42659.8],
  ['aTyrePitch', 0.3158],
  ['kPitchBody', 3912.9],
  ['kRoll', 935.67, 935.67],
  ['aRoll01', 4.1746],
  ['xWheel1', 79.38, 79.38],
  ['xSpring1', 46.69, 46.69],
  ['dgRollTotal', 4.9017],
  ['dFzLat', 3294.2, 3499.7, 6793.9],
  ['rRoll', 0.48488, 0.51512],
  ['rRollMechanical', 0.5, 0.5],
  ['FPreload', 441.28, 362.48],
  ['xTender', 147.42, 148.24],
  ['xSpringTotal', 0.071396, 0.084789],
  ['xCrossOver', 84.09, 89.91],
  ['xRateSwitchPoint', 102.76, 109.87],
  ['xRateSwitchPointStatic', 31.37, 25.08],
  ['xRateSwitchMargin', -15.33, -21.61],
  ['rRateSwitchMargin', 0.3283, 0.4628],
  ['xDamperRideCompression', 27, 51.83],
  ['xDamperRideRebound', 22.2, 54.43],
  ['xDamper01', 66.61, 57.66],
  ['xDamper01Total', 138, 27.13],
];

test.each(worked)('%s of the reference car', (name, ...expected) => {
  const result = resultOf(car)[name];
  // Object.values keeps the order F, R, Total in which the results are built, so each figure meets
  // its expected one by index.
  const figures = typeof result === 'number' ? [result] : Object.values(result);
  for (const [index, figure] of expected.entries()) {
    // The tolerance follows from how the expected figure is written: 27 allows 0.6, and 0.36245,
    // with five decimals, allows 0.000006. That is slightly more than half of the last place, to
    // leave room for rounding by hand.
    const decimals = String(figure).split('.')[1]?.length ?? 0;
    expect(Math.abs(figures[index] - figure)).toBeLessThanOrEqual(0.6 * 10 ** -Math.min(decimals, 6));
  }
});

test('twice the acceleration takes twice the travel at both ends', () => {
  // The pitch angle itself doesn't depend on gLongRef, which enters the travel as a plain factor;
  // hence exactly twice.
  const [once, twice] = [1, 2].map((gLongRef) => resultOf(car, { gLongRef }).xDamper01);
  expect(twice.F / once.F).toBeCloseTo(2);
  expect(twice.R / once.R).toBeCloseTo(2);
});

test('a setup without figures is the reference car', () => {
  // Without any figures, mass, tender rate, crossover and preload all come from defaults.
  const { mCar, xPreload, kHeaveTender, xCross } = setupInputOf({});
  expect(mCar).toBe(1905);
  expect(kHeaveTender).toEqual({ F: 96.3, R: 96.3 });
  expect(xCross.F).toBeCloseTo(76);
  expect(xPreload.F).toBeCloseTo(0.6297);
  // The weighed total replaces the default mass, and the main ballast is added on top: 1800 + 12 =
  // 1812.
  expect(setupInputOf({ masses: { mCarTotal: 1800 } }).mCar).toBe(1800);
  expect(setupInputOf({ masses: { mCarTotal: 1800 }, mainBallast: 12 }).mCar).toBe(1812);
  // The default preload presses the front spring by 0.6346 - 0.6297 = 0.0049, which is the
  // reference itself. The difference is 0, so the car stands at its reference ride height.
  const withoutPreload = resultOf({ front: { specification }, rear: { specification } });
  expect(withoutPreload.hRide.F).toBeCloseTo(0.36175);
  expect(withoutPreload.hRide.R).toBeCloseTo(0.34872);
});

test('a spring that nobody has measured leaves empty only what follows from its tender spring', () => {
  // Only the name differs from the reference spring. The tender rate depends on it, while the ride
  // height comes from the main rate and the free length, and so stays a number.
  const other = { specification: { ...specification, name: 'Main 140' } };
  const result = resultOf({ front: other, rear: { specification } });
  expect(result.xRateSwitchPoint).toEqual({ F: Number.NaN, R: expect.any(Number) });
  expect(result.hRide.F).toBeCloseTo(0.36175);
});

test('results as they are read', () => {
  // Heights turn from m into whole mm, 0.36245 to '362', and shares into percent, 0.48488 to
  // '48.49'. The third place is undefined where a result has no total.
  const result = resultOf(car);
  expect(summaryRows(result, 1.1).slice(0, 3)).toEqual([
    ['Ride Height [mm]', '362', '350', undefined],
    ['Suspension Travel @ 1.1 g [mm]', '46.69', '46.69', undefined],
    ['Roll Moment Distribution [%]', '48.49', '51.51', undefined],
  ]);
  expect(detailRows(result, 1.1).at(-1)?.[0]).toBe('Total travel from FD under 1.1g');
  // With no spring specification at all the ride height can't be worked out, and NaN is shown as
  // it is instead of a default.
  expect(summaryRows(resultOf({}), 1.1)[0]).toEqual(['Ride Height [mm]', 'NaN', 'NaN', undefined]);
});
