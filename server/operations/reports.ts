/*
 * Keeps the notes of an event's report and the BoP of a session, and lists the names of the items
 * tracked on the cars of given sessions. Edits of notes go through `change`, which takes a
 * function from the old notes of a page to the new ones and creates the event's record when there
 * is none. Both ways to store a BoP end in `createBop` if the session has none, so its check holds
 * for both.
 */
import type { ComputedFields, Context, Operations, Subscriptions } from '../context.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, newId, update } from '../write.ts';

const PAGES = ['pageAppendix', 'pageOverview', 'pageParts', 'pageRunPlan', 'pageSession'];

export const operations: Operations = {
  // A question stores nothing: an event without notes answers an empty record, which the first note makes a real one.
  reportNotes: ({ eventID }, context) => notesOf(context, eventID),

  addReportNote({ eventID, page, ...note }, context) {
    return change(context, eventID, page, (notes) => [...notes, { _id: newId(), ...note }]);
  },

  updateReportNote({ eventID, page, noteID, ...sent }, context) {
    // The error is thrown while the new list is made, before anything is written.
    return change(context, eventID, page, (notes) => {
      if (!notes.some(({ _id }) => _id === noteID)) throw new Error('This note does not exist any more');
      return notes.map((note) => (note._id === noteID ? { ...note, ...sent } : note));
    });
  },

  removeReportNote({ eventID, page, noteID }, context) {
    // An id that isn't there leaves the list as it was and is no error, unlike in an update.
    return change(context, eventID, page, (notes) => notes.filter(({ _id }) => _id !== noteID));
  },

  draftNotesFromTemplate({ eventID, notesTemplateId, pages }, context) {
    const template = find(context, 'ReportNotesTemplate', notesTemplateId);
    // Without `pages` all of `PAGES` are drafted. The notes a page had are replaced, and a page
    // that the template lacks becomes empty.
    for (const page of PAGES.filter((page) => !pages || pages.includes(page))) {
      change(context, eventID, page, () =>
        (template[page]?.notes ?? []).filter(Boolean).map((note: Fields) => ({ ...note, _id: newId() })),
      );
    }
    return notesOf(context, eventID);
  },

  addBop: ({ record }, context) => ({ recordId: createBop(context, record)._id }),

  upsertBop({ bopID, sessionID, record }, context) {
    // A `sessionID` sent beside the record wins over one inside it.
    const sent = { ...record, ...(sessionID && { sessionID }) };
    const known = bopID ? find(context, 'Bop', bopID) : bopOf(context, { _id: sent.sessionID });
    return known ? update(context, 'Bop', known._id, sent) : createBop(context, sent);
  },

  trackingItemNamesForSessions({ sessionIDs }, { store }) {
    const runs = sessionIDs.flatMap((id: string) => store.where('RunSheet', 'sessionID', id));
    const setups = runs.flatMap(({ setupID }: Stored) => store.get('CarSetup', setupID) ?? []);
    // Runs often share a setup or a car; the set keeps each assembly once, so its parts are gone
    // through once.
    const assemblies = new Set(setups.map(({ chassisAssemblyID }: Stored) => chassisAssemblyID));
    const parts = store.all('PartInstance').filter(({ parentID }) => assemblies.has(parentID));
    const records = parts.flatMap(({ partID }) => store.where('TrackingRecord', 'partID', partID));
    const names = records.flatMap(({ trackingItemID }) => store.get('TrackingItem', trackingItemID)?.name ?? []);
    return [...new Set(names)].sort();
  },
};

function notesOf({ store }: Context, eventID: string): Stored {
  return store.where('ReportNote', 'eventID', eventID)[0] ?? { _id: eventID };
}

function change(context: Context, eventID: string, page: string, edit: (notes: Stored[]) => Fields[]): Stored {
  find(context, 'Event', eventID);
  const record = notesOf(context, eventID);
  // Holds the edited page alone. Empty entries in the stored list are dropped before the edit sees
  // them.
  const notes = { [page]: { notes: edit(record[page]?.notes?.filter(Boolean) ?? []) } };
  return record.eventID
    ? update(context, 'ReportNote', record._id, notes)
    : create(context, 'ReportNote', { _id: eventID, eventID, ...notes });
}

/**
 * A `bopID` on the session goes first; without a match the first BoP that names the session is
 * taken.
 */
const bopOf = ({ store }: Context, { _id, bopID }: Fields): Stored | undefined =>
  store.get('Bop', bopID) ?? store.where('Bop', 'sessionID', _id)[0];

/** A second one of a session would never be shown. */
function createBop(context: Context, record: Fields): Stored {
  // A record without a session skips both checks.
  const session = record.sessionID && find(context, 'Session', record.sessionID);
  if (session && bopOf(context, session)) throw new Error('This session has a BoP already. Save again to add yours.');
  return create(context, 'Bop', record);
}

export const fields: ComputedFields = {
  'Session.bop': (session, _, context) => bopOf(context, session),
  'Session.bopID': (session, _, context) => bopOf(context, session)?._id,
};

export const subscriptions: Subscriptions = {
  // A removal has no `after`, so it isn't sent.
  reportNoteUpdated: ({ collection, after }, { eventID }) =>
    collection === 'ReportNote' && after?.eventID === eventID && after,
};
