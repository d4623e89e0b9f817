/*
 * Chains three queries, from events to sessions to run sheets to setups, where each one waits for
 * the ids that the one before it selected. The hook hands back the setups of the last query and
 * one error flag for the whole chain.
 */
import { useGetCarSetupChassisSpecsByEventIdQuery } from '../../api/generated/operations/GetCarSetupChassisSpecsByEventId.ts';
import { useGetRunSheetsFromSessionsForPackageApplyQuery } from '../../api/generated/operations/GetRunSheetsFromSessionsForPackageApply.ts';
import { useGetSessionsFromEventsForPackageApplyQuery } from '../../api/generated/operations/GetSessionsFromEventsForPackageApply.ts';
import type { GetCarSetupChassisSpecsByEventIdQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';

const idsOf = (records: readonly ({ _id: string } | null)[] | null | undefined) =>
  present(records).map(({ _id }) => _id);

const setupsOf = ({ carSetupsMany }: GetCarSetupChassisSpecsByEventIdQuery) => present(carSetupsMany);
export type CandidateSetup = ReturnType<typeof setupsOf>[number];

/** The setups of all runs of these events. */
export function useCandidateSetups(eventIDs: string[]) {
  const sessions = useGetSessionsFromEventsForPackageApplyQuery(
    { eventIDs },
    { enabled: eventIDs.length > 0, select: (answer) => idsOf(answer.sessions?.items) },
  );
  // Only a missing answer holds this back. An empty list of sessions is truthy, so the query still
  // runs with no ids.
  const runSheets = useGetRunSheetsFromSessionsForPackageApplyQuery(
    { sessionIDs: sessions.data },
    { enabled: !!sessions.data, select: (answer) => idsOf(answer.runSheets?.items) },
  );
  const setups = useGetCarSetupChassisSpecsByEventIdQuery(
    { filter: { _operators: { runSheetID: { in: runSheets.data } } } },
    { enabled: !!runSheets.data, select: setupsOf },
  );
  // A first load that fails leaves the later queries disabled and without an error of their own,
  // so the flag has to look at all three.
  return { data: setups.data, isError: [sessions, runSheets, setups].some(({ isError }) => isError) };
}
