import { useGetTeamsForPartsPageQuery } from '../../api/generated/operations/GetTeamsForPartsPage.ts';
import { SearchSelect } from '../../ui/SearchSelect.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { namedOptions } from './part-selects.tsx';

/** The teams that something belongs to, in a form of the older kind that holds them as `teamIDs`. */
export function OwnersField({ disabled }: { disabled?: boolean }) {
  const { value: ids, onChange } = useStatefulField('teamIDs');
  const { data: teams = [] } = useGetTeamsForPartsPageQuery(undefined, {
    select: (answer) => namedOptions(answer.teams?.items),
  });
  return (
    <SearchSelect
      isMulti
      aria-label="Teams"
      placeholder="Teams"
      options={teams}
      value={teams.filter((team) => ids.includes(team.value))}
      isDisabled={disabled}
      onChange={(chosen) => onChange(chosen.map((team) => team.value))}
    />
  );
}
