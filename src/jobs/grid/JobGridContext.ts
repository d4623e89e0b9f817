import type { ICellRendererParams } from 'ag-grid-community';
import type { EnumJobTarget } from '../../api/generated/enumerations/EnumJobTarget.ts';
import type { ExpandContext } from '../../ui/grid/Expand.tsx';
import type { JobForAction } from '../job-list.ts';
import type { JobRow } from './job-rows.ts';

/** What the cells of a grid of jobs read besides their row. */
export interface JobGridContext extends ExpandContext {
  /** "JOB" for the jobs of runs, "ISSUE" for those of issues. */
  target: EnumJobTarget;
  addToExpandedList: (id: string) => void;
  removeFromExpandedList: (id: string) => void;
  setJobForAction: (job: JobForAction) => void;
  showComments: (jobID: string) => void;
  showSubTasks: (jobID: string) => void;
}

export type JobCellProps = ICellRendererParams<JobRow, unknown, JobGridContext>;
