/*
 * Asks before a job is deleted and, if it may have sub-tasks, keeps the Delete button disabled
 * until their loss is acknowledged. Confirming waits for the removal, notes that it happened and
 * then closes the dialog. That note decides where the focus goes on closing.
 */
import { useState } from 'react';
import { useRemoveJobMutation } from '../api/generated/operations/RemoveJob.ts';
import { useWrite } from '../api/useWrite.ts';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { AcknowledgeSubTasks } from './AcknowledgeSubTasks.tsx';
import { type JobForAction, shownFor } from './job-list.ts';

interface DeleteJobModalProps {
  open: boolean;
  jobForJobAction: JobForAction;
  setOpen: (open: boolean) => void;
  /** What has the focus when the job is gone, and its row with it. */
  focusAfterwards?: () => HTMLElement | null | undefined;
}

/** Made anew for each job, so that what was acknowledged for one holds for no other. */
export function DeleteJobModal({ open, jobForJobAction, setOpen, focusAfterwards }: DeleteJobModalProps) {
  const { id, description, target, parentID, subTaskCount } = jobForJobAction;
  const [isAcknowledged, setAcknowledged] = useState(false);
  const [isDeleted, setDeleted] = useState(false);
  // Only a count of exactly 0 skips the acknowledgement; a missing count is treated as if there
  // were sub-tasks. Targets other than JOB don't ask for it.
  const hasSubTasks = target === 'JOB' && subTaskCount !== 0;
  const remove = useWrite({
    useMutation: useRemoveJobMutation,
    failed: 'Unable to delete the job',
    refresh: shownFor(target),
  });
  return (
    <ModalConfirm
      title="Delete Job"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      disableSaveButton={hasSubTasks && !isAcknowledged}
      onConfirm={async () => {
        // A rejected removal ends the handler here: the dialog isn't closed and isDeleted stays
        // false.
        await remove({ id, target, parentID });
        // Must be set by the time the dialog closes, since finalFocus is chosen from it. After
        // cancelling it is still false, and focusAfterwards is not used.
        setDeleted(true);
        setOpen(false);
      }}
      finalFocus={isDeleted ? focusAfterwards : undefined}
    >
      <p>Are you sure you want to delete the job:</p>
      <p className="wrap-anywhere">
        <b>{description}</b>?
      </p>
      {hasSubTasks && (
        <AcknowledgeSubTasks jobs="this job" isAcknowledged={isAcknowledged} setAcknowledged={setAcknowledged} />
      )}
    </ModalConfirm>
  );
}
