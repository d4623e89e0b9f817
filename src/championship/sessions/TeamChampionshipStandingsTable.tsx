/*
 * Shows the teams' standings with rank and points as inputs, each bound by index to an entry of
 * the form's teamChampionshipStandings. Row order must stay the order of that array, or an input
 * would write to another team.
 */
import { useFormContext } from 'react-hook-form';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import type { SessionEditValues } from './session-form.ts';

export function TeamChampionshipStandingsTable() {
  const { control, getValues } = useFormContext<SessionEditValues>();
  // For index 2 and points the field is teamChampionshipStandings.2.points.
  const number = (index: number, field: 'rank' | 'points', team: string) => (
    <NumberField
      control={control}
      name={`teamChampionshipStandings.${index}.${field}`}
      aria-label={`${field} of ${team}`}
      textAlign="right"
      step={field === 'rank' ? 1 : undefined}
    />
  );
  // getValues reads without subscribing, which is enough here: the inputs follow their own fields,
  // and the table neither adds nor removes teams.
  return (
    <GridStyledTable
      headerItems={[
        { label: 'Rank', columnWidth: 'w-24' },
        { label: 'Name' },
        { label: 'Points', columnWidth: 'w-32' },
      ]}
      emptyText="No standings yet"
      rowItems={getValues('teamChampionshipStandings').map(({ team }, index) => {
        const name = team?.name ?? '';
        return [{ value: number(index, 'rank', name) }, { value: name }, { value: number(index, 'points', name) }];
      })}
    />
  );
}
