import type { GetContestantTyreSetsAtEventQuery, UpdateByIdRunSheetInput } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { sortByName } from '../../domain/sorting.ts';
import type { RunTyre } from './tyre-corners.ts';

/** The sets that each contestant has at an event, by name. */
export const tyreSetsOf = onceFor(({ event }: GetContestantTyreSetsAtEventQuery) => {
  const contestants = event?.contestants?.filter(notNullish) ?? [];
  return new Map(
    contestants.map(({ _id, tyreSets }) => [_id, (tyreSets ?? []).filter(notNullish).toSorted(sortByName)]),
  );
});

/** Puts four tyres and the set that they make up on the car. */
export const mountSet = (
  tyreSetID: string | null,
  tyreIDOf: (corner: Corner) => string | null | undefined,
): UpdateByIdRunSheetInput => ({
  tyreSetID,
  ...Object.fromEntries(corners.map((corner) => [`tyre${corner}`, { tyreID: tyreIDOf(corner) ?? null }])),
});

/** What goes along with a set that is taken over from another run. */
const copied = [
  'pTyreMinStartRun',
  'pTyreReference',
  'pTyreTarget',
  'TTrackReference',
  'TTyreReference',
] as const satisfies (keyof RunTyre)[];

/** The values that are there. What isn't, also a pressure of 0, leaves the other run's own in place. */
export const pickRunTyreFields = (tyre?: RunTyre | null) =>
  Object.fromEntries(copied.flatMap((field) => (tyre?.[field] ? [[field, tyre[field]]] : [])));

/** Lists of other screens that tell on which run each set was. */
const whereSetsAre = [
  'eventTyresAndTyreSetsForRunPlan',
  'EventTyresAndTyreSetsForRunPlan',
  'GetTyreSetsForEventContestant',
  'GetTyreMilageFromActualRunsheets',
];
export const refreshWhereSetsAre = () => {
  for (const name of whereSetsAre) void queryClient.invalidateQueries({ queryKey: [name] });
};
