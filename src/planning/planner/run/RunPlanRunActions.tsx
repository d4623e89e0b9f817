/*
 * Shows the buttons for one run: drag, add above, copy and delete. Adding and copying build a run
 * and pass it to the caller, while deleting calls the edit itself. The handlers ask for the
 * planner's latest state at the click, not at the render.
 */
import type { ComponentProps } from 'react';
import { removePlannedRun } from '../../../api/edits/run-plans.ts';
import type { RunPlanRunInput } from '../../../api/generated/types.ts';
import { IconButton } from '../../../ui/Button.tsx';
import { Copy, GripVertical, Plus, Trash2 } from '../../../ui/icons.ts';
import { copyOfRun, newRun } from '../data/new-run.ts';
import { nextNumber, useIsEditable, useLatestRunPlanner } from '../RunPlannerContext.tsx';

interface RunPlanRunActionsProps {
  runID: string;
  /** Adds a run before another, or to the end. */
  add: (run: RunPlanRunInput, beforeRunID?: string) => void;
  /** Makes the grip the handle by which the run is dragged. */
  handle: Partial<Pick<ComponentProps<'button'>, 'aria-describedby' | 'onKeyDown' | 'onPointerDown'>>;
}

/** What can be done with the run as a whole. */
export function RunPlanRunActions({ runID, add, handle }: RunPlanRunActionsProps) {
  const latest = useLatestRunPlanner();
  // Also decides whether the grip receives its handlers at all, so a plan that cannot be edited
  // offers no dragging by pointer or key.
  const disabled = !useIsEditable();

  // Names no run to stand before, so the copy goes to the end. A run that is no longer in the map
  // is not copied.
  function copy() {
    const run = latest().runByID.get(runID);
    if (run) add(copyOfRun(run));
  }
  return (
    <div className="grid w-fit grid-cols-2">
      <IconButton
        icon={GripVertical}
        label="Drag this run to reorder runs"
        className="touch-none enabled:cursor-grab"
        disabled={disabled}
        {...(!disabled && handle)}
      />
      <IconButton
        icon={Plus}
        label="Add new run above"
        addsOne
        disabled={disabled}
        onClick={() => add(newRun(nextNumber(latest())), runID)}
      />
      <IconButton icon={Copy} label="Copy this run to a new run" addsOne disabled={disabled} onClick={copy} />
      <IconButton
        icon={Trash2}
        label="Delete this run"
        disabled={disabled}
        onClick={() => removePlannedRun(latest().runPlan?._id ?? '', runID).catch(() => {})}
      />
    </div>
  );
}
