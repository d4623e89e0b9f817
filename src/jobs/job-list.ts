import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import type { JobAction } from '../api/generated/enumerations/JobAction.ts';
import type { CommentVars, JobVars, SubTaskVars } from '../api/generated/types.ts';

/** A job of a run, a sub-task or a job of an issue, as the lists show it. Only the first has sub-tasks. */
export type ListedJob = SubTaskVars & Partial<Pick<JobVars, 'subTaskIDs' | 'subTasks'>>;

/** What the discussion of a job shows of it. */
export type CommentedJob = Pick<
  ListedJob,
  '_id' | 'description' | 'createdAt' | 'createdBy' | 'acknowledgedAt' | 'acknowledgedBy' | 'closedAt' | 'closedBy'
> & { comments: readonly (CommentVars | null)[] | null };

/** Where a list of jobs stands. */
export type EnumJobListLocation = 'CARJOBS' | 'ISSUEMANAGER' | 'MODAL' | 'MYJOBS' | 'RUNSHEET';

/** What draws the sub-tasks of a job gets. */
export interface SubTaskListProps {
  job: { _id: string } & Pick<ListedJob, 'subTasks'>;
  jobListLocation: EnumJobListLocation;
}

export type EnumJobAction = 'ADD_SUBTASK' | 'EDIT' | 'DELETE';

/** A job for which a dialog is open. */
export interface JobForAction {
  action: EnumJobAction;
  id: string;
  description?: string | null;
  target: EnumJobTarget;
  parentID?: string | null;
  /** Missing where it isn't known. */
  subTaskCount?: number;
}

/** What can be done to many jobs at once. */
export type MultiJobAction = JobAction | 'DELETE';

/** "Acknowledge" */
export const wordOfAction = (action: MultiJobAction) => action[0] + action.slice(1).toLowerCase();

/** Comments of issue jobs are kept like those of sub-tasks. */
export const commentTargetOf = (target: EnumJobTarget): EnumJobTarget => (target === 'JOB' ? 'JOB' : 'JOB_SUBTASK');

/** The queries that show a changed job and hear of it in no other way: all the others follow the server. */
export const shownFor = (target: EnumJobTarget) => (target === 'ISSUE' ? (['GetIssueByID'] as const) : []);
