import { isRunSheetEditable } from '../runs/data/run-sheet-rights.ts';

type RunSheet = NonNullable<Parameters<typeof isRunSheetEditable>[0]> & {
  _id: string;
  NRun?: number | null;
};

/** Of the run sheets that would be overwritten, those that the signed-in person may not change. */
export const runsNotEditable = <Run extends RunSheet>(runSheets: readonly Run[]) =>
  runSheets.filter((runSheet) => !isRunSheetEditable(runSheet));
