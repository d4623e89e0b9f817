import { fetcher } from '../../api/fetcher.ts';
import { AddJobListToRunsheetFromTemplateDocument } from '../../api/generated/operations/AddJobListToRunsheetFromTemplate.ts';
import { AddRunSheetDocument } from '../../api/generated/operations/AddRunSheet.ts';
import { GetPreviousSessionForSessionDocument } from '../../api/generated/operations/GetPreviousSessionForSession.ts';
import { GetRunSheetAndSetupIDsBySessionsIDsDocument } from '../../api/generated/operations/GetRunSheetAndSetupIDsBySessionsIDs.ts';
import { GetTemplateJobListByIdDocument } from '../../api/generated/operations/GetTemplateJobListById.ts';
import { IncrementRunSheetDocument } from '../../api/generated/operations/IncrementRunSheet.ts';
import type { GetPreviousSessionForSessionQuery, RunSheetForAddButtonVars } from '../../api/generated/types.ts';
import { sendChange } from '../../api/sendChange.ts';
import { logger } from '../../frame/base/log.ts';
import { jobsOfTemplate } from '../../jobs/template-jobs.ts';

type LatestRun = RunSheetForAddButtonVars;

interface CreateResult {
  newRunSheetID?: string | null;
  /** The run that the new one continues. */
  prevRunSheet?: LatestRun;
}

/** The contestant's last run of the session or, if there is none, of the sessions before it. */
export async function findLatestRunSheet(contestantID: string, sessionID: string): Promise<LatestRun | undefined> {
  const visited = new Set<string>();
  let session: string | null | undefined = sessionID;
  // Sessions are linked by hand, and a chain of them may lead back to where it began.
  while (session && !visited.has(session)) {
    visited.add(session);
    const { runSheets } = await fetcher(GetRunSheetAndSetupIDsBySessionsIDsDocument, {
      sessionIDs: [session],
      contestantIDs: [contestantID],
    })();
    const run = runSheets?.items?.[0];
    if (run) return run;
    const previous: GetPreviousSessionForSessionQuery = await fetcher(GetPreviousSessionForSessionDocument, {
      sessionID: session,
    })();
    session = previous.session?.prevSessionID;
  }
}

async function create(contestantID: string, sessionID: string): Promise<CreateResult> {
  const prev = await findLatestRunSheet(contestantID, sessionID);
  if (!prev) {
    const record = { contestantID, NRun: 1, NRunTiming: 1, sessionID };
    const { addRunSheet } = await fetcher(AddRunSheetDocument, { record })();
    return { newRunSheetID: addRunSheet?.recordId };
  }
  const { selectedJobListTemplateID } = prev;
  const record = {
    sessionID,
    ...(selectedJobListTemplateID && { selectedJobListTemplateID }),
    // Within a session the server counts on.
    ...(prev.sessionID !== sessionID && { NRun: 1, NRunTiming: 1 }),
  };
  const { incrementRunSheet } = await fetcher(IncrementRunSheetDocument, {
    prevRunSheetID: prev._id,
    record,
  })();
  return { newRunSheetID: incrementRunSheet?.runSheet?._id, prevRunSheet: prev };
}

const underWay = new Map<string, Promise<CreateResult>>();

/** Who asks twice for a run of the same car, while the first is still being made, gets the first. */
export function createNextRunSheet(contestantID: string, sessionID: string): Promise<CreateResult> {
  const key = `${contestantID} ${sessionID}`;
  const creating = underWay.get(key) ?? create(contestantID, sessionID).finally(() => underWay.delete(key));
  underWay.set(key, creating);
  return creating;
}

/** Nobody looks at these before they are added. */
const filled: Parameters<typeof jobsOfTemplate>[2] = ({ description, index, priority, assigneeIDs }, place) => ({
  description: description ?? '',
  index: index ?? place,
  priority,
  assigneeIDs: assigneeIDs ?? [],
});

/** Without its jobs the run sheet is still good, so a failure is only logged. */
export async function addTemplateJobsToRunSheet(runSheetID: string, templateID: string): Promise<void> {
  try {
    const { templateJobList } = await fetcher(GetTemplateJobListByIdDocument, {
      id: templateID,
    })();
    const records = jobsOfTemplate(runSheetID, templateJobList?.jobs, filled);
    if (records.length) await sendChange(AddJobListToRunsheetFromTemplateDocument, { records });
  } catch (error) {
    logger.error('Error adding jobs:', error);
  }
}
