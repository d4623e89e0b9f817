import { randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { Store } from './store.ts';

/** All that the store knows of a password. */
export interface Hashed {
  salt: string;
  hash: string;
}

const BYTES = 32;
const derive = promisify<string, string, number, Buffer>(scrypt);
const newSalt = () => randomBytes(16).toString('hex');

/** Slow on purpose, so it runs on another thread. */
export async function hashPassword(password: string, salt = newSalt()): Promise<Hashed> {
  return { salt, hash: (await derive(password, salt, BYTES)).toString('hex') };
}

/** Hashed as the person's own is. Where there is none it takes as long, so that nobody learns who has an account. */
export const hashLikeOwn = (store: Store, personID: string | undefined, password: string) =>
  hashPassword(password, store.get('Password', personID ?? '')?.salt);

export function isPassword(store: Store, personID: string, tried: Hashed | undefined): boolean {
  const own = store.get('Password', personID);
  return !!own && !!tried && same(own.hash, tried.hash);
}

/** Tokens hold this number and end when it grows. */
export const resetsOf = (store: Store, personID: string): number => store.get('Password', personID)?.resets ?? 0;

/**
 * A new password ends all sign-ins so far, since somebody else may be behind them. The one that it was changed with goes
 * on, if its mark is given. Passwords have a collection of their own, which no query reads.
 */
export function changePassword(store: Store, personID: string, { salt, hash }: Hashed, goesOn?: string) {
  store.put('Password', { _id: personID, salt, hash, resets: resetsOf(store, personID) + 1, goesOn });
}

/** For a store that serves nobody yet: everybody would wait for the hash. */
export function setPassword(store: Store, personID: string, password: string) {
  const salt = newSalt();
  changePassword(store, personID, { salt, hash: scryptSync(password, salt, BYTES).toString('hex') });
}

export function same(a: string, b: string): boolean {
  const [left, right] = [Buffer.from(a), Buffer.from(b)];
  return left.length === right.length && timingSafeEqual(left, right);
}
