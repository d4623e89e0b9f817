import { onceFor } from '../../domain/onceFor.ts';

/** What the plot library takes for a date without reading a text; it shows the same in all zones. */
class WallClock extends Date {
  override getTimezoneOffset() {
    return 0;
  }
  override getMinutes() {
    return this.getUTCMinutes();
  }
}

const isClock = (value: unknown): value is string =>
  typeof value === 'string' && /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d{1,3})?$/.test(value);

/** Times as dates: the plot library would read the text of each anew at every drawing, which takes longer than its line. */
export const plotClocks = onceFor(
  (values: ArrayLike<unknown>): ArrayLike<unknown> =>
    isClock(values[0]) ? Array.from(values, (value) => (isClock(value) ? new WallClock(`${value}Z`) : value)) : values,
);
