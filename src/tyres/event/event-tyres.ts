import type { GetDataForTyresForEventTyreTableQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { sortByName } from '../../domain/sorting.ts';
import { looseTyresOf } from '../fields/looseTyresOf.ts';

type Answer = GetDataForTyresForEventTyreTableQuery;
type Items<Name extends keyof Answer> = NonNullable<NonNullable<Answer[Name]>['items']>[number];
export type EventTyreSet = NonNullable<Items<'tyreSets'>>;
type Tyre = NonNullable<Items<'tyres'>>;
export type EventTyre = Tyre & {
  /** It isn't in the contestant's season pool. */
  isOnlyEvent: boolean;
};

// A tyre that has not changed stays the same object, so that the grid leaves its row alone.
const withFlag = {
  pool: onceFor((tyre: Tyre): EventTyre => ({ ...tyre, isOnlyEvent: false })),
  event: onceFor((tyre: Tyre): EventTyre => ({ ...tyre, isOnlyEvent: true })),
};

/** The tyres and sets that a contestant has at an event, as the screens list them. */
export function eventTyres(answer: Answer | undefined, poolTyres: readonly ({ _id: string } | null)[]) {
  const inPool = new Set(poolTyres.map((tyre) => tyre?._id));
  const sortedEventTyres = (answer?.tyres?.items ?? [])
    .filter(notNullish)
    .map((tyre) => withFlag[inPool.has(tyre._id) ? 'pool' : 'event'](tyre))
    .sort(sortByName);
  const tyreSetEvent = (answer?.tyreSets?.items ?? []).filter(notNullish);
  return { sortedEventTyres, tyreSetEvent, tyresWithoutSet: looseTyresOf(sortedEventTyres, tyreSetEvent) };
}
