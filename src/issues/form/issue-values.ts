import { isNil, omitBy } from 'es-toolkit';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { convertIssuePriorityEnum } from '../../jobs/job-priorities.ts';
import { changesOf, emptyAsNull, withoutEmpty } from '../../records/write.ts';
import type { Issue, IssueValues } from '../issue.ts';

export function valuesOf(issue: Issue): IssueValues {
  const { _id, comments, createdAt, subTasks, subTaskIDs, ...values } = issue;
  return values;
}

/** Every field of the form, or it would count as changed from the start. */
export const emptyIssue: Required<Omit<IssueValues, 'category' | 'thirdPartyIssueID' | 'timeInfo'>> = {
  area: '',
  assigneeIDs: [],
  carSetupID: null,
  closedAt: null,
  closedByID: null,
  containment: '',
  contestantIDs: null,
  createdByID: null,
  departmentID: null,
  description: '',
  descriptionDetails: '',
  eventID: null,
  linkedIssueIDs: [],
  number: '',
  partID: null,
  priority: null,
  raceSeriesID: null,
  rootCause: '',
  runSheetID: null,
  seasonID: null,
  sessionID: null,
  tagIDs: [],
  targetDate: null,
  teamIDs: [],
  userEnumIssueStatusID: null,
};

/** A new issue as the server takes it: what is empty is left out. */
export const newIssueRecord = (values: IssueValues): IssueValues => omitBy(withoutEmpty(values), isNil);

/**
 * What an edited issue sends: only what was changed here, since others may change the rest meanwhile. Of the priorities
 * that older issues carry none is left.
 */
export function issueChanges(issue: Issue, values: IssueValues) {
  const before = valuesOf(issue);
  const changes = emptyAsNull(changesOf(before, { ...values, priority: convertIssuePriorityEnum(values.priority) }));
  // An empty text and none at all are the same to a form.
  const record = Object.fromEntries(
    Object.entries(changes).filter(([name, value]) => value !== null || before[name as keyof IssueValues] != null),
  ) as typeof changes;
  // "--- Me ---"
  if (record.createdByID === null) record.createdByID = getUserID();
  return record;
}

const lists = ['assigneeIDs', 'linkedIssueIDs', 'tagIDs', 'teamIDs'] as const;
type Lists = Pick<IssueValues, (typeof lists)[number]>;

export const changesLists = (record: Lists) => lists.some((name) => record[name]);

/** Of the lists that were changed here: what was added and taken out, on top of what others have made of them meanwhile. */
export function onTopOfOthers<Changes extends Lists>(record: Changes, before: Lists, stored: Lists): Changes {
  const merged: Lists = {};
  for (const name of lists) {
    const after = record[name];
    if (!after) continue;
    const [known, now] = [before[name] ?? [], stored[name] ?? []];
    const isTakenOut = (id: string | null) => known.includes(id) && !now.includes(id);
    const added = now.filter((id) => !known.includes(id) && !after.includes(id));
    merged[name] = [...after.filter((id) => !isTakenOut(id)), ...added];
  }
  return { ...record, ...merged };
}
