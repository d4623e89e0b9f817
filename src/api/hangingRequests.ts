/** Milliseconds after which an answer is late. */
const LATE = 5_000;
/** Milliseconds after a hole in which a write may still be answered, since it may have taken effect. */
const PATIENCE = 20_000;

/** What is being asked, since when, and whether it writes. */
const requests = new Map<AbortController, { since: number; isWrite: boolean }>();

/** A request that can be given up. `signal` is the caller's own. */
export async function givingUp<Answer>(
  ask: (signal: AbortSignal) => Promise<Answer>,
  isWrite: boolean,
  signal?: AbortSignal,
): Promise<Answer> {
  const end = new AbortController();
  requests.set(end, { since: performance.now(), isWrite });
  try {
    return await ask(signal ? AbortSignal.any([signal, end.signal]) : end.signal);
  } finally {
    requests.delete(end);
  }
}

/**
 * After a hole in the network: what was asked in it is never answered. The browser, which asks a server only six things
 * at once, would keep everything else waiting behind it, and a form would go on saving for a quarter of an hour.
 */
export function giveUpHangingRequests() {
  for (const [end, { since, isWrite }] of requests) {
    if (performance.now() - since <= LATE) continue;
    if (!isWrite) end.abort(new Error('The server has not answered.'));
    else setTimeout(() => end.abort(new Error('The server has not answered. It may have saved this.')), PATIENCE);
  }
}
