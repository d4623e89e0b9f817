import { isPlainObject } from 'es-toolkit';
import { isSameContent } from './isSameContent.ts';
import { mergeList } from './mergeList.ts';

/** A record, or a part of it, that two people work on. */
export interface Versions<T> {
  /** As it was when this person began. */
  opened: T;
  /** As the server has it now, with what others have changed meanwhile. */
  stored: T;
  /** As it stands in this person's form. */
  edited: T;
}

export interface MergeRules {
  /** Fields that say something only together, such as an event and its session: they stay those of one person. */
  together?: readonly (readonly string[])[];
  /** What the entries of lists are known by, where that isn't their `_id`: "teamID". */
  idFields?: readonly string[];
}

export interface Merged<T> {
  /** As it should be stored: what was changed here, on top of what others have changed. */
  record: T;
  /** The fields of it that the server doesn't have yet. */
  changes: Partial<T>;
  /** The fields in which it takes back what others have changed. Ask first. */
  conflicts: (keyof T & string)[];
  /** The record as this person knows it from now on, where the next merge begins. */
  known: T;
}

/** The same of one value. */
export interface MergedValue {
  value: unknown;
  known?: unknown;
  isConflict?: boolean;
}

const isNothing = (value: unknown) => value === null || value === undefined;
const areAll = (values: unknown[], isOne: (value: unknown) => boolean) =>
  values.every((value) => isNothing(value) || isOne(value)) && values.some(isOne);

function mergeValue({ opened, stored, edited }: Versions<unknown>, idFields: readonly string[]): MergedValue {
  if (isSameContent(edited, opened) || isSameContent(edited, stored)) return { value: stored, known: stored };
  if (isSameContent(stored, opened)) return { value: edited, known: stored };
  const merge = (versions: Versions<unknown>) => mergeValue(versions, idFields);
  const values = [opened, stored, edited];
  if (areAll(values, Array.isArray)) {
    const [opened = [], stored = [], edited = []] = values.map((value) => (value ?? undefined) as unknown[]);
    return mergeList({ opened, stored, edited }, idFields, merge);
  }
  if (!areAll(values, isPlainObject)) return { value: edited, known: opened, isConflict: true };

  const [before, theirs, mine] = values.map((value) => (value ?? {}) as Record<string, unknown>);
  const merged: MergedValue & Record<'value' | 'known', object> = { value: { ...theirs }, known: { ...theirs } };
  for (const name of new Set([...Object.keys(theirs), ...Object.keys(mine)])) {
    if (name === '_id' || name === '__typename') continue;
    const part = merge({ opened: before[name], stored: theirs[name], edited: mine[name] });
    Object.assign(merged.value, { [name]: part.value });
    Object.assign(merged.known, { [name]: part.known });
    merged.isConflict ||= part.isConflict;
  }
  return merged;
}

/**
 * Puts together what two people have made of one record. Records within it merge field by field, maps by their keys and
 * lists by the ids of their entries. A field that `edited` lacks was not touched.
 */
export function mergeRecord<T extends object>(
  { opened, stored = opened, edited }: Omit<Versions<T>, 'stored'> & { stored?: T },
  { together = [], idFields = [] }: MergeRules = {},
): Merged<T> {
  type Fields = Record<string, unknown>;
  const [before, theirs, mine] = [opened, stored, edited] as Fields[];
  const [record, known] = [{ ...theirs }, { ...theirs }];
  const conflicts: string[] = [];
  const names = Object.keys(mine).filter((name) => name !== '_id' && name !== '__typename');

  for (const name of names) {
    const group = together.find((fields) => fields.includes(name));
    if (group) {
      const isSame = (one: Fields, other: Fields) => group.every((field) => isSameContent(one[field], other[field]));
      if (isSame(mine, before) || isSame(mine, theirs)) continue;
      record[name] = mine[name];
      if (isSame(theirs, before)) continue;
      known[name] = before[name];
      conflicts.push(name);
    } else {
      const part = mergeValue({ opened: before[name], stored: theirs[name], edited: mine[name] }, ['_id', ...idFields]);
      record[name] = part.value;
      known[name] = part.known;
      if (part.isConflict) conflicts.push(name);
    }
  }
  const changed = names.filter((name) => !isSameContent(record[name], theirs[name]));
  const changes = Object.fromEntries(changed.map((name) => [name, record[name]]));
  return { record, changes, conflicts, known } as unknown as Merged<T>;
}
