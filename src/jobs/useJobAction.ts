import { useState } from 'react';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import type { JobAction } from '../api/generated/enumerations/JobAction.ts';
import { useManageJobsMutation } from '../api/generated/operations/ManageJobs.ts';
import { useWrite } from '../api/useWrite.ts';
import { isSecondClick } from '../ui/doubleClick.ts';
import { shownFor } from './job-list.ts';

/** Moves one job on. It changes when the server says that it has; until then `pending` is what was asked for. */
export function useJobAction(jobID: string, target: EnumJobTarget) {
  const [asked, setAsked] = useState<JobAction>();
  const manage = useWrite({
    useMutation: useManageJobsMutation,
    failed: 'Unable to change the job',
    refresh: shownFor(target),
  });
  const pending = manage.isPending ? asked : undefined;
  const act = (action: JobAction, click?: { detail: number }) => {
    // Once it is done, the same button takes it back: the second press of a double one doesn't mean that.
    if (action === pending || (click && isSecondClick(click))) return;
    setAsked(action);
    manage.start({ jobIDs: [jobID], action });
  };
  return { act, pending };
}

export type JobActions = ReturnType<typeof useJobAction>;
