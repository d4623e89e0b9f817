import type { CreateManyJobInput, JobListTemplateJobVars } from '../api/generated/types.ts';
import { notNullish } from '../domain/guards.ts';

type Task = Pick<JobListTemplateJobVars, 'description' | 'index' | 'priority' | 'assigneeIDs'>;

/** As the template holds it. */
const held = ({ description, index, priority, assigneeIDs }: Task): Task => ({
  description,
  index,
  priority,
  assigneeIDs,
});

/** The jobs of a template as new jobs of a run, each with its sub-tasks. `taskOf` may fill what a task lacks. */
export const jobsOfTemplate = (
  runSheetID: string,
  jobs: readonly (JobListTemplateJobVars | null)[] | null | undefined,
  taskOf: (task: Task, place: number) => Task = held,
): CreateManyJobInput[] =>
  (jobs ?? []).filter(notNullish).map((job, place) => ({
    ...taskOf(job, place),
    runSheetID,
    subTasks: (job.subTasks ?? []).filter(notNullish).map(taskOf),
  }));
