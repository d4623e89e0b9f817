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

/** Do all four wheels have a value? Only then does anything follow from them. */
export const isWeighed = ({ mCarFL, mCarFR, mCarRL, mCarRR }: CarMass) =>
  [mCarFL, mCarFR, mCarRL, mCarRR].every((mass) => (mass ?? '') !== '');

/** kg on one diagonal. Some servers keep the mass itself, others its share of the car: no diagonal weighs under 1 kg. */
export const crossMass = ({ rCarCross, mCarTotal }: CarMass): Figure =>
  rCarCross && mCarTotal && rCarCross <= 1 ? rCarCross * mCarTotal : rCarCross;
