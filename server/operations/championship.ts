import type { ComputedFields, Context, Operations } from '../context.ts';
import { inOrder } from '../list.ts';
import { isUsed } from '../removal.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, remove, update } from '../write.ts';

export const operations: Operations = {
  updateUserEnum({ _id, record }, context) {
    const { name, systemKey, type } = find(context, 'AnyUserEnum', _id);
    if (systemKey && 'type' in record && record.type !== type) {
      throw new Error(`"${name}" is a required status and cannot become another kind`);
    }
    if ('type' in record && record.type !== type && isUsed(context.store, 'AnyUserEnum', [_id])) {
      throw new Error(`"${name}" is in use and cannot become another kind`);
    }
    return { recordId: update(context, 'AnyUserEnum', _id, record)._id };
  },

  removeUserEnum({ _id }, context) {
    const { name, systemKey } = find(context, 'AnyUserEnum', _id);
    if (systemKey) throw new Error(`"${name}" is a required status and cannot be deleted`);
    remove(context, 'AnyUserEnum', _id);
    return { recordId: _id };
  },

  addEvent({ record }, context) {
    const event = addEvent(context, record);
    return { recordId: event._id, record: event };
  },

  addFullEvent({ eventRecord, sessions }, context) {
    const event = addEvent(context, eventRecord);
    for (const session of sessions) create(context, 'Session', { ...session, eventID: event._id });
    return event;
  },

  updateSession({ _id, record }, context) {
    const read = 'timeRemaining' in record && { timeRemainingUpdatedAt: new Date().toISOString() };
    const unlinked = Object.fromEntries(links.flatMap((name) => (record[name] === null ? [[name, NO_SESSION]] : [])));
    return { recordId: update(context, 'Session', _id, { ...record, ...read, ...unlinked })._id };
  },

  addEventContestant: ({ eventID, contestantID }, context) => enter(context, eventID, [contestantID]),
  addManyEventContestants: ({ eventID, contestantIDs }, context) => enter(context, eventID, contestantIDs),
  removeEventContestant: ({ eventID, contestantID }, context) => withdraw(context, eventID, [contestantID]),
  removeManyEventContestants: ({ eventID, contestantIDs }, context) => withdraw(context, eventID, contestantIDs),

  updateDriversInEventContestant({ eventID, contestantID, driverIDs }, context) {
    return updateEntry(context, eventID, contestantID, () => ({ driverIDs }));
  },
};

/** Whoever is limited to some events sees their own new one as well, or they could never go on with it. */
function addEvent(context: Context, record: Fields): Stored {
  const { store, claims } = context;
  const event = create(context, 'Event', record);
  const person = store.get('Person', claims?.sub ?? '');
  const visibleEventIDs: string[] = person?.visibleEventIDs ?? [];
  if (person && visibleEventIDs.length)
    store.put('Person', { ...person, visibleEventIDs: [...visibleEventIDs, event._id] });
  return event;
}

function enter(context: Context, eventID: string, contestantIDs: string[]) {
  const entries = entriesOf(context, eventID);
  const known = new Set(entries.map(({ _id }) => _id));
  const added = [...new Set(contestantIDs)].filter((id) => !known.has(id));
  for (const id of added) find(context, 'Contestant', id);
  if (added.length) update(context, 'Event', eventID, { contestants: [...entries, ...added.map((_id) => ({ _id }))] });
  return { success: true, changed: added.length > 0 };
}

function withdraw(context: Context, eventID: string, contestantIDs: string[]) {
  const entries = entriesOf(context, eventID);
  const left = entries.filter(({ _id }) => !contestantIDs.includes(_id));
  if (left.length < entries.length) update(context, 'Event', eventID, { contestants: left });
  return { success: true, changed: left.length < entries.length };
}

/** Changes what an event holds of one contestant. One that isn't entered yet is entered with it. */
export function updateEntry(
  context: Context,
  eventID: string,
  contestantID: string,
  change: (entry: Stored) => Fields,
) {
  const { contestants: own, seasonID } = find(context, 'Event', eventID);
  // All cars of the season drive at an event that has no list of its own, so they stay when it gets one.
  const others = own?.length ? [] : context.store.where('Contestant', 'seasonID', seasonID).map(({ _id }) => _id);
  enter(context, eventID, [...others, contestantID]);
  const contestants = entriesOf(context, eventID).map((entry) => {
    return entry._id === contestantID ? { ...entry, ...change(entry) } : entry;
  });
  return update(context, 'Event', eventID, { contestants });
}

const entriesOf = (context: Context, eventID: string): Stored[] => find(context, 'Event', eventID).contestants ?? [];

export const fields: ComputedFields = {
  // An entry without drivers or class of its own has those of the contestant.
  'EventContestants.class': (entry, _, context) => ofContestant(entry, context, 'class'),
  'EventContestants.driverIDs': (entry, _, context) => ofContestant(entry, context, 'driverIDs'),
  'EventContestants.drivers': (entry, _, context) =>
    ofContestant(entry, context, 'driverIDs')?.flatMap((id: string) => context.store.get('Person', id) ?? []),

  'Session.contestants'({ eventID }, _, { store }) {
    const entries: Stored[] = store.get('Event', eventID)?.contestants ?? [];
    return entries.flatMap(({ _id }) => store.get('Contestant', _id) ?? []);
  },
  // Nobody tells this server how long a session still goes on: it has the time up to its planned end.
  'Session.timeRemaining': ({ timeRemaining, tSessionEnd }) =>
    timeRemaining ?? (tSessionEnd && (Date.parse(tSessionEnd) - Date.now()) / 1000),
  'Session.timeRemainingUpdatedAt': ({ timeRemaining, timeRemainingUpdatedAt, tSessionEnd }) =>
    timeRemaining == null && tSessionEnd ? new Date().toISOString() : timeRemainingUpdatedAt,
  'Session.nextSessionID': (session, _, context) => linkedSession(context, session, 'nextSessionID'),
  'Session.prevSessionID': (session, _, context) => linkedSession(context, session, 'prevSessionID'),
};

const ofContestant = (entry: Stored, { store }: Context, field: string) =>
  entry[field] ?? store.get('Contestant', entry._id)?.[field];

const links = ['prevSessionID', 'nextSessionID'] as const;
/** Stored where somebody has chosen that no session comes before or after this one. */
const NO_SESSION = '';

/** The session before or after this one: the chosen one, else its neighbour in the same event. */
export function linkedSession(
  { store }: Context,
  session: Stored,
  link: (typeof links)[number],
): string | null | undefined {
  if (session[link] === NO_SESSION) return null;
  if (session[link]) return session[link];
  const sessions = inOrder(store.where('Session', 'eventID', session.eventID), 'tSessionStart');
  return sessions[sessions.findIndex(({ _id }) => _id === session._id) + (link === 'nextSessionID' ? 1 : -1)]?._id;
}
