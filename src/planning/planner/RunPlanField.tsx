import { createRecordField } from '../../records/createRecordField.tsx';
import { useRunPlannerContext } from './RunPlannerContext.tsx';

/** One value of the plan around it, which saves itself. For one of a planned run give its `plannedRunPath`. */
export const RunPlanField = createRecordField({
  kind: 'UpdateRunPlanMutation',
  testid: 'runplanfield',
  useView: useRunPlannerContext,
  recordOf: ({ runPlan }) => runPlan,
  isEditable: ({ isEditable }) => isEditable,
});
