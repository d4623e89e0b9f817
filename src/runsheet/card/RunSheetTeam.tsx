import { useQueryClient } from '@tanstack/react-query';
import { useAssignTeamMutation } from '../../api/generated/operations/AssignTeam.ts';
import { useGetTeamListQuery } from '../../api/generated/operations/GetTeamList.ts';
import { useUnclaimRunSheetMutation } from '../../api/generated/operations/UnclaimRunSheet.ts';
import { notNullish } from '../../domain/guards.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { useRunSheetContext } from '../data/RunSheetContext.tsx';

/** Milliseconds. Every card of a long page asks for the teams, which hardly change. */
const staleTime = 60_000;

/** The team that the run belongs to. An administrator gives it to another. */
export function RunSheetTeam() {
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const teamID = useRunSheetContext(({ runSheet }) => runSheet?.teamID) ?? '';
  const teams = (useGetTeamListQuery({}, { staleTime }).data?.teams?.items ?? []).filter(notNullish);
  const client = useQueryClient();
  const onSuccess = () => client.invalidateQueries({ queryKey: ['GetRunSheetByID', { id }] });
  const { mutate: assign } = useAssignTeamMutation({ onSuccess });
  const { mutate: unclaim } = useUnclaimRunSheetMutation({ onSuccess });
  if (!id || !hasRequiredRoles(['ADMIN'])) return teams.find(({ _id }) => _id === teamID)?.name;
  return (
    <StyledSelectSmall
      name="teamID"
      aria-label="Team"
      quiet
      value={teamID}
      onChange={({ target }) =>
        target.value ? assign({ type: 'RUNSHEET', teamID: target.value, objectID: id }) : unclaim({ id })
      }
      className="h-5"
    >
      <option value="" />
      {teams.map(({ _id, name }) => (
        <option key={_id} value={_id}>
          {name}
        </option>
      ))}
    </StyledSelectSmall>
  );
}
