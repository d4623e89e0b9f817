/*
 * Turns a saved setup, which may have gaps, into the complete input of the calculation. Values
 * that are missing or 0 are replaced by those of a reference car, and lengths, masses and rates
 * pass through axle by axle. The rates of the main and tender springs aren't read from the setup:
 * the spring's name selects them from a table. The constants for the person's own input stand
 * beside it as a starting point.
 */
import { type Axles, type PersonInput, referencePreload, type SetupInput } from './calculate.ts';

export const startingInput: PersonInput = {
  mUnsprung: { F: 156, R: 176 },
  rHeave: { F: 1.7, R: 1.7 },
  kTyre: { F: 270_000, R: 270_000 },
  hRoll: { F: 0.303, R: 0.303 },
  hPitch: 0.119,
  gLongRef: 1,
  gLatRef: 1,
  gLatPeak: 1.1,
  xTravel: { F: 0.246, R: 0.253 },
};

/** N/mm, by the name of the spring's specification. */
const heaveSpringRates: Record<string, { main: number; tender: number } | undefined> = {
  43: { main: 78.8, tender: 96.3 },
  45: { main: 78.8, tender: 105 },
  46: { main: 87.6, tender: 96.3 },
  48: { main: 87.6, tender: 105 },
};

type Figure = number | null | undefined;

interface Spring {
  xSpringPreload?: Figure;
  xSecondSpringTransition?: Figure;
  specification?: { name?: string | null; kSpring?: Figure; xFree?: Figure } | object | null;
}

/** What the calculation reads of a setup. The left springs stand for their axles. */
interface XeSetup {
  front?: Spring | null;
  rear?: Spring | null;
  masses?: { mCarTotal?: Figure; rWeightF?: Figure } | null;
  mainBallast?: Figure;
  measurements?: { xWheelbase?: Figure; xTrackFront?: Figure; xTrackRear?: Figure } | null;
}

/**
 * The test is for truthiness, so 0 and NaN are replaced just like null. Each axle falls back
 * alone: F = 0 and R = 0.07 with 0.076 and 0.071 instead gives 0.076 and 0.07.
 */
const axles = (F: Figure, R: Figure, instead: Axles): Axles => ({ F: F || instead.F, R: R || instead.R });
const specificationOf = (
  spring: Spring | null | undefined,
): { name?: string | null; kSpring?: Figure; xFree?: Figure } => spring?.specification ?? {};

/** What the setup doesn't hold yet, or holds as 0, has the values of the reference car. */
export function setupInputOf({ front, rear, masses, mainBallast, measurements }: XeSetup): SetupInput {
  const [specF, specR] = [specificationOf(front), specificationOf(rear)];
  // Nobody knows the rates of another spring, so what follows from them stays empty.
  const unknown = { main: Number.NaN, tender: Number.NaN };
  // A spring without a name counts as '43'. A name outside the table gives NaN, which carries
  // through arithmetic instead of passing for a real rate.
  const [ratesF, ratesR] = [specF, specR].map(({ name }) => heaveSpringRates[name || '43'] ?? unknown);
  // Needed before the result is built, because a missing preload is derived from this free length
  // minus the reference preload of the same axle.
  const xSpringFree = axles(specF.xFree, specR.xFree, { F: 0.6346, R: 0.6346 });
  // Held in metres like its fallbacks and multiplied by 1000 below, so 0.076 goes out as 76.
  const xCross = axles(front?.xSecondSpringTransition, rear?.xSecondSpringTransition, { F: 0.076, R: 0.071 });
  return {
    mCar: (masses?.mCarTotal ?? 0) + (mainBallast ?? 0) || 1905,
    rWeightF: masses?.rWeightF || 0.464,
    xWheelbase: measurements?.xWheelbase || 3.001,
    xTrack: axles(measurements?.xTrackFront, measurements?.xTrackRear, { F: 1.983, R: 1.983 }),
    kHeave: axles(specF.kSpring, specR.kSpring, { F: 0, R: 0 }),
    kHeaveMain: { F: ratesF.main, R: ratesR.main },
    kHeaveTender: { F: ratesF.tender, R: ratesR.tender },
    xSpringFree,
    xPreload: axles(front?.xSpringPreload, rear?.xSpringPreload, {
      F: xSpringFree.F - referencePreload.F,
      R: xSpringFree.R - referencePreload.R,
    }),
    xCross: { F: xCross.F * 1000, R: xCross.R * 1000 },
    hRide: { F: 0.36175, R: 0.34872 },
  };
}
