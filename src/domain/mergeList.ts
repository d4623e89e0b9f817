import { isEqual, isPlainObject } from 'es-toolkit';
import { contentOf, isSameContent } from './isSameContent.ts';
import type { MergedValue, Versions } from './mergeRecord.ts';

type List = readonly unknown[];
type Entries = Map<string, unknown>;

/** What an entry is known by in every version of its list, if it has such a thing. */
function idOf(entry: unknown, idFields: readonly string[]) {
  if (typeof entry === 'string') return entry;
  if (!isPlainObject(entry)) return undefined;
  return idFields.map((name) => entry[name]).find((id) => typeof id === 'string' && id !== '') as string | undefined;
}

/** The entries of a list by their ids. What has none, or a new one since it was saved, is known by what it says. */
function entriesOf(list: List, idFields: readonly string[], opened: Entries = new Map()): Entries {
  const ids = list.map((entry) => idOf(entry, idFields));
  const said = new Map<string, string[]>();
  for (const [key, entry] of opened) {
    const text = JSON.stringify(contentOf(entry));
    if (!ids.includes(key)) said.set(text, [...(said.get(text) ?? []), key]);
  }
  const entries: Entries = new Map();
  list.forEach((entry, index) => {
    const id = ids[index];
    const text = JSON.stringify(contentOf(entry));
    let key = id !== undefined && opened.has(id) ? id : (said.get(text)?.shift() ?? id ?? text);
    while (entries.has(key)) key += "'";
    entries.set(key, entry);
  });
  return entries;
}

const commonOrder = (one: Entries, other: Entries) => [...one.keys()].filter((key) => other.has(key));
const isSameOrder = (one: Entries, other: Entries) => isEqual(commonOrder(one, other), commonOrder(other, one));

/** `keys` with those of `more` that it lacks, each behind the one that it follows there. */
function woven(keys: string[], more: Iterable<string>) {
  const all = [...keys];
  let place = 0;
  for (const key of more) {
    const at = all.indexOf(key);
    if (at < 0) all.splice(place, 0, key);
    place = at < 0 ? place + 1 : at + 1;
  }
  return all;
}

/** Entries by their places: each is that of whoever has changed it. */
const byPlace = ({ opened, stored, edited }: Versions<List>) =>
  edited.map((value, index): MergedValue => {
    if (isSameContent(value, opened[index]) || isSameContent(value, stored[index])) return { value: stored[index] };
    return { value, isConflict: !isSameContent(stored[index], opened[index]) };
  });

/**
 * A list that two people have changed: without what either has taken out, with what each has added, and the others merged.
 * An entry that one has taken out and the other has changed is as it was edited, and so is a list whose entries can't be
 * told apart.
 */
export function mergeList(
  versions: Versions<List>,
  idFields: readonly string[],
  mergeEntry: (versions: Versions<unknown>) => MergedValue,
): MergedValue {
  const { opened, stored, edited } = versions;
  const lists = [opened, stored, edited];
  const asEdited = { value: edited, known: opened, isConflict: true };
  const listOf = (entries: MergedValue[]): MergedValue => {
    const isConflict = entries.some((entry) => entry.isConflict);
    return { value: entries.map(({ value }) => value), known: isConflict ? opened : stored, isConflict };
  };
  const hasID = (entry: unknown) => idOf(entry, idFields) !== undefined;

  if (!lists.some((list) => list.some(hasID))) {
    if (lists.every(({ length }) => length === edited.length)) return listOf(byPlace(versions));
    // Measured values mean something by their place alone.
    if (!lists.every((list) => list.every(isPlainObject))) return asEdited;
  }

  const before = entriesOf(opened, idFields);
  const theirs = entriesOf(stored, idFields, before);
  const mine = entriesOf(edited, idFields, before);
  const hasNew = [...mine.keys()].some((key) => !before.has(key));
  /** Taken out by one, changed by the other */
  const disputed = new Set<string>();
  for (const [key, entry] of before) {
    const isGone = [theirs, mine].map((entries) => !entries.has(key));
    // Without an id, an entry that was changed looks like one that is gone and a new one.
    if (isGone[0] && isGone[1] && hasNew && !hasID(entry)) return asEdited;
    const left = isGone[0] ? mine : theirs;
    if (isGone[0] === isGone[1] || isSameContent(left.get(key), entry)) continue;
    if (!hasID(entry)) return asEdited;
    disputed.add(key);
  }
  const isMoved = !isSameOrder(mine, before);
  if (isMoved && !isSameOrder(theirs, before) && !isSameOrder(theirs, mine)) return asEdited;

  const [first, second] = isMoved ? [mine, theirs] : [theirs, mine];
  const keys = woven([...first.keys()], second.keys()).filter(
    (key) => !before.has(key) || (mine.has(key) && (theirs.has(key) || disputed.has(key))),
  );
  const merged = listOf(
    keys.map((key) => {
      if (!mine.has(key)) return { value: theirs.get(key) };
      if (!theirs.has(key)) return { value: mine.get(key) };
      return mergeEntry({ opened: before.get(key), stored: theirs.get(key), edited: mine.get(key) });
    }),
  );
  return disputed.size ? { ...merged, known: opened, isConflict: true } : merged;
}
