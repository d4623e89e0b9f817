import { useQueryClient } from '@tanstack/react-query';
import { useManageJobsMutation } from '../../api/generated/operations/ManageJobs.ts';
import type { JobVars } from '../../api/generated/types.ts';
import { CheckBox } from '../../ui/StyledCheckBox.tsx';

/** Closes or reopens a job. It changes when the server says that the job has. */
export function JobDoneCheckbox({ job }: { job: Pick<JobVars, '_id' | 'closedBy' | 'description'> }) {
  const client = useQueryClient();
  const { mutate } = useManageJobsMutation({
    onSuccess: () => client.invalidateQueries({ queryKey: ['GetMyJobs'] }),
  });
  return (
    <CheckBox
      aria-label={`${job.description ?? 'Job'} done`}
      checked={!!job.closedBy}
      onChange={() => mutate({ jobIDs: [job._id], action: job.closedBy ? 'REOPEN' : 'CLOSE' })}
    />
  );
}
