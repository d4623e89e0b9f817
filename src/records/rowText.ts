/** A text that may name the record it is about. */
export type RowText<Row> = string | ((row: Row) => string);

export const rowText = <Row>(text: RowText<Row>, row: Row) => (typeof text === 'string' ? text : text(row));
