import { limitAsync } from 'es-toolkit';
import { reasonOf } from '../api/reasonOf.ts';

/** What became of a row: the server's answer, or why it has none. */
export type Outcome<Answer> =
  { answer: Answer; reason?: undefined; error?: undefined } | { reason: string; error?: unknown };

/** A browser opens six connections to a server, and the page needs some for itself. */
const AT_ONCE = 4;

/** One request for each row, a few at a time. It never fails: each row has an outcome of its own, in the given order. */
export function sendMany<Row, Answer>(
  rows: readonly Row[],
  send: (row: Row) => Promise<Answer>,
  onEnd?: (row: Row, outcome: Outcome<Answer>) => void,
) {
  const sendOne = limitAsync(async (row: Row) => {
    const outcome = await send(row).then(
      (answer): Outcome<Answer> => ({ answer }),
      (error): Outcome<Answer> => ({ reason: reasonOf(error) || 'It could not be saved.', error }),
    );
    onEnd?.(row, outcome);
    return outcome;
  }, AT_ONCE);
  return Promise.all(rows.map(sendOne));
}
