/** What the grid tells of a key on a cell. */
interface KeyOnRow<Row> {
  event?: Event | null;
  data?: Row;
}

/** The row that a person opens by Enter on one of its cells. On a button within the cell that key is the button's. */
export function rowOpenedByKey<Row>({ event, data }: KeyOnRow<Row>): Row | undefined {
  const { key, target, defaultPrevented } = event as KeyboardEvent;
  return key === 'Enter' && !defaultPrevented && !(target as Element).closest('button') ? data : undefined;
}
