import type { JobVars } from '../../api/generated/types.ts';
import { jobStatus } from '../../jobs/job-status.ts';
import { useJobAction } from '../../jobs/useJobAction.ts';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';

/** Closes or reopens a job. It changes when the server says that the job has. */
export function JobDoneCheckbox({ job }: { job: JobVars }) {
  const { act, pending } = useJobAction(job._id, 'JOB');
  const isClosed = jobStatus(job) === 'Closed';
  return (
    <CheckBox
      aria-label={`${job.description ?? 'Job'} done`}
      aria-busy={!!pending || undefined}
      checked={isClosed}
      onChange={() => act(isClosed ? 'REOPEN' : 'CLOSE')}
    />
  );
}
