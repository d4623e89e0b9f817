import { useGetTeamListQuery } from '../../api/generated/operations/GetTeamList.ts';
import { notNullish } from '../../domain/guards.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';

/** Milliseconds. Every card of a long page asks for the teams, which hardly change. */
const staleTime = 60_000;

interface OwningTeamSelectProps {
  teamID?: string | null;
  /** Otherwise the team only shows. */
  isEditable: boolean;
  /** Told of the other team's id; of an empty text where it shall belong to none. */
  onChoose: (teamID: string) => void;
}

/** The team that a run or a setup belongs to, and its way to another. */
export function OwningTeamSelect({ teamID, isEditable, onChoose }: OwningTeamSelectProps) {
  const teams = (useGetTeamListQuery({}, { staleTime }).data?.teams?.items ?? []).filter(notNullish);
  if (!isEditable) return teams.find(({ _id }) => _id === teamID)?.name;
  return (
    <StyledSelectSmall name="teamID" aria-label="Team" quiet value={teamID ?? ''} onChoose={onChoose} className="h-5">
      <option value="" />
      {teams.map(({ _id, name }) => (
        <option key={_id} value={_id}>
          {name}
        </option>
      ))}
    </StyledSelectSmall>
  );
}
