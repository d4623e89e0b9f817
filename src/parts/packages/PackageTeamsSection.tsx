import { useGetTeamsForPartsPageQuery } from '../../api/generated/operations/GetTeamsForPartsPage.ts';
import { useLegacyField } from '../../ui/older-form/LegacyForm.tsx';
import { SearchSelect } from '../../ui/SearchSelect.tsx';
import { namedOptions } from '../fields/part-selects.tsx';

export function PackageTeamsSection({ isPublished }: { isPublished: boolean }) {
  const { value, onChange } = useLegacyField('teamIDs');
  const { data: teams = [] } = useGetTeamsForPartsPageQuery(undefined, {
    select: (answer) => namedOptions(answer.teams?.items),
  });
  const ids: string[] = value;
  return (
    <section aria-labelledby="package-teams">
      <h2 id="package-teams" className="mb-1 text-xs text-muted">
        Teams:
      </h2>
      <SearchSelect
        isMulti
        aria-label="Teams"
        options={teams}
        value={teams.filter((team) => ids.includes(team.value))}
        isDisabled={isPublished}
        onChange={(chosen) => onChange(chosen.map((team) => team.value))}
      />
    </section>
  );
}
