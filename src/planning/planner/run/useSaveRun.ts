import { type PlannedRunChange, savePlannedRun } from '../../../api/edits/run-plans.ts';
import { useLatestRunPlanner } from '../RunPlannerContext.tsx';

/** Sets values of a planned run that were chosen. They show at once; what the server refuses waits in the queue, in sight. */
export function useSaveRun(runID: string) {
  const latest = useLatestRunPlanner();
  return (fields: PlannedRunChange) => {
    const planID = latest().runPlan?._id;
    if (planID) savePlannedRun(planID, runID, fields).catch(() => {});
  };
}
