import { useState } from 'react';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import type { JobAction } from '../api/generated/enumerations/JobAction.ts';
import { useManageJobsMutation } from '../api/generated/operations/ManageJobs.ts';
import { useWrite } from '../api/useWrite.ts';
import { shownFor } from './job-list.ts';

/** Moves one job on. It changes when the server says that it has; until then `pending` is what was asked for. */
export function useJobAction(jobID: string, target: EnumJobTarget) {
  const [asked, setAsked] = useState<JobAction>();
  const manage = useWrite({
    useMutation: useManageJobsMutation,
    failed: 'Unable to change the job',
    refresh: shownFor(target),
  });
  const act = (action: JobAction) => {
    setAsked(action);
    manage.start({ jobIDs: [jobID], action });
  };
  return { act, pending: manage.isPending ? asked : undefined };
}

export type JobActions = ReturnType<typeof useJobAction>;
