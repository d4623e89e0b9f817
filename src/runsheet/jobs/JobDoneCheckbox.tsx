import { useManageJobsMutation } from '../../api/generated/operations/ManageJobs.ts';
import type { JobVars } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';

/** Closes or reopens a job. It changes when the server says that the job has. */
export function JobDoneCheckbox({ job }: { job: Pick<JobVars, '_id' | 'closedBy' | 'description'> }) {
  const manage = useWrite({
    useMutation: useManageJobsMutation,
    failed: job.closedBy ? 'Unable to reopen the job' : 'Unable to close the job',
    refresh: ['GetMyJobs'],
  });
  return (
    <CheckBox
      aria-label={`${job.description ?? 'Job'} done`}
      checked={!!job.closedBy}
      onChange={() => manage.start({ jobIDs: [job._id], action: job.closedBy ? 'REOPEN' : 'CLOSE' })}
    />
  );
}
