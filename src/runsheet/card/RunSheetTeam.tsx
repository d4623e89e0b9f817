/*
 * Shows the run's team in a select that can be edited by the ADMIN role. A choice starts one of
 * two mutations: assign for a team, unclaim for none.
 */
import { useAssignTeamMutation } from '../../api/generated/operations/AssignTeam.ts';
import { useUnclaimRunSheetMutation } from '../../api/generated/operations/UnclaimRunSheet.ts';
import { useWrite } from '../../api/useWrite.ts';
import { OwningTeamSelect } from '../../championship/master-data/OwningTeamSelect.tsx';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';

/** The team that the run belongs to. An administrator gives it to another. */
export function RunSheetTeam() {
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const teamID = useRunSheetContext(({ runSheet }) => runSheet?.teamID);
  // Both writes share the failure text and the query to refresh, so the run sheet is read again
  // whichever of them ran.
  const texts = { failed: 'Unable to change the team', refresh: [['GetRunSheetByID', { id }]] } as const;
  const assign = useWrite({ useMutation: useAssignTeamMutation, ...texts });
  const unclaim = useWrite({ useMutation: useUnclaimRunSheetMutation, ...texts });
  return (
    <OwningTeamSelect
      teamID={teamID}
      isEditable={!!id && hasRequiredRoles(['ADMIN'])}
      onChoose={(chosen) => {
        // Not editable without an id either; here the check also narrows the type for the calls
        // below.
        if (!id) return;
        if (chosen) assign.start({ type: 'RUNSHEET', teamID: chosen, objectID: id });
        else unclaim.start({ id });
      }}
    />
  );
}
