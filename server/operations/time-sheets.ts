import type { ComputedFields, Context, Operations } from '../context.ts';
import { listed } from '../resolve.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, remove, update } from '../write.ts';

const DAY = 86_400_000;

export const operations: Operations = {
  /** Everybody reads the own hours, a time-tracker admin those of all. An empty person in the filter means the own. */
  timeSheetEntries({ filter, perPage }, context) {
    const { store, claims } = context;
    const isOwn = filter?.AND?.some((part: Fields) => !Object.values(part).some(Boolean));
    const entries =
      isOwn || !mayReadAll(context)
        ? store.where('TimeSheetEntry', 'personID', claims?.sub)
        : store.all('TimeSheetEntry');
    const type = context.schema.getType('TimeSheetEntry');
    return { items: type && listed(context, type, entries, { filter }).slice(0, perPage ?? undefined) };
  },

  addTimeSheetEntry({ record }, context) {
    const personID = record.personID ?? context.claims?.sub;
    checkPerson(context, { personID });
    if (record.absent) {
      for (const entry of entriesOf(context, personID, record.tStart, DAY))
        remove(context, 'TimeSheetEntry', entry._id);
    }
    return { recordId: create(context, 'TimeSheetEntry', { ...record, personID })._id };
  },

  updateTimeSheetEntry({ _id, record }, context) {
    checkPerson(context, find(context, 'TimeSheetEntry', _id));
    if (record.personID) checkPerson(context, record);
    return { recordId: update(context, 'TimeSheetEntry', _id, record)._id };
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

const entriesOf = ({ store }: Context, personID: string, from: string, length: number) =>
  store.where('TimeSheetEntry', 'personID', personID).filter(({ tStart }) => {
    const after = Date.parse(tStart) - Date.parse(from);
    return after >= 0 && after < length;
  });

const mayReadAll = ({ store, claims }: Context) =>
  claims?.role === 'ADMIN' || !!store.get('Person', claims?.sub ?? '')?.isTimeTrackerAdmin;

const isApprover = ({ store, claims }: Context, personID: string) =>
  store.get('Person', personID)?.timeTrackerApprovalByPersonID === claims?.sub;

/** The own hours until they are approved, and those of the persons whose hours one approves. */
function checkPerson(context: Context, { personID, approvedAt }: Fields) {
  if (isApprover(context, personID)) return;
  if (personID !== context.claims?.sub) throw new Error('You may not change the hours of this person');
  if (approvedAt) throw new Error('These hours are approved');
}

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
  const length = Date.parse(tStartBefore) - Date.parse(tStartAfter) + 1;
  for (const { _id } of approvees.filter(({ _id }) => !personID || _id === personID)) {
    for (const entry of entriesOf(context, _id, tStartAfter, length)) {
      if (!projectID || entry.projectID === projectID) mark(context, entry, isApproved);
    }
  }
  return true;
}

export const fields: ComputedFields = {
  'Person.timeSheetEntries'({ _id }, { tStartAfter, tStartBefore }, context) {
    const mayRead = _id === context.claims?.sub || isApprover(context, _id) || mayReadAll(context);
    const length = Date.parse(tStartBefore) - Date.parse(tStartAfter) + 1;
    return mayRead ? entriesOf(context, _id, tStartAfter, length) : [];
  },
};
