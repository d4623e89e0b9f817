import { useOpenValue } from '../../../api/edits/edits.ts';
import { plannedRunPath } from '../../../api/edits/run-plans.ts';
import type { UpdateByIdRunPlanRunInput } from '../../../api/generated/types.ts';
import { waitingLook } from '../../../ui/live-field/fieldEdit.ts';
import { useRunPlannerContext } from '../RunPlannerContext.tsx';

const statuses = { inprogress: 'warning', error: 'error' } as const;

/**
 * What was chosen for a planned run, marked while the server doesn't have it. What it has refused stays in sight until its
 * person has decided.
 */
export function useChosen<Value>(runID: string, name: keyof UpdateByIdRunPlanRunInput, stored: Value) {
  const planID = useRunPlannerContext(({ runPlan }) => runPlan?._id) ?? '';
  const open = useOpenValue('UpdateRunPlanMutation', planID, plannedRunPath(runID, name).join('.'));
  const { state, refusal } = waitingLook(open);
  return {
    value: refusal ? (open?.value as Value) : stored,
    state,
    refusal,
    /** The same for the selects of forms. */
    status: state === 'inprogress' || state === 'error' ? statuses[state] : undefined,
  };
}
