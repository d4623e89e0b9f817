import type { IssueValues } from '../../issues/issue.ts';
import type { RunSheet } from '../../runs/data/run-sheet.ts';

/** Where an issue of this run belongs, whatever is selected elsewhere: a run sheet may be open by its address. */
export function placeOfRun(runSheet?: RunSheet | null) {
  const event = runSheet?.session?.event;
  const contestantID = runSheet?.contestantID;
  return {
    raceSeriesID: event?.season?.raceSeries?._id,
    seasonID: event?.season?._id,
    eventID: event?._id,
    sessionID: runSheet?.sessionID,
    contestantIDs: contestantID ? [contestantID] : [],
    runSheetID: runSheet?._id,
    carSetupID: runSheet?.setupID,
  } satisfies IssueValues;
}
