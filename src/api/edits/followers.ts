import type { Edit, Placed, QueuedEdit } from './edit.ts';
import type { View } from './kinds.ts';
import { isSame, isSamePath, isWithin, lay, type Path, type Value, valueAt } from './record-path.ts';

/** What is known to have stood at some places of a record. */
type KnownValues = QueuedEdit['around'];

export const knownAt = (known: KnownValues, path: Path): readonly Value[] =>
  known.find(([one]) => isSamePath(one, path))?.[1] ?? [];

/** Each place once, with all its values. */
export const withKnown = (known: KnownValues, placed: Placed): KnownValues =>
  placed.reduce((all, [path, value]) => {
    const values = knownAt(all, path);
    if (values.some((one) => isSame(one, value))) return all;
    return [...all.filter(([one]) => !isSamePath(one, path)), [path, [...values, value]]];
  }, known);

/** What follows from an edit in a state of its record, but for places that were typed into by themselves. */
export const followersOf = ({ derive }: View, { path, kept }: QueuedEdit, record: Value): Placed =>
  (derive?.(record ?? {}, path) ?? []).filter(([one]) => !kept.some((whole) => isWithin(one, whole)));

/** The edits, each before what follows from it, and the record with all of them in it. */
export function withFollowers(viewOf: (edit: QueuedEdit) => View, record: Value, edits: readonly QueuedEdit[]) {
  let after = record;
  const all: Edit[] = [];
  const followed = new Map<QueuedEdit, Placed>();
  for (const edit of edits) {
    after = lay(after, edit.path, edit.value);
    const followers = followersOf(viewOf(edit), edit, after);
    followed.set(edit, followers);
    all.push(edit);
    for (const [path, value] of followers) {
      after = lay(after, path, value);
      all.push({ ...edit, path, value });
    }
  }
  return { after, all, followed };
}

/** Where something follows from an edit, and the other places from which that may follow. */
export function placesAround({ sourcesOf }: View, { path }: Edit, followers: Placed, record: Value): Path[] {
  const paths = followers.flatMap(([one]) => [one, ...(sourcesOf?.(record ?? {}, one) ?? [])]);
  return paths.filter((one, i) => ![path, ...paths.slice(0, i)].some((other) => isSamePath(other, one)));
}

/** Where something would follow from an edit, but somebody has typed elsewhere since. */
export function typedSince(view: View, edit: QueuedEdit, record: Value): Path[] {
  const { derive, sourcesOf } = view;
  if (!derive || !sourcesOf) return [];
  const isNew = (path: Path) => {
    const known = knownAt(edit.around, path);
    return known.length > 0 && !known.some((one) => isSame(one, valueAt(record, path)));
  };
  // Somebody else may have derived it from what stood here before.
  const states = [record, ...edit.known.map((value) => lay(record, edit.path, value))];
  const follows = (path: Path, source: Path) =>
    states.some((state) =>
      derive(state, source).some(([one, value]) => isSamePath(one, path) && isSame(value, valueAt(record, path))),
    );
  const isTyped = ([path]: Placed[number]) =>
    isNew(path) && !sourcesOf(record, path).some((source) => follows(path, source) || isNew(source));
  const followers = followersOf(view, edit, lay(record, edit.path, edit.value));
  return followers.filter(isTyped).map(([path]) => path);
}
