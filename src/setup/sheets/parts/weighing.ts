import type { CarSetup } from '../../runtime/SetupContextProvider.tsx';
import { isWeighed } from '../../tabs/masses.ts';
import type { TableEntry } from '../car.ts';

type Setup = CarSetup | null | undefined;

/** Kilograms on the four wheels as the car left the garage; nothing while one of them is missing. */
function wheels(setup: Setup): readonly number[] | undefined {
  const mass = setup?.massOutOfGarage;
  return mass && isWeighed(mass) ? [mass.mCarFL, mass.mCarFR, mass.mCarRL, mass.mCarRR].map(Number) : undefined;
}

const sum = (masses: readonly number[]) => masses.reduce((total, mass) => total + mass, 0);

/** The mass of the car, and the share of its front axle. */
export const massAndDistribution: TableEntry = {
  title: 'mCar/WD',
  front: [{ text: (setup) => wheels(setup) && sum(wheels(setup) ?? []).toFixed(1) }],
  rear: [
    {
      text(setup) {
        const masses = wheels(setup);
        const total = masses && sum(masses);
        return total ? ((100 * sum(masses.slice(0, 2))) / total).toFixed(2) : undefined;
      },
    },
  ],
};
