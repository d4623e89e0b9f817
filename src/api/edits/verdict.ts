import { isKnown, type Placed, type QueuedEdit } from './edit.ts';
import type { Way } from './kinds.ts';
import { type Fields, isEntry, isItem, isSame, isSameAt, lay, type Value, valueAt, wholeOf } from './record-path.ts';
import type { TypedElsewhere } from './typed-elsewhere.ts';

// What the server's record says of an edit. Nothing here changes one, or knows the time.

export const DELETED = 'Somebody has deleted this record meanwhile.';
export const OVERTAKEN = 'Somebody else has changed this value meanwhile.';
const WRITTEN_IN = 'Somebody else has written in it since. Delete it all the same?';
const CUT_OFF =
  'The connection was lost before this was saved. It changes later runs, too, so it is not repeated unasked.';

/** What is known beside the edit and the server's record. */
export interface Situation {
  way: Way;
  /** It was typed a moment ago, so it is newer than what stands there. */
  isFresh: boolean;
  /** What follows from it in the record. */
  followers: Placed;
  /** What was chosen with it and has still to be stored. */
  together: readonly QueuedEdit[];
  elsewhere: Pick<TypedElsewhere, 'since' | 'has' | 'hasPassedOn'>;
}

/**
 * Before an edit is sent, for the first time or once more:
 *
 *   send     the server doesn't have it
 *   there    the record holds it, with all that belongs to it
 *   saved    the record has shown it, though somebody has changed it since
 *   yields   the same person has typed something else there in another window, which sends that
 *   refused  for this reason: its person decides
 */
type Verdict = 'send' | 'there' | 'saved' | 'yields' | { refused: string };

export function beforeSending(edit: QueuedEdit, record: Fields | undefined, situation: Situation): Verdict {
  const { way, isFresh, followers, together, elsewhere } = situation;
  const now = valueAt(record, edit.path);
  if (mayGiveWay(edit, way) && elsewhere.since(edit)) return 'yields';
  if (isSameAt(edit.path, now, edit.value)) {
    // The record may hold the value already, and later ones not.
    if (way.isOnce && !edit.isSent) return 'send';
    if (way.tells || way.isProposed?.(edit, record ?? {})) return 'send';
    // It may have been there before, without what follows from it or was chosen with it.
    const isWhole =
      followers.every(([path, value]) => isSame(valueAt(record, path), value)) &&
      together.every(({ path, value }) => isSameAt(path, valueAt(record, path), value));
    return isWhole ? 'there' : 'send';
  }
  if (way.isOnce && edit.isSent) return edit.seen ? 'saved' : { refused: CUT_OFF };
  const reason = way.misses?.(edit, record ?? {});
  if (reason) return { refused: reason };
  if ((isFresh && !way.replacesNobody) || isKnown(edit, now) || elsewhere.hasPassedOn(edit, now)) return 'send';
  if (mayGiveWay(edit, way) && elsewhere.has(edit, now)) return 'send';
  return { refused: !record ? DELETED : isItem(edit.path) ? WRITTEN_IN : OVERTAKEN };
}

/** Does what the same person types in another window take its place? */
export const mayGiveWay = ({ path }: QueuedEdit, { isOnce, replacesNobody }: Way) =>
  !isOnce && !replacesNobody && !isItem(path);

/** The id of what the server has made of an edit: the empty text if that is gone again, and nothing if it has made nothing. */
export function madeOf(edit: QueuedEdit, record: Fields | undefined, { idsIn, isMade }: Way): string | undefined {
  const { others, madeID } = edit;
  if (!idsIn || !isMade || !record || !others) return undefined;
  const ids = idsIn(record).filter((id) => !others.includes(id));
  // Somebody may have changed it already, or deleted it.
  if (madeID) return ids.includes(madeID) ? madeID : '';
  return ids.find((id) => isMade(edit, record, id)) ?? (madeID === '' ? (ids.at(-1) ?? '') : undefined);
}

/**
 * After it was there and has given way to another value. In a list that may be an accident: somebody has sent the list as
 * it was before this entry, since both were on their way at once. Then a value that it had replaced is back, and another
 * entry has changed, too. Half of these signs leave it to the person.
 */
export function fateOf(edit: QueuedEdit, record: Value): 'replaced' | 'undone' | 'unclear' {
  // Whoever sends a list has an entry in it. Only on purpose is it emptied as a whole.
  if (!isEntry(edit.path) || valueAt(record, wholeOf(edit.path)) == null) return 'replaced';
  const value = valueAt(record, edit.path);
  const isBack = isKnown(edit, value) || edit.former.some((old) => isSame(old, value));
  const isAlone = isSame(valueAt(lay(record, edit.path, edit.value), wholeOf(edit.path)), edit.heldIn);
  if (isBack === isAlone) return 'unclear';
  return isBack ? 'undone' : 'replaced';
}

/** What an edit has seen when a state of the record has arrived. `isNewer` than its save: a push may be older. */
export function seenIn(edit: QueuedEdit, record: Value, isNewer: boolean): QueuedEdit['seen'] {
  const { seen, isSent, isSaved, path, value } = edit;
  if (isSameAt(path, valueAt(record, path), value)) return isSent || isSaved ? 'there' : undefined;
  if (seen === 'there') return fateOf(edit, record);
  const isUndone = !seen && isSaved && isEntry(path) && isNewer && fateOf(edit, record) === 'undone';
  return isUndone ? 'undone' : seen;
}

/** When everything that was under way has arrived: `settled` needs no more watching. */
export function atLast(edit: QueuedEdit, record: Value, { misses }: Way): 'settled' | 'undone' | 'unclear' {
  const now = valueAt(record, edit.path);
  if (isSame(now, edit.value)) return 'settled';
  // What is sent to a place in a list misses it if somebody changes the list at the same time.
  if (misses && isKnown(edit, now)) return 'undone';
  if (!isEntry(edit.path)) return 'settled';
  // Its push was missed, and nobody can tell whether the other value came there on purpose.
  return fateOf(edit, record) === 'undone' ? 'undone' : 'unclear';
}
