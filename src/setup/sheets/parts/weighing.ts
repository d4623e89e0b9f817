import type { CarSetup } from '../../runtime/SetupContextProvider.tsx';
import { weightOf, wheelsOf } from '../../tabs/masses.ts';
import type { TableEntry } from '../car.ts';

/** Of the car as it left the garage. */
function weight(setup: CarSetup | null | undefined) {
  const wheels = wheelsOf(setup?.massOutOfGarage);
  return wheels && weightOf(wheels);
}

/** The mass of the car, and the share of its front axle. */
export const massAndDistribution: TableEntry = {
  title: 'mCar/WD',
  front: [{ text: (setup) => weight(setup)?.total.toFixed(1) }],
  rear: [
    {
      text(setup) {
        const share = weight(setup)?.rWeightF;
        return share === undefined ? undefined : (100 * share).toFixed(2);
      },
    },
  ],
};
