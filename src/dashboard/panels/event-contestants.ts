/*
 * Builds table rows from an event query's answer: the season's contestants, in the season's order,
 * narrowed to those that the event lists.
 */
import type { GetEventContestantsForDashboardQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { driverName } from '../../domain/names.ts';

/** Those that take part in the event; where it names none, everybody of its season */
export function eventContestants({ event }: GetEventContestantsForDashboardQuery) {
  // Nulls are dropped first, so a list of nulls alone names nobody. An ID that the season lacks
  // gives no row.
  const ofEvent = new Set(event?.contestants?.filter(notNullish).map(({ _id }) => _id));
  return (event?.season?.contestants ?? [])
    .filter(notNullish)
    .filter(({ _id }) => ofEvent.size === 0 || ofEvent.has(_id))
    .map(({ _id, startNumber, chassisNumber, class: carClass, drivers }) => {
      const names = drivers?.filter(notNullish).map(driverName);
      return { _id, startNumber, chassisNumber, class: carClass, drivers: names?.join(', ') ?? '' };
    });
}
