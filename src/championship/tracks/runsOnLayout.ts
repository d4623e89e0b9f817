import { minBy } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { GetContestantTyresAtEventsDocument } from '../../api/generated/operations/GetContestantTyresAtEvents.ts';
import { GetEventInfoDocument } from '../../api/generated/operations/GetEventInfo.ts';
import { GetRunSheetInfosBySessionIDsDocument } from '../../api/generated/operations/GetRunSheetInfosBySessionIDs.ts';
import { GetRunsForSessionByDriverDocument } from '../../api/generated/operations/GetRunsForSessionByDriver.ts';
import { present } from '../../domain/guards.ts';

/** How many runs were driven on a track layout, and when the first of their sessions began. */
export async function runsOnLayout(layoutID: string) {
  const filter = { _operators: { trackLayoutIDs: { in: [layoutID] } } };
  const { events } = await fetcher(GetContestantTyresAtEventsDocument, { filter })();
  const infos = await Promise.all(
    present(events?.items).map(({ _id }) => fetcher(GetEventInfoDocument, { id: _id })()),
  );
  const sessions = infos.flatMap(({ event }) =>
    present(event?.sessions).map((session) => ({ ...session, layoutIDs: present(event?.trackLayoutIDs) })),
  );
  const ids = sessions.map(({ _id }) => _id);
  const { runSheets } = await fetcher(GetRunSheetInfosBySessionIDsDocument, { ids })();
  const driven = present(runSheets?.items).filter(({ mileage }) => mileage);

  const used = await Promise.all(
    sessions.map(async ({ _id, tSessionStart, layoutIDs }) => {
      const own = driven.filter(({ session }) => session?._id === _id).map((run) => run._id);
      // Only where there are several, the laps have to tell on which one they were driven.
      const onLayout = own.length && layoutIDs.length > 1 ? await runsWithLapsOn(layoutID, _id, layoutIDs[0]) : own;
      return { tSessionStart, count: own.filter((id) => onLayout.includes(id)).length };
    }),
  );
  const first = minBy(
    used.filter(({ count }) => count),
    ({ tSessionStart }) => Date.parse(tSessionStart ?? ''),
  );
  return { count: used.reduce((sum, { count }) => sum + count, 0), since: first?.tSessionStart };
}

/** A lap that names no layout was driven on the event's first. */
async function runsWithLapsOn(layoutID: string, sessionID: string, usualID: string): Promise<string[]> {
  const { runSheets } = await fetcher(GetRunsForSessionByDriverDocument, { sessionID })();
  const isThere = (lap: { trackLayoutID: string | null }) => (lap.trackLayoutID ?? usualID) === layoutID;
  return present(runSheets?.items)
    .filter(({ laps }) => present(laps).some(isThere))
    .map(({ _id }) => _id);
}
