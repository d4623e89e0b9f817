import type { JobVars } from '../../api/generated/types.ts';
import { jobStatus } from '../../jobs/job-status.ts';
import { useJobAction } from '../../jobs/useJobAction.ts';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';

/** Closes or reopens a job. It changes when the server says that the job has. */
export function JobDoneCheckbox({ job }: { job: JobVars }) {
  const { act, pending } = useJobAction(job._id, 'JOB');
  const isClosed = jobStatus(job) === 'Closed';
  return (
    // Wider than the box, for gloves. The box has its name.
    // biome-ignore lint/a11y/noLabelWithoutControl: the box is one
    <label className="-my-1 -ml-2 flex h-6 w-10 items-center pl-2">
      <CheckBox
        aria-label={`${job.description ?? 'Job'} done`}
        aria-busy={!!pending || undefined}
        checked={isClosed}
        // A box changes by a click.
        onChange={({ nativeEvent }) => act(isClosed ? 'REOPEN' : 'CLOSE', nativeEvent as MouseEvent)}
      />
    </label>
  );
}
