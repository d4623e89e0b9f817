/*
 * Fills the actions cell of the job grid. The job's status picks a row of three buttons from a
 * table, and editing and deleting follow, handed to the grid's context for a dialog.
 */
import type { JobAction } from '../../api/generated/enumerations/JobAction.ts';
import { IconButton } from '../../ui/Button.tsx';
import { Pencil, Trash2 } from '../../ui/icons.ts';
import { JobActionButton } from '../JobActionButton.tsx';
import type { EnumJobAction } from '../job-list.ts';
import { type JobStatus, jobStatus } from '../job-status.ts';
import { useJobAction } from '../useJobAction.ts';
import type { JobCellProps } from './JobGridContext.ts';

/** The three buttons of each status, and why one can't be used. */
const steps: Record<JobStatus, [action: JobAction, reason?: string][]> = {
  Open: [['ACKNOWLEDGE'], ['CLOSE'], ['CANCEL']],
  Acknowledged: [['UNACKNOWLEDGE'], ['CLOSE'], ['CANCEL']],
  Closed: [['ACKNOWLEDGE', 'reopen job to enable'], ['REOPEN'], ['CANCEL', 'reopen job to enable']],
  Cancelled: [['ACKNOWLEDGE', 'reinstate job to enable'], ['CLOSE', 'reinstate job to enable'], ['REINSTATE']],
};

/**
 * A row may have no data, and then nothing is drawn. The test sits outside Actions because the
 * hook in there needs a job's id and can't be called conditionally.
 */
export const ActionsCellRenderer = (props: JobCellProps) => props.data && <Actions {...props} data={props.data} />;

/**
 * The target and the way to hand a job on come from the grid's context, so they are the same for
 * all its rows.
 */
function Actions({ data: job, context }: JobCellProps & { data: NonNullable<JobCellProps['data']> }) {
  const { target, setJobForAction } = context;
  const actions = useJobAction(job._id, target);
  const choose = (action: EnumJobAction) => () =>
    setJobForAction({ action, id: job._id, description: job.description, parentID: job.parentID, target });
  // Buttons are keyed by place, so when a job goes from Open to Acknowledged, the first button
  // stays mounted and only its action changes.
  return (
    <div className="flex h-full items-center">
      {steps[jobStatus(job)].map(([action, reason], place) => (
        <JobActionButton key={place} {...actions} action={action} reason={reason} />
      ))}
      <IconButton icon={Pencil} label="Edit Job" onClick={choose('EDIT')} />
      <IconButton icon={Trash2} label="Delete Job" className="enabled:hover:text-error" onClick={choose('DELETE')} />
    </div>
  );
}
