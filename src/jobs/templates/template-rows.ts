/*
 * Flattens the queried templates into table rows, each template followed by its jobs in index
 * order. A job row points to its template by `parentGroupID` and repeats its title; the template
 * row alone carries the full record.
 */
import type { GetTemplateJobListsQuery, JobListTemplateVars } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { namesOf } from '../../records/namesOf.ts';
import { inIndexOrder } from '../job-list-file.ts';
import { convertJobPriorityEnum } from '../job-priorities.ts';

/** A template, or one of its jobs below it. */
export interface TemplateRow {
  _id: string;
  jobListTemplateTitle: string;
  parentGroupID?: string;
  index: number | null;
  description?: string;
  subTasks?: number;
  priority?: string;
  Assignees?: string;
  /** Only of a template. */
  template?: JobListTemplateVars;
}

/**
 * No assignee gives an empty text, one gives the name, two or more give the summary.
 */
function assigneesText(assignees: Parameters<typeof namesOf>[0]) {
  const names = namesOf(assignees);
  return names.length > 1 ? 'Multiple assignees' : (names[0] ?? '');
}

export const templateRows = ({ templateJobLists }: GetTemplateJobListsQuery): TemplateRow[] =>
  (templateJobLists?.items ?? []).filter(notNullish).flatMap((template) => {
    // A template `a` with two jobs gives the rows `a`, `a 0` and `a 1`. The number is the place
    // after sorting, so a job's row ID changes when its order does.
    const { _id, title, index, jobs } = template;
    const shared = { jobListTemplateTitle: title || 'Without a title' };
    return [
      { ...shared, _id, index, template },
      ...inIndexOrder(jobs).map((job, place) => ({
        ...shared,
        _id: `${_id} ${place}`,
        parentGroupID: _id,
        index: job.index ?? 0,
        description: job.description ?? '',
        subTasks: job.subTasks?.length ?? 0,
        priority: convertJobPriorityEnum(job.priority, true),
        Assignees: assigneesText(job.assignees),
      })),
    ];
  });
