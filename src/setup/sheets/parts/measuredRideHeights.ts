import type { CarSetup } from '../../runtime/SetupContextProvider.tsx';
import type { TableEntry } from '../car.ts';

type Axle = 'front' | 'rear';

/** Metres. The front is measured from the floor, the rear from the body. */
export const heightOf = { front: (measured: number) => measured - 0.079, rear: (measured: number) => 0.18 - measured };

/** Is the car lower than its regulations allow, as it was measured? */
export const isTooLow = (axle: Axle) => (setup: CarSetup | null | undefined) => {
  const { hRideMeasurement: measured, hRideRegulation: least } = setup?.[axle] ?? {};
  if (typeof measured !== 'number' || typeof least !== 'number') return false;
  // A micrometre is none.
  return heightOf[axle](measured) < least - 1e-6;
};

/** The ride heights of both axles, red below what the regulations allow. */
export const measuredRideHeights = (title: string): TableEntry => ({
  title,
  front: [{ value: 'front.hRide', warns: isTooLow('front') }],
  rear: [{ value: 'rear.hRide', warns: isTooLow('rear') }],
});
