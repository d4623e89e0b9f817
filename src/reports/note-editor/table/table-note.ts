/*
 * Defines how a table is written as JSON and derives changed tables from a given one, which itself
 * stays as it was. Reading checks that the rows and both optional grids have the same shape, one
 * entry per column weight, and the functions that insert or delete keep all of them in step. A
 * grid of marks exists only while some cell is marked, so taking back the last mark also restores
 * the text.
 */
import { z } from 'zod';

const grid = <Entry extends z.ZodType>(entry: Entry) => z.array(z.array(entry)).optional();

/** A table as a note keeps it. The server's reports draw it, too. */
const tableNoteSchema = z
  .object({
    hasHeaderRow: z.boolean(),
    columnWeights: z.array(z.int().min(1)).min(1),
    /** The Markdown of each cell. */
    rows: z.array(z.array(z.string())).min(1),
    cellBackgrounds: grid(z.string().nullable()),
    cellTextCentered: grid(z.boolean()),
    /** px */
    borderWidth: z.int().min(0).max(10).optional(),
  })
  .refine(({ rows, cellBackgrounds, cellTextCentered, columnWeights: { length } }) =>
    [rows, cellBackgrounds ?? rows, cellTextCentered ?? rows].every(
      (grid) => grid.length === rows.length && grid.every((row) => row.length === length),
    ),
  );

export type TableNote = z.output<typeof tableNoteSchema>;

export const defaultTableNote: TableNote = {
  hasHeaderRow: false,
  columnWeights: [1, 1],
  rows: [
    ['', ''],
    ['', ''],
  ],
};

/** Nothing for a text that holds no table. */
export function parseTableNote(text: string): TableNote | undefined {
  // There are two ways to fail: JSON.parse throws, while safeParse returns a result without data.
  // Both end as undefined.
  try {
    return tableNoteSchema.safeParse(JSON.parse(text)).data;
  } catch {
    return undefined;
  }
}

export const serializeTableNote = (table: TableNote) => JSON.stringify(table);
/**
 * The exact text depends on the order of the keys in the default table, so reordering them changes
 * what an empty note is compared with.
 */
export const emptyTableText = serializeTableNote(defaultTableNote);

/**
 * Stands in when a table is drawn without a width of its own; it is not written into the text.
 */
export const DEFAULT_BORDER = 1;

/** A grid in which nothing is set says nothing. */
function withGrid<Name extends 'cellBackgrounds' | 'cellTextCentered'>(
  table: TableNote,
  name: Name,
  cells: TableNote[Name],
): TableNote {
  // Null, false and '' count as not set. Clearing the only coloured cell therefore removes the
  // whole grid.
  if (cells?.some((row) => row.some(Boolean))) return { ...table, [name]: cells };
  const { [name]: _, ...rest } = table;
  return rest as TableNote;
}

type Cell = readonly [row: number, column: number];

/**
 * Other rows are copied as well, so the result shares no array with the old grid. A row index that
 * matches none changes nothing.
 */
const withCell = <Entry>(rows: readonly (readonly Entry[])[], [row, column]: Cell, entry: Entry): Entry[][] =>
  rows.map((cells, i) => (i === row ? cells.with(column, entry) : [...cells]));

/**
 * The first mark needs a full grid to stand in: two rows of two cells give [[null, null], [null,
 * null]].
 */
const filled = <Entry>({ rows }: TableNote, entry: Entry): Entry[][] => rows.map((row) => row.map(() => entry));

export const withText = (table: TableNote, cell: Cell, text: string): TableNote => ({
  ...table,
  rows: withCell(table.rows, cell, text),
});
export const withBackground = (table: TableNote, cell: Cell, colour: string | null) =>
  withGrid(
    table,
    'cellBackgrounds',
    withCell<string | null>(table.cellBackgrounds ?? filled(table, null), cell, colour),
  );
export const withCentred = (table: TableNote, cell: Cell, isCentred: boolean) =>
  withGrid(table, 'cellTextCentered', withCell(table.cellTextCentered ?? filled(table, false), cell, isCentred));
export const withWeight = (table: TableNote, column: number, weight: number): TableNote => ({
  ...table,
  columnWeights: table.columnWeights.with(column, weight),
});

/** The same change of all grids that the table has, each with its own empty entry. */
const changed = (table: TableNote, change: <Entry>(grid: Entry[][], empty: Entry) => Entry[][]): TableNote => {
  const { cellBackgrounds, cellTextCentered } = table;
  // This still carries the old grids along. Each withGrid below replaces its grid or drops it,
  // also when the deleted row held the only mark.
  const next = { ...table, rows: change(table.rows, '') };
  const backgrounds = cellBackgrounds && change<string | null>(cellBackgrounds, null);
  const centred = cellTextCentered && change<boolean>(cellTextCentered, false);
  return withGrid(withGrid(next, 'cellBackgrounds', backgrounds), 'cellTextCentered', centred);
};

/**
 * Positions run from 0 to the number of rows, which appends.
 */
export const withRow = (table: TableNote, at: number) =>
  changed(table, (grid, empty) =>
    grid.toSpliced(
      at,
      0,
      table.columnWeights.map(() => empty),
    ),
  );

/**
 * The schema demands one row at least, so a single row stays and the same table comes back.
 */
export const withoutRow = (table: TableNote, at: number) =>
  table.rows.length < 2 ? table : changed(table, (grid) => grid.toSpliced(at, 1));

/**
 * The weights come after the spread, which would otherwise bring back the old ones. A new column
 * has weight 1: [1, 2] with one inserted at 1 becomes [1, 1, 2].
 */
export const withColumn = (table: TableNote, at: number): TableNote => ({
  ...changed(table, (grid, empty) => grid.map((row) => row.toSpliced(at, 0, empty))),
  columnWeights: table.columnWeights.toSpliced(at, 0, 1),
});

/**
 * Cells and weights have to shrink together, or parseTableNote would refuse the stored text.
 */
export const withoutColumn = (table: TableNote, at: number): TableNote =>
  table.columnWeights.length < 2
    ? table
    : {
        ...changed(table, (grid) => grid.map((row) => row.toSpliced(at, 1))),
        columnWeights: table.columnWeights.toSpliced(at, 1),
      };
