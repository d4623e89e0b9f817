/** Milliseconds after which an answer is late. */
const LATE = 5_000;

/** What is being read, and since when. */
const reads = new Map<AbortController, number>();

/** A read that can be given up. `signal` is the caller's own. */
export async function givingUp<Answer>(
  read: (signal: AbortSignal) => Promise<Answer>,
  signal?: AbortSignal,
): Promise<Answer> {
  const end = new AbortController();
  reads.set(end, performance.now());
  try {
    return await read(signal ? AbortSignal.any([signal, end.signal]) : end.signal);
  } finally {
    reads.delete(end);
  }
}

/**
 * After a hole in the network: what was asked in it is never answered, and the browser, which asks a server only six
 * things at once, would keep everything else waiting behind it.
 */
export function giveUpHangingReads() {
  for (const [end, since] of reads) {
    if (performance.now() - since > LATE) end.abort(new Error('The server has not answered.'));
  }
}
