/*
 * Defines the shape of a template twice, loosely for the form and strictly for what is checked,
 * and converts stored templates into the form. Stored data passes through `templateForm`, which
 * fills every gap so that inputs have a value to start from; new entries come from `newTask`.
 */
import { z } from 'zod';
import { EnumJobPriority } from '../../api/generated/enumerations/EnumJobPriority.ts';
import type { JobListTemplateJobVars, JobListTemplateVars } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { inIndexOrder } from '../job-list-file.ts';
import { convertJobPriorityEnum } from '../job-priorities.ts';

/**
 * An emptied number field holds null, which `z.number` refuses with this message. Descriptions and
 * assignees may be empty.
 */
const task = z.object({
  index: z.number('Please enter a number'),
  description: z.string(),
  priority: z.enum(EnumJobPriority),
  assigneeIDs: z.array(z.string()),
});
/**
 * Trimming comes before the length check, so a title of three spaces is refused.
 */
export const jobListTemplateSchema = z.object({
  title: z.string().trim().min(1, 'Please add a title'),
  jobs: z.array(task.extend({ subTasks: z.array(task) })),
});

export type CheckedTemplate = z.infer<typeof jobListTemplateSchema>;

/** In the form a number may be missing for a while. */
interface TemplateTask {
  index: number | null;
  description: string;
  priority: EnumJobPriority;
  assigneeIDs: string[];
}
export interface TemplateForm {
  title: string;
  jobs: (TemplateTask & { subTasks: TemplateTask[] })[];
}

/**
 * A whole job needs `subTasks: []` added by its caller.
 */
export const newTask = (description: string, index: number, assigneeIDs: string[] = []): TemplateTask => ({
  description,
  index,
  assigneeIDs,
  priority: 'PRIO5_NONE',
});

type StoredTask = Pick<JobListTemplateJobVars, 'description' | 'index' | 'priority' | 'assigneeIDs'>;

const taskOf = ({ description, index, priority, assigneeIDs }: StoredTask): TemplateTask => ({
  description: description ?? '',
  index: index ?? 0,
  priority: convertJobPriorityEnum(priority),
  assigneeIDs: (assigneeIDs ?? []).filter(notNullish),
});

/**
 * Jobs are put in index order, while sub-tasks keep the order they came in, less the null ones.
 */
export const templateForm = ({ title, jobs }: Pick<JobListTemplateVars, 'title' | 'jobs'>): TemplateForm => ({
  title: title ?? '',
  jobs: inIndexOrder(jobs).map((job) => ({
    ...taskOf(job),
    subTasks: (job.subTasks ?? []).filter(notNullish).map(taskOf),
  })),
});
