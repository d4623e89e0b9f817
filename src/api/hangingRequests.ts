import { MAYBE_SAVED } from './sentWrites.ts';

/** Milliseconds after which an answer is late. */
const LATE = 5_000;
/** Milliseconds after a hole in which a write may still be answered, since it may have taken effect. */
const PATIENCE = 20_000;
/** A browser asks a server only so many things at once. All others wait in it, and leave when nobody expects it. */
const AT_ONCE = 6;
/** Milliseconds after which somebody else may have changed what is about to be written. */
const OLD = 1_000;

/** Milliseconds in which the answer to a read has to begin. Then it is asked again, each time with twice the patience. */
const BEGINNING = 20_000;
/** So often a read is sent. Some answers take a busy server longer. */
const TRIES = 4;

/** Has not answered a read, however often it was asked. */
export class NoAnswer extends Error {
  override name = 'NoAnswer';
}

/** What is being asked, since when, and whether it writes. */
const requests = new Map<AbortController, { since: number; isWrite: boolean }>();

/** Sends a request, and tells when its answer begins. */
type Ask<Answer> = (signal: AbortSignal, begins: () => void) => Promise<Answer>;

/** A request that can be given up. `signal` is the caller's own. */
export async function givingUp<Answer>(ask: Ask<Answer>, isWrite: boolean, signal?: AbortSignal): Promise<Answer> {
  if (isWrite) return once(ask, isWrite, signal);
  // The browser may have sent it on a connection that a router has forgotten.
  for (let tries = 1, patience = BEGINNING; ; tries++, patience *= 2)
    try {
      return await once(ask, isWrite, signal, patience);
    } catch (error) {
      if (!(error instanceof NoAnswer) || tries === TRIES) throw error;
    }
}

async function once<Answer>(ask: Ask<Answer>, isWrite: boolean, signal?: AbortSignal, patience?: number) {
  const end = new AbortController();
  requests.set(end, { since: performance.now(), isWrite });
  const late = patience && setTimeout(() => end.abort(new NoAnswer('The server has not answered.')), patience);
  try {
    return await ask(signal ? AbortSignal.any([signal, end.signal]) : end.signal, () => clearTimeout(late));
  } finally {
    clearTimeout(late);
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
    else setTimeout(() => end.abort(new Error(MAYBE_SAVED)), PATIENCE);
  }
}

/** Resolves when the browser would send a request at once. Fails if that took too long to write without another look. */
export async function freeConnection(): Promise<void> {
  const since = performance.now();
  while (requests.size >= AT_ONCE) await new Promise((resolve) => setTimeout(resolve, 50));
  if (performance.now() - since > OLD) throw new Error('The server has not answered.');
}
