import { isNil, omitBy } from 'es-toolkit';
import type { MergeRules } from '../../domain/mergeRecord.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { convertIssuePriorityEnum } from '../../jobs/job-priorities.ts';
import { withoutEmpty } from '../../records/write.ts';
import type { Issue, IssueValues } from '../issue.ts';
import { placeChain } from './event-choices.ts';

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

/** A place is that of one person as a whole, or the issue ends with the event of one and the session of another. */
export const issueRules: MergeRules = { together: [Object.keys(placeChain.nothing)] };

/** Of the priorities that older issues carry none is left, and what has no number gets the next one. */
export function renewedValues({ number, priority }: IssueValues): Partial<IssueValues> {
  const renewed = convertIssuePriorityEnum(priority);
  return { ...(!number && { number: null }), ...(priority !== renewed && { priority: renewed }) };
}

/** "--- Me ---" is nobody in the form. */
export const issueRecord = <Changes extends IssueValues>(changes: Changes): Changes =>
  changes.createdByID === null ? { ...changes, createdByID: getUserID() } : changes;
