/*
 * Lets the season form choose points systems for races and qualifying, as default and as
 * alternate. One query supplies the options, grouped by session type, and four rows bind them to
 * the form's fields by name. Users who may open the points system pages can also create a new one
 * from here.
 */
import { useGetPointsSystemsQuery } from '../../api/generated/operations/GetPointsSystems.ts';
import type { GetPointsSystemsQuery } from '../../api/generated/types.ts';
import { mayOpen } from '../../frame/mayOpen.ts';
import { Section } from '../../records/Section.tsx';
import { TreeFormRow } from '../../records/TreeFormRow.tsx';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { CreatePointsSystem } from '../points/CreatePointsSystem.tsx';
import { pointsSystemsOf } from '../points/points-record.ts';

/**
 * Form field, label and options key. The const assertion keeps the literal types, so the third
 * entry can index the grouped options.
 */
const lists = [
  ['pointsSystemRaceDefaultIDs', 'Default Race Points Systems', 'Race'],
  ['pointsSystemRaceAlternateIDs', 'Alternate Race Points Systems', 'Race'],
  ['pointsSystemQualiDefaultIDs', 'Default Quali Points Systems', 'Qualifying'],
  ['pointsSystemQualiAlternateIDs', 'Alternate Quali Points Systems', 'Qualifying'],
] as const;

/**
 * Two systems of type Race and one of type Qualifying give two options and one; a system of
 * another type appears in neither group. A missing name becomes an empty label, as the value is
 * what identifies the option.
 */
const optionsByType = (answer: GetPointsSystemsQuery) => {
  const optionsOf = (type: string) =>
    pointsSystemsOf(answer)
      .filter(({ sessionType }) => sessionType === type)
      .map(({ _id, name }) => ({ label: name ?? '', value: _id }));
  return { Race: optionsOf('Race'), Qualifying: optionsOf('Qualifying') };
};

/** By which systems the season's sessions are scored, and which others a session may take instead. */
export function SeasonPointsSystemsSection() {
  const { data } = useGetPointsSystemsQuery(undefined, { select: optionsByType });
  const { onAdd, dialogs } = useRowDialogs({ AddModal: CreatePointsSystem });
  return (
    <Section title="Points System" className="mt-2">
      {mayOpen('/admin/points-system') && (
        <Button isBesideField icon={Plus} className="w-fit" onClick={onAdd}>
          Add Points System
        </Button>
      )}
      {dialogs}
      {lists.map(([name, label, sessionType]) => (
        <TreeFormRow key={name} name={name} label={label} data={data?.[sessionType]} />
      ))}
    </Section>
  );
}
