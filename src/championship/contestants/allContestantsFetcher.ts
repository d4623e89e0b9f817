import { fetcher } from '../../api/fetcher.ts';
import { GetContestantsForSessionDocument } from '../../api/generated/operations/GetContestantsForSession.ts';
import { GetContestantsWithIDsDocument } from '../../api/generated/operations/GetContestantsWithIDs.ts';
import type { GetContestantsWithIDsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { driverName } from '../../domain/names.ts';

type Contestant = NonNullable<NonNullable<NonNullable<GetContestantsWithIDsQuery['contestants']>['items']>[number]>;

/** One entry of a list to choose from. The start number has the drivers behind it. */
function toEntry({ _id, startNumber, hidden, drivers, ...contestant }: Contestant) {
  const driverAcronyms = drivers?.map(driverName).join('.');
  return {
    _id,
    class: contestant.class || 'no class',
    driverAcronyms,
    hidden: hidden ?? false,
    startNumber: driverAcronyms ? `${startNumber ?? ''} (${driverAcronyms})` : (startNumber ?? ''),
  };
}

const numberOf = (startNumber: string) => {
  const number = Number.parseInt(startNumber, 10);
  return Number.isNaN(number) ? Number.POSITIVE_INFINITY : number;
};

/** The contestants of a session: those of its season, of its event and its own, by start number. */
export const allContestantsFetcher =
  ({ sessionID }: { sessionID?: string | null }) =>
  async () => {
    if (!sessionID) return [];
    const { session } = await fetcher(GetContestantsForSessionDocument, { sessionID })();
    const groups = [session?.event?.season?.contestants, session?.event?.contestants, session?.contestants];
    const contestantID = [...new Set(groups.flatMap((group) => group ?? []).flatMap((one) => (one ? [one._id] : [])))];
    const { contestants } = await fetcher(GetContestantsWithIDsDocument, {
      contestantID,
    })();
    const entries = (contestants?.items ?? []).filter(notNullish).map(toEntry);
    // Two without a number differ by "not a number".
    return entries.sort((a, b) => numberOf(a.startNumber) - numberOf(b.startNumber) || 0);
  };
