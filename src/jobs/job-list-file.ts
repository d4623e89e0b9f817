import type { EnumJobPriority } from '../api/generated/enumerations/EnumJobPriority.ts';
import type { JobListTemplateVars } from '../api/generated/types.ts';
import { notNullish } from '../domain/guards.ts';
import { downloadFile } from '../frame/base/downloadFile.ts';

interface Task {
  index?: number | null;
  description?: string | null;
  priority?: EnumJobPriority | null;
  assigneeIDs?: readonly (string | null)[] | null;
}
interface Job extends Task {
  subTasks?: readonly (Task | null)[] | null;
}

/** Missing values are written, too: a reader finds every key. */
const taskOf = ({ index, description, priority, assigneeIDs }: Task) => ({
  index: index ?? null,
  description: description ?? null,
  priority: priority ?? null,
  assigneeIDs: assigneeIDs ?? null,
});

const jobOf = (job: Job) => ({ ...taskOf(job), subTasks: (job.subTasks ?? []).filter(notNullish).map(taskOf) });

/** The text of a job-list file with the jobs of a run. */
export const runSheetJobsFile = (jobs: readonly (Job | null)[]) =>
  JSON.stringify({ index: null, title: 'From Runsheet', jobs: jobs.filter(notNullish).map(jobOf) });

/** A job without a number counts as the first; equal ones stay as they are. */
export const inIndexOrder = <Listed extends Task>(jobs: readonly (Listed | null)[] | null | undefined): Listed[] =>
  (jobs ?? []).filter(notNullish).toSorted((a, b) => (a.index ?? 0) - (b.index ?? 0));

/** The same of a template. */
export function templateFile({ index, title, jobs }: Pick<JobListTemplateVars, 'index' | 'title' | 'jobs'>) {
  const subTaskOf = (task: Task) => {
    const { index, description, ...rest } = taskOf(task);
    return { description, index, ...rest };
  };
  const listed = inIndexOrder(jobs).map((job) => ({
    ...taskOf(job),
    subTasks: (job.subTasks ?? []).filter(notNullish).map(subTaskOf),
  }));
  return JSON.stringify({ index: index ?? null, jobs: listed, title: title ?? null });
}

export const downloadJobList = (name: string, text: string) => downloadFile(name, text, 'application/json');
