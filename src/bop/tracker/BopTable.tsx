import { useMemo } from 'react';
import type { GridStyledTable as TableContent } from '../../domain/grid-styled-table.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';

type Cell = TableContent['rows'][number][number];

/** Letters of a name that must wrap, to leave room for the limits */
const LONG = 24;

/** With many sessions the table is wider than its place: a heading stays in sight, and a car's name on its line. */
const keptCell = (cell: Cell, column: number) => {
  if (cell.colSpan) return { ...cell, value: <span className="sticky left-2">{cell.value}</span> };
  if (column > 0) return cell;
  if (String(cell.value).length <= LONG) return { ...cell, cellStyle: `${cell.cellStyle} whitespace-nowrap` };
  return { ...cell, value: <span className="mx-auto block w-max max-w-45">{cell.value}</span> };
};

/** Limits over sessions. The names of sessions, cars and limits stay in sight while it scrolls. */
export function BopTable({ cols, rows, testID }: TableContent & { testID: string }) {
  const table = useMemo(
    () => ({
      headerItems: cols.map((column) => ({ columnWidth: 'min-w-28', ...column })),
      rowItems: rows.map((row) => row.map(keptCell)),
    }),
    [cols, rows],
  );
  return <GridStyledTable isPanel {...table} testID={testID} />;
}
