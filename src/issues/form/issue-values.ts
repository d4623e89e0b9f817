import { getUserID } from '../../frame/base/loginChecks.ts';
import { convertIssuePriorityEnum } from '../../jobs/job-priorities.ts';
import { changesOf, emptyAsNull, withoutEmpty } from '../../records/write.ts';
import type { Issue, IssueValues } from '../issue.ts';

export function valuesOf(issue: Issue): IssueValues {
  const { _id, comments, createdAt, subTasks, subTaskIDs, ...values } = issue;
  return values;
}

/** A new issue as the server takes it. */
export const newIssueRecord = (values: IssueValues) => withoutEmpty(values);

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
