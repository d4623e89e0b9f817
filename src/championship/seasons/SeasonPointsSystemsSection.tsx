import { useMemo } from 'react';
import { useGetPointsSystemsQuery } from '../../api/generated/operations/GetPointsSystems.ts';
import type { GetPointsSystemsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { useLegacyField } from '../../ui/LegacyForm.tsx';

const lists = [
  ['pointsSystemRaceDefaultIDs', 'Default Race Points Systems', 'Race'],
  ['pointsSystemRaceAlternateIDs', 'Alternate Race Points Systems', 'Race'],
  ['pointsSystemQualiDefaultIDs', 'Default Quali Points Systems', 'Qualifying'],
  ['pointsSystemQualiAlternateIDs', 'Alternate Quali Points Systems', 'Qualifying'],
] as const;

const systemsOf = ({ pointsSystems }: GetPointsSystemsQuery) => (pointsSystems?.items ?? []).filter(notNullish);
type PointsSystem = ReturnType<typeof systemsOf>[number];
const none: PointsSystem[] = [];

/** By which systems the season's sessions are scored, and which others a session may take instead. */
export function SeasonPointsSystemsSection() {
  const { data = none } = useGetPointsSystemsQuery(undefined, { select: systemsOf });
  return (
    <fieldset className="mt-2 flex flex-col gap-2 border border-line px-3 pt-1 pb-3">
      <legend className="px-1 font-semibold text-strong">Points System</legend>
      {lists.map(([name, label, sessionType]) => (
        <PointsSystemSelect key={name} name={name} label={label} systems={data} sessionType={sessionType} />
      ))}
    </fieldset>
  );
}

type PointsSystemSelectProps = { name: string; label: string; systems: PointsSystem[]; sessionType: string };

function PointsSystemSelect({ name, label, systems, sessionType }: PointsSystemSelectProps) {
  const { value, onChange } = useLegacyField(name);
  const options = useMemo(
    () =>
      systems
        .filter((system) => system.sessionType === sessionType)
        .map((system) => ({ label: system.name ?? '', value: system._id })),
    [systems, sessionType],
  );
  const ids: readonly string[] = value ?? [];
  return (
    <div>
      <span aria-hidden className="mb-1 block text-xs text-muted">
        {label}
      </span>
      <TreeView
        label={label}
        data={options}
        value={options.filter((option) => ids.includes(option.value))}
        onChange={(selection) => onChange(selection.map((option) => option.value))}
      />
    </div>
  );
}
