type Figure = number | null | undefined;

/** What was weighed at one occasion, in kg, and the shares that follow from it. */
export interface CarMass {
  mCarFL?: Figure;
  mCarFR?: Figure;
  mCarRL?: Figure;
  mCarRR?: Figure;
  mCarTotal?: Figure;
  rCarCross?: Figure;
  rWeightF?: Figure;
}

/** Kilograms on the wheels: front left, front right, rear left, rear right. */
export type Wheels = readonly [number, number, number, number];

/** Do all four wheels have a value? Only then does anything follow from them. */
export const isWeighed = ({ mCarFL, mCarFR, mCarRL, mCarRR }: CarMass) =>
  [mCarFL, mCarFR, mCarRL, mCarRR].every((mass) => (mass ?? '') !== '');

/** Nothing until all four have been weighed. */
export const wheelsOf = (mass: CarMass | null | undefined) =>
  mass && isWeighed(mass)
    ? ([mass.mCarFL, mass.mCarFR, mass.mCarRL, mass.mCarRR].map(Number) as unknown as Wheels)
    : undefined;

/** The mass of the car, and the share of its front axle. Where there is no mass, there is none to share. */
export function weightOf([fl, fr, rl, rr]: Wheels) {
  const total = fl + fr + rl + rr;
  return { total, rWeightF: total ? (fl + fr) / total : undefined };
}

/** Is the car lighter than the rules allow? Nothing that wasn't weighed is, and no sum is exact to the milligram. */
export const isTooLight = (total: Figure, least: Figure) => !!total && !!least && total < least - 1e-6;

/** kg on one diagonal. Some servers keep the mass itself, others its share of the car: no diagonal weighs under 1 kg. */
export const crossMass = ({ rCarCross, mCarTotal }: CarMass): Figure =>
  rCarCross && mCarTotal && rCarCross <= 1 ? rCarCross * mCarTotal : rCarCross;
