/*
 * Turns rows of results into tables. A row is a label with its cells, filled up to three places so
 * that rows without a total keep the same columns. The short summary uses the table without heads,
 * the full list with them; there the first head keeps the default alignment and the others stand
 * on the right, above their figures.
 */
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import type { Calculation, PersonInput } from './calculate.ts';
import { detailRows, type ResultRow } from './result-rows.ts';

/** Rows of results as a table, with heads if it has any. */
export const ResultTable = ({ rows, heads }: { rows: ResultRow[]; heads?: readonly string[] }) => (
  <GridStyledTable
    headerItems={heads?.map((label, index) => ({ label, align: index ? 'text-right' : undefined }))}
    rowItems={rows.map(([label, ...cells]) => [
      { value: label, cellStyle: 'h-6 min-w-28 text-muted' },
      ...[0, 1, 2].map((place) => ({
        value: cells[place],
        cellStyle: 'h-6 w-1/6 text-right whitespace-nowrap text-strong',
      })),
    ])}
  />
);

/**
 * Of the inputs only the peak is needed, because the labels name it: 1.1 gives 'Total travel from
 * FD under 1.1g'.
 */
interface SetupSheetXEGen1CalculationsProps {
  result: Calculation;
  calculationInput: Pick<PersonInput, 'gLatPeak'>;
}

/** Every result of the calculation. */
export const SetupSheetXEGen1Calculations = ({ result, calculationInput }: SetupSheetXEGen1CalculationsProps) => (
  <ResultTable rows={detailRows(result, calculationInput.gLatPeak)} heads={['Name', 'Front', 'Rear', 'Total']} />
);
