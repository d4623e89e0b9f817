import type { ComputedFields, Context, Operations, Subscriptions } from '../context.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, remove, removeMany, update } from '../write.ts';

/** Each action sets or clears one mark: when, and who. */
const MARKS: Record<string, [mark: string, isSet: boolean]> = {
  ACKNOWLEDGE: ['acknowledged', true],
  UNACKNOWLEDGE: ['acknowledged', false],
  CLOSE: ['closed', true],
  REOPEN: ['closed', false],
  CANCEL: ['cancelled', true],
  REINSTATE: ['cancelled', false],
};

/** The jobs of runs, their sub-tasks and the jobs of issues are one kind; `parentID` names the job or issue above. */
export const operations: Operations = {
  addJob({ record, target }, context) {
    const add = adding(context);
    const job = add(target === 'JOB' ? { ...record, parentID: null } : { ...record, runSheetID: null });
    return { recordId: job._id, record: job };
  },

  addJobsMany({ records }, context) {
    const add = adding(context);
    const jobs = records.map(({ subTasks, ...record }: Fields) => {
      const job = add(record);
      for (const subTask of subTasks ?? []) add({ ...subTask, parentID: job._id });
      return job;
    });
    return { recordIds: jobs.map(({ _id }: Stored) => _id) };
  },

  updateJob: ({ _id, record }, context) => ({ recordId: update(context, 'Job', _id, record)._id }),

  removeJob({ _id }, context) {
    return { recordId: remove(context, 'Job', _id)._id };
  },

  removeManyJobs({ jobIDs }, context) {
    return { deletedCount: removeMany(context, 'Job', jobIDs ?? []) };
  },

  manageJobs({ jobIDs, action }, context) {
    const { store } = context;
    const [mark, isSet] = MARKS[action];
    const at = isSet ? new Date().toISOString() : null;
    // Somebody may have deleted some of many meanwhile; of a single one the person must hear.
    const found: string[] = jobIDs.filter((id: string) => store.get('Job', id));
    if (!found.length && jobIDs.length) find(context, 'Job', jobIDs[0]);
    for (const id of found) {
      const job = find(context, 'Job', id);
      const by = { [`${mark}At`]: at, [`${mark}ByID`]: isSet ? context.claims?.sub : null };
      // Acknowledged counts before cancelled, and nobody could reinstate the job.
      if (action === 'CANCEL') Object.assign(by, { acknowledgedAt: null, acknowledgedByID: null });
      // A second click must not take the mark from whoever set it first, while that person is still known.
      const isMarked = !!job[`${mark}At`] && (!isSet || !!store.get('Person', job[`${mark}ByID`]));
      if (isMarked !== isSet) update(context, 'Job', id, by);
    }
    return { jobIDs: found };
  },

  addTemplateJobList({ record }, context) {
    checkTitle(context, record);
    const list = create(context, 'TemplateJobList', record);
    return { recordId: list._id, record: list };
  },

  updateTemplateJobList({ _id, record }, context) {
    checkTitle(context, record, _id);
    const list = update(context, 'TemplateJobList', _id, record);
    return { recordId: _id, record: list };
  },
};

/** People choose a list by its title. */
function checkTitle({ store }: Context, { title }: Fields, ownID?: string) {
  const isSame = (list: Stored) => list._id !== ownID && list.title?.trim() === title.trim();
  if (title && store.all('TemplateJobList').some(isSame))
    throw new Error(`There is already a job list template "${title.trim()}"`);
}

/** Adds jobs one after the other. Those around them are looked at once, since a request may add thousands. */
function adding(context: Context) {
  const { store } = context;
  const last = new Map<string, number>();
  return (record: Fields): Stored => {
    const { parentID, runSheetID } = record;
    // Somebody may have deleted it while the dialog was open, and nobody would ever see this job.
    if (parentID && !store.get('IssueQuery', parentID)) find(context, 'Job', parentID);
    if (runSheetID) find(context, 'RunSheet', runSheetID);
    const [field, above] = parentID ? ['parentID', parentID] : ['runSheetID', runSheetID];
    const siblings = last.has(above) ? [] : store.where('Job', field, above);
    const number = siblings.reduce((most, job) => Math.max(most, job.number ?? 0), last.get(above) ?? 0) + 1;
    last.set(above, number);
    return create(context, 'Job', { ...record, number });
  };
}

const wordOf = ({ acknowledgedByID, cancelledByID, closedAt, closedByID }: Stored) => {
  if (closedAt || closedByID) return 'CLOSED';
  if (acknowledgedByID) return 'ACKNOWLEDGED';
  return cancelledByID ? 'CANCELLED' : 'OPEN';
};

export const fields: ComputedFields = {
  'RunSheet.jobIDs': ({ _id }, _, { store }) => store.where('Job', 'runSheetID', _id).map(({ _id }) => _id),
  // What the people of the issue manager have set it to counts; the date may name a day on which it was once resolved.
  'IssueQuery.oneWordStatus'(issue, _, { store }) {
    const status = store.get('AnyUserEnum', issue.userEnumIssueStatusID);
    if (!status) return wordOf(issue);
    return status.systemKey === 'CLOSED' ? 'CLOSED' : wordOf({ ...issue, closedAt: null, closedByID: null });
  },
  'Job.oneWordStatus': wordOf,
  'Job.parentIssue': ({ parentID }, _, { store }) => store.get('IssueQuery', parentID),
  'Job.parentJob': ({ parentID }, _, { store }) => store.get('Job', parentID),
};

// Every job is sent, whatever the arguments: the client picks.
export const subscriptions: Subscriptions = {
  jobAdded: ({ collection, before, after }) => collection === 'Job' && !before && after,
  jobUpdated: ({ collection, before, after }) => collection === 'Job' && before && after,
  jobRemoved: ({ collection, before, after }) => collection === 'Job' && !after && before,
};
