import type { Context } from './context.ts';
import type { Store } from './store.ts';

interface Tries {
  failures: number;
  /** ms of the server's clock: when the next one may be made */
  next: number;
}

/** Failures after which nobody has to wait: people mistype. */
const FREE = 3;
/** ms */
const LONGEST = 30_000;
/** ms after which a name begins anew: long enough that waiting for it gains nothing */
const FORGOTTEN = 15 * 60_000;

const triesOf = new WeakMap<Store, Map<string, Tries>>();

/**
 * Begins a try to guess the password that belongs to a name, or refuses it: after some failures from one machine, the
 * next has to wait, each time longer. What it gives is told how the try went.
 */
export function beginTry({ store, client }: Context, username: string): (isRight: boolean) => void {
  const tries = triesOf.get(store) ?? new Map<string, Tries>();
  triesOf.set(store, tries);
  const now = performance.now();
  // The oldest come first.
  for (const [key, { next }] of tries) {
    if (next + FORGOTTEN > now) break;
    tries.delete(key);
  }
  const key = `${client} ${username.slice(0, 100)}`;
  const { failures, next } = tries.get(key) ?? { failures: 0, next: now };
  if (next > now) throw new Error(`Too many wrong passwords. Try again in ${Math.ceil((next - now) / 1000)} s.`);

  return (isRight) => {
    tries.delete(key);
    if (isRight) return;
    const wait = failures < FREE ? 0 : Math.min(LONGEST, 1000 * 2 ** (failures - FREE));
    tries.set(key, { failures: failures + 1, next: performance.now() + wait });
  };
}
