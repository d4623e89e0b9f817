import { chunk } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { AddTyresToContestantDocument } from '../../api/generated/operations/AddTyresToContestant.ts';
import { AddTyresToEventContestantDocument } from '../../api/generated/operations/AddTyresToEventContestant.ts';
import { GetBasicTyreSetListDocument } from '../../api/generated/operations/GetBasicTyreSetList.ts';
import { RemoveManyTyreSetsDocument } from '../../api/generated/operations/RemoveManyTyreSets.ts';
import { notNullish } from '../../domain/guards.ts';
import { type TyreSetForDelete, tyreIDsOfSets } from './tyre-confirmation.ts';

/** So many sets are asked for at once. */
const PORTION = 100;

async function placesOf(tyreSetIDs: readonly string[]) {
  const answers = await Promise.all(
    chunk(tyreSetIDs, PORTION).map((ids) =>
      fetcher(GetBasicTyreSetListDocument, { filter: { _operators: { _id: { in: ids } } }, perPage: ids.length })(),
    ),
  );
  return answers.flatMap(({ tyreSets }) => tyreSets?.items ?? []).filter(notNullish);
}

/** Ids by the place that gets them, each once. */
function gather(places: Map<string, Set<string>>, place: string, tyreIDs: readonly string[]) {
  places.set(place, new Set([...(places.get(place) ?? []), ...tyreIDs]));
}

/**
 * Deletes sets and keeps their tyres wherever the sets were: in the season pools and at the events, as tyres of their
 * own. A place that lists only the set would otherwise lose them.
 */
export async function dissolveTyreSets(sets: readonly TyreSetForDelete[]): Promise<number> {
  const tyreSetIDs = sets.map(({ _id }) => _id).filter(Boolean);
  const pools = new Map<string, Set<string>>();
  const events = new Map<string, Set<string>>();
  for (const { _id, assignment } of await placesOf(tyreSetIDs)) {
    const tyreIDs = tyreIDsOfSets(sets.filter((set) => set._id === _id));
    if (!tyreIDs.length) continue;
    for (const contestant of assignment?.seasonContestants ?? [])
      if (contestant) gather(pools, contestant._id, tyreIDs);
    for (const event of assignment?.events ?? [])
      for (const contestant of event?.contestants ?? [])
        if (event && contestant?._id && contestant.tyreSetIDs?.includes(_id))
          gather(events, JSON.stringify({ eventID: event._id, contestantID: contestant._id }), tyreIDs);
  }
  await Promise.all([
    ...[...pools].map(([contestantID, ids]) =>
      fetcher(AddTyresToContestantDocument, { contestantID, tyreIDs: [...ids] })(),
    ),
    ...[...events].map(([place, ids]) =>
      fetcher(AddTyresToEventContestantDocument, { ...JSON.parse(place), tyreIDs: [...ids] })(),
    ),
  ]);
  const { removeManyTyreSets } = await fetcher(RemoveManyTyreSetsDocument, { tyreSetIDs })();
  return removeManyTyreSets?.deletedCount ?? 0;
}
