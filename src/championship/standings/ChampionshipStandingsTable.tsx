import { useState } from 'react';
import { useGetSessionDriverStandingsQuery } from '../../api/generated/operations/GetSessionDriverStandings.ts';
import { Button } from '../../ui/Button.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';
import {
  type StandingEdit,
  type StandingEdits,
  type StandingRow,
  standingRows,
  standingsRecord,
} from './championship-standings.ts';
import { ExportStandingsButton } from './ExportStandingsButton.tsx';
import { useSaveStandings } from './useSaveStandings.ts';

const headerItems = [
  { label: 'Export', columnWidth: 'w-16' },
  { label: 'Rank', columnWidth: 'w-24', align: 'text-right' },
  { label: 'Driver ID (no edit)' },
  { label: 'Start Number', align: 'text-right' },
  { label: 'Acronym' },
  { label: 'Live points:', columnWidth: 'w-32', align: 'text-right' },
];

/** The drivers' championship after a session. */
export function ChampionshipStandingsTable({ sessionID }: { sessionID: string }) {
  const { data } = useGetSessionDriverStandingsQuery({ sessionID });
  const [edits, setEdits] = useState<StandingEdits>({});
  const { save, isSaving } = useSaveStandings(sessionID, 'Championship standings');
  const rows = standingRows(data?.session?.driverChampionshipStandings ?? null, edits);
  const change = ({ key }: StandingRow, edit: StandingEdit) =>
    setEdits((all) => ({ ...all, [key]: { ...all[key], ...edit } }));

  const number = (row: StandingRow, field: 'rank' | 'points') => (
    <PlainInput
      type="number"
      aria-label={`${field} of ${row.standing.acronym}`}
      size="sm"
      spacing="tight"
      textAlign="right"
      value={edits[row.key]?.[field] ?? row[field]}
      onChange={(text) => change(row, { [field]: text })}
    />
  );
  return (
    <section className="flex flex-col gap-2">
      <GridStyledTable
        tableTitle="Championship Standings"
        headerItems={headerItems}
        rowKeys={rows.map(({ key }) => key)}
        rowItems={rows.map((row) => [
          {
            value: (
              <CheckBox
                aria-label={`Export ${row.standing.acronym}`}
                checked={row.isExported}
                onChange={() => change(row, { isLeftOut: row.isExported })}
              />
            ),
          },
          { value: number(row, 'rank') },
          { value: row.standing.driverID, cellStyle: 'text-muted' },
          { value: row.standing.startNumber, cellStyle: 'text-right' },
          { value: row.standing.acronym },
          { value: number(row, 'points') },
        ])}
      />
      <div className="flex gap-2">
        <ExportStandingsButton rows={rows} />
        <Button isLoading={isSaving} disabled={isSaving || !data} onClick={() => save(standingsRecord(rows))}>
          Save Championship Standings
        </Button>
      </div>
    </section>
  );
}
