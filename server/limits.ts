import type { Context } from './context.ts';
import type { Fields, Store, Stored, Value } from './store.ts';

/** The events and cars that a person is limited to. Without a list all are seen. */
export interface Limits {
  Contestant?: ReadonlySet<string>;
  Event?: ReadonlySet<string>;
  /** The same for all who see the same. */
  key: string;
}

/**
 * What hangs on an event or a car, and is seen with it. Others may name an event as well, but are of use elsewhere: a
 * drive for the simulator, the wear of a tyre, the weather at a track, a service and its settings.
 */
export const LIMITED: ReadonlySet<string> = new Set([
  ...['AnyAssembly', 'BestValues', 'Bop', 'CarSetup', 'Event', 'IssueQuery', 'Job', 'Lap', 'PartInstance'],
  ...['ReportNote', 'RunPlan', 'RunSheet', 'Session', 'SimResult', 'TyrePressureSheet'],
]);

/** The fields by which they name what they hang on. A parent may be of several kinds. */
export const OWNERS: Record<string, string[]> = {
  carSetupID: ['CarSetup'],
  contestantID: ['Contestant'],
  contestantIDs: ['Contestant'],
  // The parts of a car whose setup was deleted.
  drivenRunIDs: ['RunSheet'],
  eventID: ['Event'],
  parentID: ['AnyAssembly', 'IssueQuery', 'Job'],
  runSheetID: ['RunSheet'],
  sessionID: ['Session'],
};
const owners = Object.entries(OWNERS);

const limitsOfPerson = new WeakMap<Stored, Limits | null>();

/** Nothing for most, who see all. It follows a change of the person at once. */
export function limitsOf({ store, claims, limits }: Context): Limits | null {
  if (limits !== undefined) return limits;
  const person = store.get('Person', claims?.sub ?? '');
  if (!person) return null;
  const known = limitsOfPerson.get(person);
  if (known !== undefined) return known;
  const lists: (string[] | undefined)[] = [person.visibleContestantIDs, person.visibleEventIDs];
  const [Contestant, Event] = lists.map((ids) => (ids?.length ? new Set(ids.toSorted()) : undefined));
  const key = JSON.stringify([Contestant, Event].map((ids) => [...(ids ?? [])]));
  const found = Contestant || Event ? { Contestant, Event, key } : null;
  limitsOfPerson.set(person, found);
  return found;
}

/** Whether the person who asks may see this record: that it is there, and what is in it. */
export function isSeen(context: Context, collection: string, record: Fields): boolean {
  const limits = limitsOf(context);
  return !limits || isWithin(limits, context.store, collection, record);
}

/** Jobs may be linked in a circle. No real way up to an event has so many steps. */
const MOST_STEPS = 20;

function isWithin(limits: Limits, store: Store, collection: string, record: Fields, steps = MOST_STEPS): boolean {
  if (!LIMITED.has(collection) || !steps) return true;
  if (collection === 'Event') return limits.Event?.has(record._id) ?? true;
  const isOut = (kind: string, id: string) => {
    if (kind === 'Event' || kind === 'Contestant') return limits[kind]?.has(id) === false;
    const owner = store.known(kind, id);
    return !!owner && !isWithin(limits, store, kind, owner, steps - 1);
  };
  for (const [field, kinds] of owners) {
    const named: string | string[] | null | undefined = record[field];
    if (!named?.length) continue;
    for (const kind of kinds) {
      // Of an issue that concerns several cars one is enough.
      if (Array.isArray(named) ? named.every((id) => isOut(kind, id)) : isOut(kind, named)) return false;
    }
  }
  return true;
}

/** What is left of an answer for the person who asks: a record or none, or a list without those that stay hidden. */
export function seen<Answer>(context: Context, collection: string, answer: Answer): Answer | null {
  const limits = answer && LIMITED.has(collection) && limitsOf(context);
  if (!limits) return answer;
  const isShown = (record: Value) => !record || isWithin(limits, context.store, collection, record);
  if (Array.isArray(answer)) return answer.filter(isShown) as Answer;
  return isShown(answer) ? answer : null;
}

export type Reader = Pick<Store, 'all' | 'get' | 'where'>;

/** The records as the person who asks sees them. What is worked out needs all of them, and the store itself. */
export const readerOf = (context: Context): Reader => {
  const { store } = context;
  const shown = (collection: string, records: Stored[]) => seen(context, collection, records) ?? [];
  return {
    all: (collection) => shown(collection, store.all(collection)),
    get: (collection, id) => seen(context, collection, store.get(collection, id)) ?? undefined,
    where: (collection, field, value) => shown(collection, store.where(collection, field, value)),
  };
};
