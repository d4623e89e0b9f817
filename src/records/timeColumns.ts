import type { ColDef, ColDefField } from 'ag-grid-community';

/** Start and end of an event or a session, on one clock. */
export const timeColumns = <Row>(
  field: 'tEvent' | 'tSession',
  clock: string,
  textOf: (time: string | null, row: Row) => string,
): ColDef<Row>[] =>
  ['Start', 'End'].map((side) => ({
    field: (field + side) as ColDefField<Row>,
    headerName: `${side} Time (${clock})`,
    valueFormatter: ({ value, data }) => (data ? textOf(value, data) : ''),
    minWidth: 143,
    flex: 1,
  }));
