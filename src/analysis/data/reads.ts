import { fetcher } from '../../api/fetcher.ts';
import { GetRunSheetIDsForSessionAndContestantDocument } from '../../api/generated/operations/GetRunSheetIDsForSessionAndContestant.ts';
import { GetRunSheetListForEventSelectionForOverviewPageDocument } from '../../api/generated/operations/GetRunSheetListForEventSelectionForOverviewPage.ts';
import { GetRunSheetsForOverviewsWithAllKpiDocument } from '../../api/generated/operations/GetRunSheetsForOverviewsWithAllKpi.ts';
import { GetSessionIDsforSelectedEventsForOverviewPageDocument } from '../../api/generated/operations/GetSessionIDsforSelectedEventsForOverviewPage.ts';
import { GetSetupsForDashboardRefreshDocument } from '../../api/generated/operations/GetSetupsForDashboardRefresh.ts';
import { GetSimResultForOverviewDocument } from '../../api/generated/operations/GetSimResultForOverview.ts';
import type { AllKPIRunSheetData } from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { present } from '../../domain/guards.ts';
import type { AvailableRun, LoadedSimResult } from './overview-data.ts';

/** An answer that a page keeps itself: two who ask at once share it, and nobody holds it a second time. */
const ask = <Answer>(queryKey: readonly unknown[], queryFn: () => Promise<Answer>) =>
  queryClient.fetchQuery({ queryKey, queryFn, gcTime: 0, meta: { isNotStored: true } });

export async function readRunSheets(runSheetIDs: readonly string[]): Promise<AllKPIRunSheetData[]> {
  const ids = [...new Set(runSheetIDs)].filter(Boolean).sort();
  if (ids.length === 0) return [];
  const answer = await ask(
    ['GetRunSheetsForOverviewsWithAllKpi', { id: ids }],
    fetcher(GetRunSheetsForOverviewsWithAllKpiDocument, { ids }),
  );
  return present(answer.runSheets?.items);
}

export async function readSetups(ids: readonly string[]) {
  const answer = await fetcher(GetSetupsForDashboardRefreshDocument, { ids: [...new Set(ids)].sort() })();
  return present(answer.carSetupsMany);
}

/** With the values of its channels */
export async function readSimResult(id: string): Promise<LoadedSimResult | null> {
  const { simResult } = await ask(
    ['GetSimResultForOverviewQuery', { id }],
    fetcher(GetSimResultForOverviewDocument, { id }),
  );
  return simResult;
}

export async function readAvailableRuns(sessionIDs: readonly string[]): Promise<AvailableRun[]> {
  if (sessionIDs.length === 0) return [];
  const document = GetRunSheetListForEventSelectionForOverviewPageDocument;
  const { runSheets } = await fetcher(document, { sessionIDs: [...sessionIDs] })();
  return present(runSheets?.items);
}

export async function readRunsOfEvents(eventIDs: readonly string[]): Promise<AvailableRun[]> {
  const document = GetSessionIDsforSelectedEventsForOverviewPageDocument;
  const { events } = await fetcher(document, { eventIDs: [...eventIDs], perPage: eventIDs.length })();
  return readAvailableRuns(present(events?.items).flatMap(({ sessionIDs }) => present(sessionIDs)));
}

/** The runs of one car in one session, in the order of timing. */
const LIST = 'GetRunSheetIDsForSessionAndContestant';
type CarInSession = { sessionID?: string | null; contestantID?: string | null };

/** Counts what the socket has told of added and removed runs. */
let changes = 0;

/** Stays as it is until a run is added or removed, or the socket has been away. */
export async function readRunList({ sessionID, contestantID }: CarInSession): Promise<string[]> {
  if (!sessionID || !contestantID) return [];
  const before = changes;
  const ids = await queryClient.fetchQuery({
    queryKey: [LIST, { sessionID, contestantID }],
    staleTime: Number.POSITIVE_INFINITY,
    async queryFn() {
      const { runSheets } = await fetcher(GetRunSheetIDsForSessionAndContestantDocument, { sessionID, contestantID })();
      return present(runSheets?.items).map(({ _id }) => _id);
    },
  });
  if (changes === before) return ids;
  // The answer may be older than what was told meanwhile.
  forgetRunList({ sessionID, contestantID });
  return readRunList({ sessionID, contestantID });
}

/** The next reader asks anew. */
export function forgetRunList({ sessionID, contestantID }: CarInSession) {
  void queryClient.invalidateQueries({ queryKey: [LIST, { sessionID, contestantID }], exact: true });
}

export function noteRunChange(of?: CarInSession) {
  changes++;
  if (of) forgetRunList(of);
  else void queryClient.invalidateQueries({ queryKey: [LIST] });
}
