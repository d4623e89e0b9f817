import type { ReactNode } from 'react';

/** The sub-tasks and the comments of a job side by side, where there is room. */
export const DetailColumns = ({ subTasks, comments }: { subTasks?: ReactNode; comments?: ReactNode }) => (
  <div className="flex flex-wrap gap-x-6 gap-y-2">
    {subTasks && <div className="min-w-0 flex-[2_1_34rem]">{subTasks}</div>}
    {comments && <div className="min-w-0 flex-[1_1_18rem]">{comments}</div>}
  </div>
);
