/*
 * Works out a cell's text from its column definition: a getter function goes before the field
 * path, and a formatter function has the last word.
 */
import type { ColDef, ValueFormatterParams, ValueGetterParams } from 'ag-grid-community';
import { get } from 'es-toolkit/compat';

/** What the grid shows in a cell, without a grid. */
export function reportCellText<Row>({ field, valueGetter, valueFormatter }: ColDef<Row>, data: Row): string {
  // Column functions get only `data`, and formatters also `value`.
  const value =
    typeof valueGetter === 'function'
      ? valueGetter({ data } as ValueGetterParams<Row>)
      : field && get(data as object, field);
  const text =
    typeof valueFormatter === 'function' ? valueFormatter({ data, value } as ValueFormatterParams<Row>) : value;
  return `${text ?? ''}`;
}
