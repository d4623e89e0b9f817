/*
 * Shows the drivers' championship after a session, with rank, points and export choice open to
 * edits. The loaded standings are left as they are: edits are held apart by row key, and
 * standingRows lays them over the standings at each render. The resulting rows feed the table, the
 * export button and, through standingsRecord, the save.
 */
import { useState } from 'react';
import { useGetSessionDriverStandingsQuery } from '../../api/generated/operations/GetSessionDriverStandings.ts';
import type { GetSessionDriverStandingsQuery } from '../../api/generated/types.ts';
import { Button } from '../../ui/Button.tsx';
import { CustomForm } from '../../ui/form/CustomForm.tsx';
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';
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

/**
 * In the order of the cells in rowItems below; a column moved here has to move there too.
 */
const headerItems = [
  { label: 'Export', columnWidth: 'w-16' },
  { label: 'Rank', columnWidth: 'w-24', align: 'text-right' },
  { label: 'Driver ID (no edit)' },
  { label: 'Start Number', align: 'text-right' },
  { label: 'Acronym' },
  { label: 'Live points:', columnWidth: 'w-32', align: 'text-right' },
];

/**
 * Builds the record of an answer without edits, by the same two steps as the record on screen, so
 * that the two can be compared.
 */
const recordOf = ({ session }: GetSessionDriverStandingsQuery) =>
  standingsRecord(standingRows(session?.driverChampionshipStandings ?? null, {}));

/** The drivers' championship after a session. */
export function ChampionshipStandingsTable({ sessionID }: { sessionID: string }) {
  const { data } = useGetSessionDriverStandingsQuery({ sessionID });
  // Holds just what was touched; a row without an entry shows its standing as loaded.
  const [edits, setEdits] = useState<StandingEdits>({});
  // Null while loading as well as for a session without standings. The table's empty text
  // therefore asks for data, so it doesn't claim too early that there are none.
  const standings = data?.session?.driverChampionshipStandings ?? null;
  const rows = standingRows(standings, edits);
  const { save, isSaving, question } = useSaveStandings(sessionID, 'Championship standings', {
    answer: data,
    recordOf,
    shown: standingsRecord(rows),
  });
  // Adds to the row's earlier edits: after { rank: 2 }, points of 50 give { rank: 2, points: 50 }.
  // Working from the previous state keeps both of two changes made before the next render.
  const change = ({ key }: StandingRow, edit: StandingEdit) =>
    setEdits((all) => ({ ...all, [key]: { ...all[key], ...edit } }));

  // An emptied input is stored as null, while undefined means not edited. Null is shown as empty
  // whatever the row holds, so that a cleared number doesn't come back under the user's hands.
  const number = (row: StandingRow, field: 'rank' | 'points') => (
    <PlainValueInput<number | null>
      aria-label={`${field} of ${row.standing.acronym}`}
      textAlign="right"
      step={field === 'rank' ? 1 : undefined}
      value={edits[row.key]?.[field] === null ? null : row[field]}
      onChange={(value) => change(row, { [field]: value })}
    />
  );
  // The checkbox shows isExported but stores the opposite, isLeftOut: unticking an exported row
  // stores true, ticking it again false.
  return (
    <>
      <CustomForm
        className="flex flex-col gap-2"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault();
          void save();
        }}
      >
        <GridStyledTable
          tableTitle="Championship Standings"
          headerItems={headerItems}
          emptyText={data && 'No standings yet'}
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
          <Button type="submit" isLoading={isSaving} disabled={isSaving || !data}>
            Save Championship Standings
          </Button>
        </div>
      </CustomForm>
      {question}
    </>
  );
}
