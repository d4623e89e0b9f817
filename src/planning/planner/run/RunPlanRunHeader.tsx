/*
 * Shows the head of a run: fold button, number, driver and priority. An open run has selects and a
 * colour picker, a folded one plain text. Whether it is open is decided by the parent, which is
 * told through the toggle callback. A run marked as added also takes the focus and is scrolled
 * into view.
 */
import { memo, useEffect, useRef } from 'react';
import { IconButton } from '../../../ui/Button.tsx';
import { ColorPicker } from '../../../ui/ColorPicker.tsx';
import { ChevronDown, ChevronRight } from '../../../ui/icons.ts';
import { useIsEditable, usePlannedRun } from '../RunPlannerContext.tsx';
import { RunPlanRunAssignRunSelect } from './RunPlanRunAssignRunSelect.tsx';
import { DriverName, RunPlanRunDriverSelect } from './RunPlanRunDriver.tsx';
import { RunPlanRunPriority } from './RunPlanRunPriority.tsx';
import { useSaveRun } from './useSaveRun.ts';

interface RunPlanRunHeaderProps {
  runID: string;
  isOpen: boolean;
  /** The person goes on here. */
  isAdded: boolean;
  toggle: (runID: string) => void;
}

/** The number of the run, who drives it and how much it matters. */
export const RunPlanRunHeader = memo(({ runID, isOpen, isAdded, toggle }: RunPlanRunHeaderProps) => {
  const number = usePlannedRun(runID, ({ NRun }) => NRun);
  const fold = useRef<HTMLButtonElement>(null);
  const driver = useRef<HTMLButtonElement>(null);
  // Runs after mounting and whenever the mark changes, when the refs already point to their
  // buttons.
  useEffect(() => {
    if (!isAdded) return;
    // A disabled button cannot take the focus, so the fold button stands in for the driver select
    // in a plan that is not editable.
    const first = driver.current?.disabled ? fold.current : driver.current;
    // Focusing would scroll by itself to the button alone; that is held back so that the next step
    // can bring the whole table body of the run into view, moving no further than needed.
    first?.focus({ preventScroll: true });
    first?.closest('tbody')?.scrollIntoView?.({ block: 'nearest' });
  }, [isAdded]);
  return (
    <div className="flex min-w-0 flex-col gap-1">
      <div className="flex items-center">
        <IconButton
          ref={fold}
          icon={isOpen ? ChevronDown : ChevronRight}
          label={isOpen ? 'Collapse' : 'Open'}
          aria-expanded={isOpen}
          className="text-inherit"
          onClick={() => toggle(runID)}
        />
        <strong className="whitespace-nowrap">Run {number}</strong>
        {isOpen && <RunColour runID={runID} />}
      </div>
      {isOpen ? (
        <>
          <RunPlanRunDriverSelect runID={runID} ref={driver} />
          <RunPlanRunAssignRunSelect runID={runID} />
        </>
      ) : (
        <DriverName runID={runID} />
      )}
      <RunPlanRunPriority runID={runID} isOpen={isOpen} />
    </div>
  );
});

/**
 * Saves the hex value of the picked colour, or null when the picker hands back none.
 */
function RunColour({ runID }: { runID: string }) {
  const colour = usePlannedRun(runID, ({ backgroundColor }) => backgroundColor);
  const isEditable = useIsEditable();
  const save = useSaveRun(runID);
  return (
    <ColorPicker
      mini
      disabled={!isEditable}
      miniTooltipText="Select a background color for this run"
      canBeNullOrUndefined
      currentColor={colour}
      updateFunction={(colour) => save({ backgroundColor: colour?.hex ?? null }, { label: 'Colour' })}
      className="ml-auto"
    />
  );
}
