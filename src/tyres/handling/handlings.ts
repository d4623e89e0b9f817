import { sortBy } from 'es-toolkit';
import type { GetTyreHandlingsForTyrePageQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { type Instant, millisecondsOf } from '../../domain/zones.ts';

/** What somebody has done to a tyre or measured on it. */
export type TyreHandling = NonNullable<NonNullable<GetTyreHandlingsForTyrePageQuery['tyreHandlingsForTyreId']>[number]>;

/** What has no time is of this moment. */
export const timeOrNow = (instant: Instant) => millisecondsOf(instant) || Date.now();

/** Oldest first. */
export const handlingsIn = onceFor(({ tyreHandlingsForTyreId }: GetTyreHandlingsForTyrePageQuery) =>
  sortBy(tyreHandlingsForTyreId?.filter(notNullish) ?? [], [({ handledAt }) => timeOrNow(handledAt)]),
);

export const hasWear = ({ wearMeasurements }: TyreHandling) => !!wearMeasurements?.some(notNullish);

/** The last depths (m) and the last weight (kg), which may be of different days. */
export function latestStatus(handlings: readonly TyreHandling[]) {
  return {
    depths: handlings.findLast(hasWear)?.wearMeasurements ?? [],
    weight: handlings.findLast(({ tyreWeight }) => notNullish(tyreWeight))?.tyreWeight,
  };
}
