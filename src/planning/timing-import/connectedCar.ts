import type { ImportedCar } from './imported-cars.ts';

/** A car that was chosen by hand, and for whom. */
export interface Connection {
  contestantID: string;
  startNumber: string;
}

/** The number at the start of "7 | 123 (ABC.DEF)". */
export const rawStartNumber = (text: string) => text.split(/[\s|(]/)[0];

/** The imported car that belongs to the chosen contestant. */
export function connectedCar(
  cars: readonly ImportedCar[] = [],
  contestant: { _id: string; startNumber: string } | undefined,
  byHand: Connection | undefined,
) {
  if (!contestant) return undefined;
  const startNumber =
    byHand?.contestantID === contestant._id ? byHand.startNumber : rawStartNumber(contestant.startNumber);
  return cars.find((car) => car.startNumber === startNumber);
}
