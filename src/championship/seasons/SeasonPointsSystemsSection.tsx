import { useMemo } from 'react';
import { useGetPointsSystemsQuery } from '../../api/generated/operations/GetPointsSystems.ts';
import type { GetPointsSystemsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { Button } from '../../ui/Button.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { Plus } from '../../ui/icons.ts';
import { useLegacyField } from '../../ui/LegacyForm.tsx';
import { Section } from '../pattern/Section.tsx';
import { useRowDialogs } from '../pattern/useRowDialogs.tsx';
import { CreatePointsSystem } from '../points/CreatePointsSystem.tsx';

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
  const { onAdd, dialogs } = useRowDialogs({ AddModal: CreatePointsSystem });
  return (
    <Section title="Points System" className="mt-2">
      <Button icon={Plus} className="w-fit" onClick={onAdd}>
        Add Points System
      </Button>
      {dialogs}
      {lists.map(([name, label, sessionType]) => (
        <PointsSystemSelect key={name} name={name} label={label} systems={data} sessionType={sessionType} />
      ))}
    </Section>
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
