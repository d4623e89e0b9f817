import { useCallback, useRef, useState } from 'react';
import { Opening } from '../ui/dialog/Opening.tsx';
import { DeleteJobModal } from './DeleteJobModal.tsx';
import { EditJobModal } from './EditJobModal.tsx';
import type { JobForAction } from './job-list.ts';

/** The edit and the delete dialog of a list: `setJobForAction` opens one, `dialogs` is to be drawn beside the list. */
export function useJobDialogs() {
  const [{ job, isOpen, count }, setState] = useState<{ job?: JobForAction; isOpen: boolean; count: number }>({
    isOpen: false,
    count: 0,
  });
  const list = useRef<Element | null>(null);
  const setJobForAction = useCallback((job: JobForAction | undefined) => {
    // Around the button that was pressed, which may go with its row. A menu stands apart from its list, which then is
    // the only one of the page.
    const lists = '[data-testid="job-list"], .ag-root-wrapper';
    if (job) list.current = document.activeElement?.closest(lists) ?? document.querySelector(lists);
    setState((now) => (job ? { job, isOpen: true, count: now.count + 1 } : { ...now, isOpen: false }));
  }, []);
  const shared = { open: isOpen, setJobForAction };
  const dialogs = job && (
    <Opening count={count}>
      {job.action === 'EDIT' ? (
        <EditJobModal {...shared} jobID={job.id} target={job.target} />
      ) : (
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
