/*
 * Offers the buttons that fill in the start pressures of a run: two copy from the run before, from
 * its start or its post-run pressures, and one reads default pressures. A copy button is disabled
 * while the run can't be edited or while there is a reason against copying, which then replaces
 * the label as its tooltip.
 */
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { Copy } from '../../ui/icons.ts';
import { ReadDefaultPressureButton } from './ReadPressureButtons.tsx';
import { reasonNotToCopy, startPressuresFrom } from './start-pressures.ts';
import { usePreviousTyres } from './tyre-comparison.ts';
import { useCopyFromPreviousRun } from './useCopyFromPreviousRun.ts';

/** Beside another run, where the differences show, there is nothing to fill in. */
export function StartPressureActions() {
  // Both are needed: a secondary selection without the delta view keeps its buttons.
  const showsDifferences = useRunSheetContext((view) => view.selectionScope === 'secondary' && !!view.deltaViewOn);
  if (showsDifferences) return null;
  return (
    <>
      <CopyPressuresButton
        from="pTyreStartRun"
        label="Copy previous run start pressures to start pressures"
        className="text-accent"
      />
      <CopyPressuresButton
        from="pTyrePostRun"
        label="Copy previous run post pressures to start pressures"
        className="text-error"
      />
      <ReadDefaultPressureButton />
    </>
  );
}

interface CopyPressuresButtonProps {
  /**
   * Taken from reasonNotToCopy, so a button can't name a source that this check doesn't accept.
   */
  from: Parameters<typeof reasonNotToCopy>[0];
  label: string;
  className: string;
}

function CopyPressuresButton({ from, label, className }: CopyPressuresButtonProps) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const previous = usePreviousTyres(({ run }) => run);
  const reason = useRunSheetContext(({ runSheet }) => reasonNotToCopy(from, runSheet, previous));
  // The pressures are taken from the run that the hook passes in; the previous run read above
  // serves the reason only.
  const copy = useCopyFromPreviousRun((run) => startPressuresFrom(from, run));
  return (
    <IconButton
      icon={Copy}
      small
      tabIndex={-1}
      label={label}
      toolTip={reason ?? label}
      disabled={!isEditable || !!reason}
      {...copy}
      className={className}
    />
  );
}
