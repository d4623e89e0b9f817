import { type DocumentNode, type ExecutionArgs, type ExecutionResult, visit } from 'graphql';
import { isSecretName } from '../src/api/isSecretName.ts';
import { type Identified, mayHaveID, type Offer } from '../src/api/write-ids.ts';
import type { Context } from './context.ts';
import { roomFor } from './room.ts';

/** Stands under `extensions` of each answer. */
export const offer: Offer = { takesWriteIDs: true };

/** ms */
const DAY = 86_400_000;
export const KNOWN_WRITES = 'KnownWrite';

/** The id that came with a request, if it looks like one. */
export function writeIDOf(extensions: unknown): string | undefined {
  const { writeID } = (extensions ?? {}) as Identified;
  return typeof writeID === 'string' && /^[\w-]{8,64}$/.test(writeID) ? writeID : undefined;
}

/** Not all that is answered may lie on the disk: tokens, and secrets that this server itself forgets. */
function isKept(document: DocumentNode): boolean {
  let isKept = true;
  visit(document, {
    Field({ name: { value: name } }) {
      isKept &&= mayHaveID(name) && !isSecretName(name);
    },
  });
  return isKept;
}

/** An id counts for its person alone. */
const keyOf = ({ claims, writeID }: Context) => claims && writeID && `${claims.sub} ${writeID}`;

/**
 * A browser sends a request again by itself when its connection breaks before the answer, and people press a button twice.
 * What was answered to the first is answered to the second, too.
 */
export function answerBefore({ contextValue }: ExecutionArgs): ExecutionResult | undefined {
  const context = contextValue as Context;
  const key = keyOf(context);
  return key ? context.store.get(KNOWN_WRITES, key)?.answer : undefined;
}

/** Within the transaction of the write: both are stored, or none. */
export function keepAnswer({ document, contextValue }: ExecutionArgs, answer: ExecutionResult) {
  const context = contextValue as Context;
  const key = keyOf(context);
  if (!key || !isKept(document)) return;
  const { store } = context;
  // Without its answer, too, a write helps to make room.
  if (store.size > roomFor(context)) return;
  const now = Date.now();
  // The oldest come first.
  for (const { _id, at } of store.all(KNOWN_WRITES)) {
    if (at > now - DAY) break;
    store.remove(KNOWN_WRITES, _id);
  }
  store.put(KNOWN_WRITES, { _id: key, at: now, answer });
}
