import type { ReactNode } from 'react';

/** The sub-tasks and the comments of a job side by side, where there is room for all columns of the sub-tasks. */
export const DetailColumns = ({ subTasks, comments }: { subTasks?: ReactNode; comments?: ReactNode }) => (
  <div className="flex flex-wrap gap-x-6 gap-y-2">
    {subTasks && <div className="min-w-[min(100%,42.25rem)] flex-[2_1_34rem]">{subTasks}</div>}
    {comments && <div className="min-w-0 flex-[1_1_16.5rem]">{comments}</div>}
  </div>
);
