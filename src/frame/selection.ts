/** What a person works on, chosen once for all pages. */
export type Selection = {
  raceSeriesID: string | null;
  seasonID: string | null;
  eventID: string | null;
  sessionID: string | null;
  contestantID: string | null;
  NRun: number | null;
  /** never kept */
  runSheetID: string | null;
};

export const defaultSelection: Selection = {
  raceSeriesID: null,
  seasonID: null,
  eventID: null,
  sessionID: null,
  contestantID: null,
  NRun: null,
  runSheetID: null,
};
