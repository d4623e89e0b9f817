import { useCallback, useState } from 'react';
import { addPlannedRun } from '../../../api/edits/run-plans.ts';
import type { RunPlanRunInput } from '../../../api/generated/types.ts';

/**
 * Adds runs to a plan. Each shows at once as one that waits. It opens itself as soon as the server has made it, and its
 * person goes on there.
 */
export function useAddRun(planID: string, open: (runID: string) => void) {
  /** The run with which the person goes on */
  const [addedID, setAdded] = useState<string>();
  const add = useCallback(
    async (run: RunPlanRunInput, beforeRunID?: string) => {
      const button = document.activeElement;
      const runID = await addPlannedRun(planID, run, beforeRunID).catch(() => '');
      if (!runID) return;
      open(runID);
      // It may come late, when the person is somewhere else.
      if (document.activeElement === button) setAdded(runID);
    },
    [planID, open],
  );
  return { add, addedID };
}
