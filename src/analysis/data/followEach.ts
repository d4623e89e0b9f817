/*
 * Keeps the running server subscriptions equal to a wanted list, so callers hand over the whole
 * list each time. Each entry, either an id or a contestant with sessions, becomes a string key,
 * and comparing keys with the running ones tells what begins and what ends. Runs can be grouped
 * into such contestant entries first.
 */
import type { Operation } from '../../api/operation.ts';
import { subscriptionClient } from '../../api/subscriptions.ts';
import { logger } from '../../frame/base/log.ts';

/** The sessions in which a contestant drives, as the server asks for them */
export type Scope = { contestantID: string; sessionIDs: string[] };

interface ScopedRun {
  contestant?: { _id?: string | null } | null;
  session?: { _id?: string | null } | null;
}

export function groupSessionsByContestant(runs: readonly ScopedRun[]): Scope[] {
  const sessions = new Map<string, Set<string>>();
  for (const { contestant, session } of runs) {
    if (!contestant?._id || !session?._id) continue;
    sessions.set(contestant._id, (sessions.get(contestant._id) ?? new Set()).add(session._id));
  }
  // Sorted because keyOf joins the ids in order: the same sessions met as s2, s1 must not look
  // like a new scope.
  return [...sessions].map(([contestantID, ids]) => ({ contestantID, sessionIDs: [...ids].sort() }));
}

type Subscribed = { id?: string | null } | Scope;
/**
 * Contestant c1 with sessions s1 and s2 gives 'c1:s1|s2'. A further session gives another key, so
 * the scope is subscribed anew.
 */
const keyOf = (one: Subscribed) =>
  'contestantID' in one ? `${one.contestantID}:${one.sessionIDs.join('|')}` : (one.id ?? '');

/** What the log says of them */
type Log = { received: () => void; followed: (keys: readonly string[]) => void };

const overviewLog = (label: string): Log => ({
  received: () => logger.log(`Overview: Subscription ${label} received data.`),
  followed: ({ length }) =>
    logger.log(
      length > 0 ? `Overview: synced ${label} subscriptions.` : `Overview: disconnect ${label} subscriptions.`,
    ),
});

/** As pages with subscriptions of their own tell of them */
export const subscriptionLog = (page: string, message: string, updates: string): Log => ({
  received: () => logger.log(`${page}: Subscription ${message} received data.`),
  followed: (keys) =>
    keys.length > 0
      ? logger.log(`${page}: Initialize subscriptions to ${updates}`, keys)
      : logger.log(`${page}: Disconnected subscription to ${updates}`),
});

/** Keeps one subscription for each entry of a list that changes. `label` is its name in the log. */
export function followEach<Data, Variables extends Subscribed>(
  label: string | Log,
  document: Operation<Data, Variables>,
  react: (data: Data) => void,
) {
  const log = typeof label === 'string' ? overviewLog(label) : label;
  // Lives on between calls of the returned function; an empty list therefore ends all that is
  // running.
  const ends = new Map<string, () => void>();
  return (wanted: readonly Variables[]) => {
    const all = new Map(wanted.map((one) => [keyOf(one), one]));
    const ended = [...ends.keys()].filter((key) => !all.has(key));
    const begun = [...all].filter(([key]) => !ends.has(key));
    if (ended.length + begun.length === 0) return;
    // New ones begin before old ones end, so a contestant whose sessions change is not without a
    // subscription in between.
    for (const [key, variables] of begun) {
      const { unsubscribe } = subscriptionClient
        .subscription<Data, Variables>(document, ...([variables] as never))
        .subscribe(({ data }) => {
          if (!data) return;
          log.received();
          react(data);
        });
      ends.set(key, unsubscribe);
    }
    for (const key of ended) {
      ends.get(key)?.();
      ends.delete(key);
    }
    log.followed([...all.keys()]);
  };
}
