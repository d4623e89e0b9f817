/*
 * Reads once per event what its sessions have in common, and collects the tyre ids by contestant.
 * The map goes on to the sessions, where it tells which mounted tyres need no read of their own. A
 * later session of the same event comes through here again, and `Keeper` then answers from what it
 * kept.
 */
import { GetContestantTyreSetsAtEventDocument } from '../../../api/generated/operations/GetContestantTyreSetsAtEvent.ts';
import { GetContestantTyresAtEventDocument } from '../../../api/generated/operations/GetContestantTyresAtEvent.ts';
import { GetEventInfoDocument } from '../../../api/generated/operations/GetEventInfo.ts';
import { GetEventPressuresForTyreBlockDocument } from '../../../api/generated/operations/GetEventPressuresForTyreBlock.ts';
import { GetReferenceLaptimesForLapTableDocument } from '../../../api/generated/operations/GetReferenceLaptimesForLapTable.ts';
import { GetTyreInfosByIdsDocument } from '../../../api/generated/operations/GetTyreInfosByIds.ts';
import { inPortions } from '../../../api/inPortions.ts';
import { readOf } from '../../../api/readForLater.ts';
import { notNullish } from '../../../domain/guards.ts';
import type { Keep } from '../Keeper.ts';

/** What the run sheets of all sessions of an event share. Gives the tyres of each contestant there. */
export async function keepEvent(keep: Keep, id: string): Promise<Map<string, string[]>> {
  await keep('event', readOf(GetEventInfoDocument, { id }));
  await keep('reference lap times', readOf(GetReferenceLaptimesForLapTableDocument, { eventID: id }));
  await keep('tyre pressures', readOf(GetEventPressuresForTyreBlockDocument, { id }));
  await keep('tyre sets', readOf(GetContestantTyreSetsAtEventDocument, { id }));
  const answer = await keep('tyres', readOf(GetContestantTyresAtEventDocument, { id }));
  const tyres = new Map<string, string[]>();
  for (const contestant of answer?.event?.contestants ?? []) {
    const ids = contestant?.tyreIDs?.filter(notNullish) ?? [];
    // A contestant without tyres gets no entry; `keepSession` takes an empty list instead.
    if (!contestant?._id || !ids.length) continue;
    tyres.set(contestant._id, ids);
    // The key is written out because the answer is put together by `inPortions`, yet is kept as
    // one. It holds the whole list of ids, and `hashKey` minds the order of a list: the same ids
    // in another order are another read.
    await keep('tyres', {
      queryKey: ['GetTyreInfosByIds', { ids }],
      queryFn: inPortions(GetTyreInfosByIdsDocument, { ids }, 200),
    });
  }
  return tyres;
}
