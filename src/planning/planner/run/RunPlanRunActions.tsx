import type { ComponentProps } from 'react';
import { addPlannedRun, removePlannedRun } from '../../../api/edits/run-plans.ts';
import { IconButton } from '../../../ui/Button.tsx';
import { Copy, GripVertical, Plus, Trash2 } from '../../../ui/icons.ts';
import { copyOfRun, newRun } from '../data/new-run.ts';
import { useLatestRunPlanner } from '../RunPlannerContext.tsx';

interface RunPlanRunActionsProps {
  runID: string;
  /** Makes the grip the handle by which the run is dragged. */
  handle: Partial<Pick<ComponentProps<'button'>, 'aria-describedby' | 'onKeyDown' | 'onPointerDown'>>;
}

/** What can be done with the run as a whole. */
export function RunPlanRunActions({ runID, handle }: RunPlanRunActionsProps) {
  const latest = useLatestRunPlanner();
  const planID = () => latest().runPlan?._id ?? '';
  const ignore = () => {};

  function insertAbove() {
    addPlannedRun(planID(), newRun(latest().runs.length + 1), runID).catch(ignore);
  }
  function copy() {
    const run = latest().runByID.get(runID);
    if (run) addPlannedRun(planID(), copyOfRun(run)).catch(ignore);
  }
  return (
    <div className="grid w-fit grid-cols-2">
      <IconButton
        icon={GripVertical}
        label="Drag this run to reorder runs"
        className="cursor-grab touch-none"
        {...handle}
      />
      <IconButton icon={Plus} label="Add new run above" onClick={insertAbove} />
      <IconButton icon={Copy} label="Copy this run to a new run" onClick={copy} />
      <IconButton
        icon={Trash2}
        label="Delete this run"
        onClick={({ detail: clickCount }) => {
          // The second click of a double click hits the run that has moved up.
          if (clickCount < 2) removePlannedRun(planID(), runID).catch(ignore);
        }}
      />
    </div>
  );
}
