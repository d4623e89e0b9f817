import { createContext, use, useCallback, useRef, useState } from 'react';
import { Opening } from '../ui/dialog/Opening.tsx';
import { useOpening } from '../ui/dialog/useOpening.ts';
import { AddJobModal } from './AddJobModal.tsx';
import { DeleteJobModal } from './DeleteJobModal.tsx';
import { EditJobModal } from './EditJobModal.tsx';
import type { JobForAction } from './job-list.ts';

type SetJobForAction = (job: JobForAction) => void;

/**
 * What opens the dialogs of the list around a list of sub-tasks. When a colleague deletes their job, they go with its row,
 * and what is being typed must not.
 */
export const JobDialogs = createContext<SetJobForAction | undefined>(undefined);

/**
 * The dialogs for one job of a list: `setJobForAction` opens one, `dialogs` is to be drawn beside the list. Lists within
 * this one use them, too, if it stands in `JobDialogs`.
 */
export function useJobDialogs() {
  const outer = use(JobDialogs);
  const [job, setJob] = useState<JobForAction>();
  const { count, isOpen, open, setOpen } = useOpening();
  const list = useRef<Element | null>(null);
  const setJobForAction = useCallback<SetJobForAction>(
    (job) => {
      // Around the button that was pressed, which may go with its row. A menu stands apart from its list, which then is
      // the only one of the page.
      const lists = '[data-testid="job-list"], .ag-root-wrapper';
      list.current = document.activeElement?.closest(lists) ?? document.querySelector(lists);
      setJob(job);
      open();
    },
    [open],
  );
  const shared = { open: isOpen, setOpen };
  if (outer) return { setJobForAction: outer };
  const dialogs = job && (
    <Opening count={count} isOpen={isOpen}>
      {job.action === 'ADD_SUBTASK' && <AddJobModal {...shared} target="JOB_SUBTASK" parentID={job.id} />}
      {job.action === 'EDIT' && <EditJobModal {...shared} jobID={job.id} target={job.target} />}
      {job.action === 'DELETE' && (
        <DeleteJobModal
          {...shared}
          jobForJobAction={job}
          focusAfterwards={() => list.current?.querySelector<HTMLElement>('button, [role="gridcell"]')}
        />
      )}
    </Opening>
  );
  return { setJobForAction, dialogs };
}
