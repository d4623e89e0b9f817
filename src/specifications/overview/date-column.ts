/*
 * Builds an ag-grid column that shows date strings as clock text and `missing` where there is no
 * value; `column` is spread last, so its own width or formatter wins.
 */
import type { ColDef } from 'ag-grid-community';
import { dateClockText } from '../../domain/clock-text.ts';
import { timeLocale } from '../../frame/base/timeLocale.ts';

/** A column of instants on this machine's clock. */
export const dateColumn = <Row>(column: ColDef<Row>, missing = ''): ColDef<Row> => ({
  width: 180,
  valueFormatter: ({ value }) =>
    value ? dateClockText(Date.parse(value), { locale: timeLocale(), isAligned: true }) : missing,
  ...column,
});
