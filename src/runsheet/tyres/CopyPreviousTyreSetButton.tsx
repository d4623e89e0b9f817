import { corners } from '../../domain/corners.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { Copy } from '../../ui/icons.ts';
import { usePreviousTyres } from './tyre-comparison.ts';
import { mountSet, pickRunTyreFields } from './tyre-sets.ts';
import { useCopyFromPreviousRun } from './useCopyFromPreviousRun.ts';

const LABEL = 'Copy previous tyre set';

/** Takes over the set of the run before, and what its tyres are to have. What was measured stays with its run. */
export function CopyPreviousTyreSetButton() {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const hasPrevious = useRunSheetContext(({ runSheet }) => !!runSheet?.prevRunSheetID);
  const tyreSetID = useRunSheetContext(({ runSheet }) => runSheet?.tyreSetID ?? null);
  const isSame = usePreviousTyres(({ run }) => !!run && (run.tyreSetID ?? null) === tyreSetID);
  const copy = useCopyFromPreviousRun(
    (previous) =>
      Object.fromEntries(
        corners
          .map((corner) => [`tyre${corner}`, pickRunTyreFields(previous[`tyre${corner}`])] as const)
          .filter(hasValues),
      ),
    (previous) => mountSet(previous.tyreSetID ?? null, (corner) => previous[`tyre${corner}`]?.tyreID),
  );
  return (
    <IconButton
      icon={Copy}
      small
      tabIndex={-1}
      label={LABEL}
      toolTip={isSame ? 'Previous tyre set is the same as the current tyre set' : LABEL}
      disabled={!isEditable || !hasPrevious || isSame}
      {...copy}
    />
  );
}

/** An empty record would take the place of the corner's own. */
const hasValues = ([, values]: readonly [string, object]) => Object.keys(values).length > 0;
