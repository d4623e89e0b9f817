import type { AllTableVars } from '../../../api/generated/types.ts';

/** A table of figures with a name: its cells, row after row, and how many make a row. */
export interface CustomTable {
  name: string | null;
  table: Partial<AllTableVars> | null;
}

/** A semicolon goes before a comma, which may stand in the figures themselves. */
function separatorOf(firstLine: string) {
  if (firstLine.includes('|')) return '|';
  return firstLine.includes(';') || !firstLine.includes(',') ? ';' : ',';
}

/** The last mark is the decimal one; those before it group the digits, as blanks do. What begins with no figure is none. */
function figureOf(cell: string): number | null {
  const figure = Number.parseFloat(cell.replace(/[.,](?=.*[.,])|(?<=\d)\s(?=\d{3})/g, '').replace(',', '.'));
  return Number.isFinite(figure) ? figure : null;
}

/** Reads a table from the text of a file. An empty cell keeps its place, so that the columns stay what they are. */
export function readCustomTable(text: string): { data: (number | null)[]; width: number } {
  const lines = text.split(/\r?\n/).filter((line) => line.trim());
  const separator = separatorOf(lines[0] ?? '');
  const rows = lines.map((line) => line.split(separator).map((cell) => cell.trim()));
  // Some programs end each line with a separator.
  const width = Math.max(0, ...rows.map((row) => row.findLastIndex((cell) => cell) + 1));
  return {
    width,
    data: rows.flatMap((row) => Array.from({ length: width }, (_, place) => figureOf(row[place] ?? ''))),
  };
}

/** Its cells as they stand in the file. Without a width they are one row. */
export function rowsOf({ data, width }: Partial<AllTableVars>): (number | null)[][] {
  const cells = data ?? [];
  const length = width && width > 0 ? width : cells.length;
  return Array.from({ length: length && Math.ceil(cells.length / length) }, (_, row) =>
    cells.slice(row * length, (row + 1) * length),
  );
}
