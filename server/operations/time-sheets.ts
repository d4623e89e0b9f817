/*
 * Books, approves and reads the hours that people work on projects. Adding and updating both end
 * in the same two steps: a check that the signed-in person may touch the entry, then making room
 * for it in its day. Whoever a person names as approver may change that person's hours even after
 * approval, while the person can do so only before it. Reading is open to more people than
 * changing is.
 */
import type { ComputedFields, Context, Operations } from '../context.ts';
import { listed } from '../resolve.ts';
import { isTimeTrackerAdmin } from '../rights.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, remove, update } from '../write.ts';

/**
 * The milliseconds of 24 hours: 24 × 60 × 60 × 1000.
 */
const DAY = 86_400_000;

export const operations: Operations = {
  /** Of the person whom the filter names. Without one everybody gets the own hours. */
  timeSheetEntries({ filter, perPage }, context) {
    const { store, claims, schema } = context;
    // The person may stand at the top of the filter or in one of its AND parts; the first one
    // found counts.
    const personID = [filter, ...(filter?.AND ?? [])].map((part) => part?.personID).find(Boolean);
    // A person whose hours may not be read is swapped for the signed-in one. The filter is still
    // applied afterwards, so the result is then empty and not somebody else's hours.
    const entries = store.where(
      'TimeSheetEntry',
      'personID',
      personID && mayRead(context, personID) ? personID : claims?.sub,
    );
    const type = schema.getType('TimeSheetEntry');
    // A perPage of null has to become undefined, because slice(0, null) would return nothing while
    // slice(0, undefined) returns all.
    return { items: type && listed(context, type, entries, { filter }).slice(0, perPage ?? undefined) };
  },

  /** A person has one entry for each project and day, so a second one changes the first. */
  addTimeSheetEntry({ record }, context) {
    const entry = { ...record, personID: record.personID ?? context.claims?.sub };
    checkPerson(context, { personID: entry.personID });
    const isSame = ({ projectID, absent }: Stored) => !absent && projectID === entry.projectID;
    // An absence is not matched with an entry: it goes on to makeRoom, which clears the day.
    const same = !entry.absent && entriesOf(context, entry.personID, entry.tStart, DAY).find(isSame);
    if (same) return change(context, same, entry);
    makeRoom(context, entry);
    return { recordId: create(context, 'TimeSheetEntry', entry)._id };
  },

  updateTimeSheetEntry({ _id, record }, context) {
    // Handing an entry to another person needs the right for both: the new person is checked here,
    // the present one in change.
    if (record.personID) checkPerson(context, record);
    return change(context, find(context, 'TimeSheetEntry', _id), record);
  },

  removeTimeSheetEntry({ _id }, context) {
    checkPerson(context, find(context, 'TimeSheetEntry', _id));
    return { recordId: remove(context, 'TimeSheetEntry', _id)._id };
  },

  approveTimeSheetEntry: ({ _id }, context) => mark(context, find(context, 'TimeSheetEntry', _id), true),
  unapproveTimeSheetEntry: ({ _id }, context) => mark(context, find(context, 'TimeSheetEntry', _id), false),
  approveTimeSheetEntries: (args, context) => markAll(context, args, true),
  unapproveTimeSheetEntries: (args, context) => markAll(context, args, false),
};

function change(context: Context, entry: Stored, record: Fields) {
  checkPerson(context, entry);
  // The room is judged by the entry as it will be, so that a changed day or a new absence is taken
  // into account before the update.
  makeRoom(context, { ...entry, ...record });
  return { recordId: update(context, 'TimeSheetEntry', entry._id, record)._id };
}

/** A day is either worked or absent: an absence takes the hours of its day along, and then there can be none. */
function makeRoom(context: Context, { _id, personID, tStart, absent }: Fields) {
  // The entry's own id is left out, or an absence that is updated would count as a conflict and
  // remove itself. A new entry has no id yet, so all others count.
  const others = entriesOf(context, personID, tStart, DAY).filter((entry) => entry._id !== _id);
  if (!absent && others.some((entry) => entry.absent)) throw new Error('This day is marked as absent');
  if (!absent) return;
  // All entries are checked before the first is removed. One approved entry thus stops the absence
  // with the whole day still in place.
  for (const entry of others) checkPerson(context, entry);
  for (const entry of others) remove(context, 'TimeSheetEntry', entry._id);
}

const entriesOf = ({ store }: Context, personID: string, from: string, length: number) =>
  store.where('TimeSheetEntry', 'personID', personID).filter(({ tStart }) => {
    const after = Date.parse(tStart) - Date.parse(from);
    // The start belongs to the span and the end does not. A date that can't be parsed gives NaN,
    // which fails both comparisons, so nothing is found.
    return after >= 0 && after < length;
  });

const mayReadAll = (context: Context) => context.claims?.role === 'ADMIN' || isTimeTrackerAdmin(context);

const isApprover = ({ store, claims }: Context, personID: string) =>
  store.get('Person', personID)?.timeTrackerApprovalByPersonID === claims?.sub;

const mayRead = (context: Context, personID: string) =>
  personID === context.claims?.sub || isApprover(context, personID) || mayReadAll(context);

/** The own hours until they are approved, and those of the persons whose hours one approves. */
function checkPerson(context: Context, { personID, approvedAt }: Fields) {
  // This comes first, so that the approver gets past the check for approved hours below.
  if (isApprover(context, personID)) return;
  if (personID !== context.claims?.sub) throw new Error('You may not change the hours of this person');
  if (approvedAt) throw new Error('These hours are approved');
}

/**
 * Taking an approval back clears the date and the approver together, so the two fields stay in
 * step.
 */
function mark(context: Context, { _id, personID }: Stored, isApproved: boolean): Stored {
  if (!isApprover(context, personID)) throw new Error('Somebody else approves the hours of this person');
  return update(context, 'TimeSheetEntry', _id, {
    approvedAt: isApproved ? new Date().toISOString() : null,
    approvedByID: isApproved ? context.claims?.sub : null,
  });
}

function markAll(context: Context, args: Fields, isApproved: boolean): boolean {
  const { personID, projectID, tStartAfter, tStartBefore } = args;
  const approvees = context.store.where('Person', 'timeTrackerApprovalByPersonID', context.claims?.sub);
  // The end of the range is meant to be included, hence the 1: from Monday 00:00:00.000 to Sunday
  // 23:59:59.999 is 604,799,999 ms, and with it exactly seven days.
  const length = Date.parse(tStartBefore) - Date.parse(tStartAfter) + 1;
  // Only persons whom the signed-in one approves are gone through, so mark does not throw here.
  // Asking for anybody else changes nothing and still returns true.
  for (const { _id } of approvees.filter(({ _id }) => !personID || _id === personID)) {
    for (const entry of entriesOf(context, _id, tStartAfter, length)) {
      // What is approved already keeps its date.
      if ((!projectID || entry.projectID === projectID) && !!entry.approvedAt !== isApproved)
        mark(context, entry, isApproved);
    }
  }
  return true;
}

export const fields: ComputedFields = {
  'Person.timeSheetEntries'({ _id }, { tStartAfter, tStartBefore }, context) {
    const length = Date.parse(tStartBefore) - Date.parse(tStartAfter) + 1;
    // Without the right to read, the list is empty and no error is thrown, so a query over several
    // persons still succeeds.
    return mayRead(context, _id) ? entriesOf(context, _id, tStartAfter, length) : [];
  },
};
