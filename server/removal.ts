import { type Places, REFERENCES } from './references.ts';
import type { Fields, Store, Stored, Value } from './store.ts';

type Going = Map<string, Set<string>>;

/** Whether the person who deletes may see a record, and so read its name. */
type IsShown = (collection: string, record: Stored) => boolean;

/** Deletes records with their belongings, and their ids wherever they are only named. Throws if somebody uses one. */
export function removeRecords(store: Store, collection: string, ids: Iterable<string>, isShown: IsShown) {
  const going = withBelongings(store, collection, ids);
  const users = usersOf(store, going);
  if (users.size) {
    throw new Error(`It is still used by ${[...users].map((one) => describe(store, isShown, ...one)).join(' and ')}`);
  }
  for (const [collection, ids] of going) for (const id of ids) store.remove(collection, id);
  for (const [collection, ids] of going) {
    for (const [from, path] of placesOf(REFERENCES[collection]?.namedBy)) {
      for (const record of naming(store, from, path, ids)) store.put(from, without(record, path, ids));
    }
  }
}

/** Whether others need one of these records. */
export const isUsed = (store: Store, collection: string, ids: string[]) =>
  usersOf(store, withBelongings(store, collection, ids)).size > 0;

const placesOf = (places: Places = {}) =>
  Object.entries(places).flatMap(([from, paths]) => paths.map((path): [string, string[]] => [from, path.split('.')]));

function withBelongings(store: Store, collection: string, ids: Iterable<string>): Going {
  const going: Going = new Map();
  const found: [string, Iterable<string>][] = [[collection, ids]];
  // The list grows while it is walked through.
  for (const [collection, ids] of found) {
    const known = going.get(collection) ?? new Set();
    going.set(collection, known);
    const added = new Set([...ids].filter((id) => !known.has(id)));
    for (const id of added) known.add(id);
    for (const [from, path] of added.size ? placesOf(REFERENCES[collection]?.belongings) : []) {
      const belongings = naming(store, from, path, added);
      found.push([from, belongings.map(({ _id }) => _id)]);
    }
  }
  return going;
}

/** Who needs one of these records and stays, by collection. */
function usersOf(store: Store, going: Going): Map<string, Set<Stored>> {
  const users = new Map<string, Set<Stored>>();
  for (const [collection, ids] of going) {
    const { usedBy, isNeededBy = () => true } = REFERENCES[collection] ?? {};
    for (const [from, path] of placesOf(usedBy)) {
      const staying = naming(store, from, path, ids).filter((one) => !going.get(from)?.has(one._id) && isNeededBy(one));
      if (staying.length) users.set(from, new Set([...(users.get(from) ?? []), ...staying]));
    }
  }
  return users;
}

/** The records that name one of these ids at the path. */
function naming(store: Store, collection: string, path: string[], ids: Set<string>): Stored[] {
  const hasIndex = path.length === 1 && !path[0].endsWith('IDs');
  if (hasIndex) return [...ids].flatMap((id) => store.where(collection, path[0], id));
  return store.all(collection).filter((record) => names(record, path, ids));
}

function names(value: Value, path: string[], ids: Set<string>): boolean {
  if (Array.isArray(value)) return value.some((entry) => names(entry, path, ids));
  const [step, ...rest] = path;
  if (!step) return ids.has(value);
  if (!value || typeof value !== 'object') return false;
  if (step !== '*') return names(value[step.replace('[]', '')], rest, ids);
  return names(value, rest, ids) || Object.values(value).some((inner) => names(inner, path, ids));
}

/** The same record without these ids at the path. */
function without<T extends Fields>(record: T, [step, ...rest]: string[], ids: Set<string>): T {
  const name = step.replace('[]', '');
  const { [name]: value, ...others } = record;
  if (!names(value, rest, ids)) return record;
  if (!Array.isArray(value)) return (rest.length ? { ...others, [name]: without(value, rest, ids) } : others) as T;
  const isEntry = step !== name || !rest.length;
  const list = isEntry
    ? value.filter((entry) => !names(entry, rest, ids))
    : value.map((entry) => (entry ? without(entry, rest, ids) : entry));
  return { ...record, [name]: list };
}

/** "12 run sheets (FP1 Run 1, FP1 Run 2, …)" */
function describe(store: Store, isShown: IsShown, collection: string, records: Set<Stored>): string {
  const noun = wordsOf(collection.replace(/^Any|Query$/g, ''));
  const plural = noun.endsWith('s') ? noun : `${noun.replace(/y$/, 'ie')}s`;
  const known = [...records].filter((record) => isShown(collection, record));
  const shown = [...new Set(known.flatMap((record) => nameOf(store, collection, record) ?? []))];
  const some = [...shown.slice(0, 3), ...(shown.length > 3 ? ['…'] : [])].join(', ');
  return `${records.size} ${records.size === 1 ? noun : plural}${some && ` (${some})`}`;
}

/** What people call a record. */
export function nameOf(store: Store, collection: string, record: Stored): string | undefined {
  // A part in a car is looked for by the car.
  if (collection === 'PartInstance') return store.get('AnyAssembly', record.parentID)?.name;
  if (collection !== 'RunSheet') return record.name ?? record.title ?? record.reference;
  const session = store.get('Session', record.sessionID);
  return `${session?.shortName ?? session?.name ?? ''} Run ${record.NRunTiming ?? record.NRun ?? ''}`.trim();
}

/** RunSheet -> run sheet */
export const wordsOf = (name: string) => name.replace(/[A-Z]/g, (letter, at) => (at ? ' ' : '') + letter.toLowerCase());
