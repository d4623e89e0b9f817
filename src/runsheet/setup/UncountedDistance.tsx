import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { useDistanceText } from '../../ui/form/useDistanceText.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/** Metres that a run has driven without a car. One whose setup was deleted keeps its car. */
const uncounted = (runSheet: RunSheet | null | undefined) =>
  runSheet && !runSheet.setupID && !runSheet.chassisAssemblyID ? (runSheet.mileage ?? 0) : 0;

export const useUncountedDistance = () => useRunSheetContext(({ runSheet }) => uncounted(runSheet));

/** Parts get their kilometres through the setup, which may still be given to the run. */
export function UncountedDistance() {
  const distance = useUncountedDistance();
  const distanceText = useDistanceText();
  if (!distance) return null;
  return (
    <WarningMessage
      level="yellow"
      condensed="px-2 py-0.5"
      isFixed
      text={`Without a setup, no part gets its ${distanceText(distance)}`}
      classNames="mx-0 mr-2"
    />
  );
}
