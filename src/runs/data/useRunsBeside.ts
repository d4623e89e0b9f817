import { useRunSheetContext } from './RunSheetContext.tsx';
import { type RunSummary, useSessionDriverContext } from './SessionDriverContext.tsx';

const none: RunSummary[] = [];

/** The runs of the car in the session of the run sheet around; none where the page follows those of another. */
export function useRunsBeside(): readonly RunSummary[] {
  const { runSheets } = useSessionDriverContext();
  const isHere = useRunSheetContext(({ runSheet }) => runSheets.some(({ _id }) => _id === runSheet?._id));
  return isHere ? runSheets : none;
}
