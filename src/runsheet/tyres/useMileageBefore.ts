import { useOpenValue } from '../../api/edits/edits.ts';
import type { Corner } from '../../domain/corners.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';

/**
 * Metres that the tyre of a corner had come before the run. Only the server knows them: until it has a tyre that was chosen
 * here, the run sheet still holds those of the one before, and this is NaN.
 */
export function useMileageBefore(corner: Corner): number | null | undefined {
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const chosen = useOpenValue('UpdateRunsheetMutation', id ?? '', `tyre${corner}.tyreID`);
  const stored = useRunSheetContext(({ runSheet }) => runSheet?.[`tyre${corner}`]?.mileagePreRun);
  return chosen && !chosen.refusal ? Number.NaN : stored;
}
