import { throttle } from 'es-toolkit';
import { useCallback, useEffect, useRef, useState } from 'react';
import { sendAgain } from '../api/sentWrites.ts';
import { inSteps, useWrite, type Write } from '../api/useWrite.ts';
import { logger } from '../frame/base/log.ts';
import { showFailure, showSuccessNotification } from '../frame/base/notifications.tsx';
import { type Outcome, sendMany } from './sendMany.ts';

interface ManyWrites<Row, Answer> extends Pick<Write<unknown>, 'refresh'> {
  send: (row: Row) => Promise<Answer>;
  /** "12 issues created"; left out where the screen itself shows it. */
  done?: (count: number) => string;
  /** "3 of 12 issues could not be created". The reason stands below it, if all have the same. */
  failed: (count: number, all: number) => string;
}

/** ms between two looks at how far it is */
const PACE = 200;

/**
 * Writes many rows, a few at a time. Each keeps what became of it, and `run` with the same rows sends only those that
 * aren't stored yet, nor on their way. A row is known by itself: one that is made anew is sent anew.
 */
export function useManyWrites<Row, Answer>({ send, done, failed, refresh }: ManyWrites<Row, Answer>) {
  const outcomes = useRef(new Map<Row, Outcome<Answer>>());
  const underWay = useRef(new Map<Row, Promise<unknown>>());
  const [shown, setShown] = useState<ReadonlyMap<Row, Outcome<Answer>>>(outcomes.current);
  const [show] = useState(() => throttle(() => setShown(new Map(outcomes.current)), PACE));
  useEffect(() => show.cancel, [show]);

  const write = useWrite({
    useMutation: inSteps((rows: readonly Row[]) =>
      sendMany(
        rows,
        (row) => sendAgain(outcomes.current.get(row)?.error, () => send(row)),
        (row, outcome) => {
          outcomes.current.set(row, outcome);
          show();
        },
      ),
    ),
    // Each row says it for itself.
    failed: null,
    refresh,
  });

  const isStored = (row: Row) => outcomes.current.has(row) && !outcomes.current.get(row)?.reason;

  /** Resolves to the rows that are still to be stored: those that the server has refused. */
  async function run(rows: readonly Row[]) {
    const others = rows.flatMap((row) => underWay.current.get(row) ?? []);
    const rest = rows.filter((row) => !isStored(row) && !underWay.current.has(row));
    if (rest.length) await sendRest(rest);
    await Promise.all(others);
    return rows.filter((row) => !isStored(row));
  }

  async function sendRest(rest: readonly Row[]) {
    const sending = write(rest).finally(() => {
      for (const row of rest) underWay.current.delete(row);
    });
    for (const row of rest) underWay.current.set(row, sending);
    await sending;
    show.flush();
    const refused = rest.filter((row) => !isStored(row));
    const count = rest.length - refused.length;
    if (count && done) showSuccessNotification(done(count));
    if (refused.length) {
      const reasons = [...new Set(refused.map((row) => outcomes.current.get(row)?.reason))];
      const text = failed(refused.length, rest.length);
      showFailure(text, reasons.length === 1 ? reasons[0] : undefined);
      logger.error(text, reasons.slice(0, 10));
    }
  }
  /** The same function until another row has its outcome. */
  const outcomeOf = useCallback((row: Row) => shown.get(row), [shown]);
  return { run, isPending: write.isPending, outcomeOf };
}
