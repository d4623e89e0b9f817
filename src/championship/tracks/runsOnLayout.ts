import { minBy } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { GetContestantTyresAtEventsDocument } from '../../api/generated/operations/GetContestantTyresAtEvents.ts';
import { GetEventInfoDocument } from '../../api/generated/operations/GetEventInfo.ts';
import { GetRunSheetInfosBySessionIDsDocument } from '../../api/generated/operations/GetRunSheetInfosBySessionIDs.ts';
import { GetRunsForSessionByDriverDocument } from '../../api/generated/operations/GetRunsForSessionByDriver.ts';
import { present } from '../../domain/guards.ts';

interface Session {
  _id: string;
  tSessionStart?: string | null;
  /** Does a lap count that names this layout, or none? Without it all do, and nobody has to read them. */
  holds?: (trackLayoutID: string | null) => boolean;
}

/** How many runs were driven on a track layout, and when the first of their sessions began. */
export async function runsOnLayout(layoutID: string) {
  const filter = { _operators: { trackLayoutIDs: { in: [layoutID] } } };
  const { events } = await fetcher(GetContestantTyresAtEventsDocument, { filter })();
  const infos = await Promise.all(
    present(events?.items).map(({ _id }) => fetcher(GetEventInfoDocument, { id: _id })()),
  );
  return drivenIn(
    infos.flatMap(({ event }) => {
      const layoutIDs = present(event?.trackLayoutIDs);
      // A lap that names no layout was driven on the event's first.
      const holds = (named: string | null) => (named ?? layoutIDs[0]) === layoutID;
      return present(event?.sessions).map((session) => ({ ...session, ...(layoutIDs.length > 1 && { holds }) }));
    }),
  );
}

/** The same for the runs of an event with laps that name no layout. */
export async function runsWithoutLayout(eventID: string) {
  const { event } = await fetcher(GetEventInfoDocument, { id: eventID })();
  return drivenIn(present(event?.sessions).map((session) => ({ ...session, holds: (named) => !named })));
}

async function drivenIn(sessions: readonly Session[]) {
  const ids = sessions.map(({ _id }) => _id);
  const { runSheets } = await fetcher(GetRunSheetInfosBySessionIDsDocument, { ids })();
  const driven = present(runSheets?.items).filter(({ mileage }) => mileage);

  const used = await Promise.all(
    sessions.map(async ({ _id, tSessionStart, holds }) => {
      const own = driven.filter(({ session }) => session?._id === _id).map((run) => run._id);
      const held = own.length && holds ? await runsWithLaps(_id, holds) : own;
      return { tSessionStart, count: own.filter((id) => held.includes(id)).length };
    }),
  );
  const first = minBy(
    used.filter(({ count }) => count),
    ({ tSessionStart }) => Date.parse(tSessionStart ?? ''),
  );
  return { count: used.reduce((sum, { count }) => sum + count, 0), since: first?.tSessionStart };
}

async function runsWithLaps(sessionID: string, holds: (trackLayoutID: string | null) => boolean): Promise<string[]> {
  const { runSheets } = await fetcher(GetRunsForSessionByDriverDocument, { sessionID })();
  return present(runSheets?.items)
    .filter(({ laps }) => present(laps).some(({ trackLayoutID }) => holds(trackLayoutID)))
    .map(({ _id }) => _id);
}
