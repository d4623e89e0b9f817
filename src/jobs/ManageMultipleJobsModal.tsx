/*
 * Asks before one action is done to many jobs, then sends it and clears the selection. Deleting
 * differs from the other actions: it has its own request, and the confirm button stays disabled
 * until the note about sub-tasks is acknowledged.
 */
import { useState } from 'react';
import { fetcher } from '../api/fetcher.ts';
import { ManageJobsDocument } from '../api/generated/operations/ManageJobs.ts';
import { RemoveManyJobsDocument } from '../api/generated/operations/RemoveManyJobs.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { AcknowledgeSubTasks } from './AcknowledgeSubTasks.tsx';
import { type MultiJobAction, wordOfAction } from './job-list.ts';

interface ManageMultipleJobsModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  setMultiEditAction?: (action: undefined) => void;
  setSelectedJobIDs?: (ids: string[]) => void;
  jobIDs: readonly string[];
  action: MultiJobAction;
}

interface Step {
  action: MultiJobAction;
  jobIDs: string[];
}

/** The question before one action on many jobs. It is about those that there were when it was asked. */
export function ManageMultipleJobsModal({
  open,
  setOpen,
  setMultiEditAction,
  setSelectedJobIDs,
  jobIDs: given,
  action,
}: ManageMultipleJobsModalProps) {
  // The initialiser runs only on mount, so later changes to the prop are ignored. A question about
  // other jobs needs a newly mounted modal.
  const [jobIDs] = useState(() => [...given]);
  const [isAcknowledged, setAcknowledged] = useState(false);
  const word = wordOfAction(action);
  // Removal takes only the ids, while the other actions share one request and travel in it as a
  // variable.
  const manage = useWrite({
    useMutation: inSteps<Step, unknown>(({ action, jobIDs }) =>
      action === 'DELETE'
        ? fetcher(RemoveManyJobsDocument, { jobIDs })()
        : fetcher(ManageJobsDocument, { jobIDs, action })(),
    ),
    failed: `Unable to ${word.toLowerCase()} the jobs`,
    refresh: ['GetMyJobs'],
  });
  // The order matters: the selection and the chosen action are reset only after the write has
  // resolved. If it rejects, none of the lines after it run, and the dialog and the selection
  // stay.
  async function confirm() {
    await manage({ action, jobIDs });
    setMultiEditAction?.(undefined);
    setSelectedJobIDs?.([]);
    setOpen(false);
  }
  return (
    <ModalConfirm
      title={`${word} Selected Jobs Confirmation`}
      open={open}
      setOpen={setOpen}
      confirmButtonLabel={`${word} Selected Jobs`}
      primaryButton={action !== 'DELETE'}
      disableSaveButton={action === 'DELETE' && !isAcknowledged}
      onConfirm={confirm}
    >
      <p>Are you sure you wish to {word.toLowerCase()} the selected jobs in this run?</p>
      {action === 'DELETE' && (
        <AcknowledgeSubTasks jobs="these jobs" isAcknowledged={isAcknowledged} setAcknowledged={setAcknowledged} />
      )}
    </ModalConfirm>
  );
}
