import { fetcher } from '../../api/fetcher.ts';
import { GetNextRunDocument } from '../../api/generated/operations/GetNextRun.ts';
import { hasBegun } from '../../domain/driven-laps.ts';

/** Whether a run of a later session has begun, from this one on. Runs that nobody has driven may lie between. */
export async function isOutLater(sessionID?: string | null, nextRunSheetID?: string | null): Promise<boolean> {
  const seen = new Set<string>();
  for (let id = nextRunSheetID; id && !seen.has(id); ) {
    seen.add(id);
    const { runSheet } = await fetcher(GetNextRunDocument, { id })();
    if (runSheet && runSheet.sessionID !== sessionID && hasBegun(runSheet)) return true;
    id = runSheet?.nextRunSheetID;
  }
  return false;
}
