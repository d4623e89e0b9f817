import { isOpen, isTogether, type QueuedEdit } from './edit.ts';
import type { Way } from './kinds.ts';

type WayOf = (edit: QueuedEdit) => Way;

const isRested = ({ restsUntil = 0, retryAt = 0 }: QueuedEdit) => Math.max(restsUntil, retryAt) <= performance.now();

/** Of one record's edits those that may be sent now. What was chosen together waits for all of it. */
export function dueOf(edits: readonly QueuedEdit[]): QueuedEdit[] {
  const open = edits.filter(isOpen);
  return open.filter((edit) => open.every((other) => !isTogether(other, edit) || isRested(other)));
}

/** Which of them go in the next request, and how. */
export function nextRequest(due: readonly QueuedEdit[], wayOf: WayOf): [Way, QueuedEdit[]] {
  // After a refusal each choice goes alone, so that a bad one doesn't hold back the others.
  const unrefused = due.filter(({ refusals }) => !refusals);
  const [first] = unrefused.length ? unrefused : due;
  const way = wayOf(first);
  if (way.isOnce) return [way, [first]];
  const along = unrefused.length ? unrefused : due.filter((edit) => isTogether(edit, first));
  return [way, inOneRequest(along, first, wayOf)];
}

/** Those that the server takes in one request with the first. */
export function inOneRequest(edits: readonly QueuedEdit[], first: QueuedEdit, wayOf: WayOf): QueuedEdit[] {
  const way = wayOf(first);
  return edits.filter((edit) => wayOf(edit) === way && way.target?.(edit) === way.target?.(first));
}
