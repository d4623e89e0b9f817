import type { Typing } from '../../../api/edits/edit-queue.ts';
import { type PlannedRunChange, savePlannedRun } from '../../../api/edits/run-plans.ts';
import { useLatestRunPlanner } from '../RunPlannerContext.tsx';

/**
 * Sets values of a planned run that were chosen. They show at once; what the server refuses waits in the queue, in sight.
 * `words` say there what was chosen.
 */
export function useSaveRun(runID: string) {
  const latest = useLatestRunPlanner();
  return (fields: PlannedRunChange, words?: Pick<Typing, 'label' | 'text'>) => {
    const planID = latest().runPlan?._id;
    if (planID) savePlannedRun(planID, runID, fields, words).catch(() => {});
  };
}
