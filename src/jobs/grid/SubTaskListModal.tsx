/*
 * Shows the sub-tasks of a job in a dialog, and goes on showing the last known job when it
 * vanishes from the caller's list while the dialog is open. A warning then says so.
 */
import { Dialog } from '@base-ui/react/dialog';
import { useState } from 'react';
import { Modal } from '../../ui/dialog/Modal.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import type { SubTaskListProps } from '../job-list.ts';
import { SubTaskJobList } from '../SubTaskJobList.tsx';

interface SubTaskListModalProps {
  isOpen: boolean;
  /** Missing when somebody has deleted it meanwhile. */
  job?: SubTaskListProps['job'] & { description?: string | null };
  onClose: () => void;
}

export function SubTaskListModal({ isOpen, job, onClose }: SubTaskListModalProps) {
  // What is being typed in a dialog of its list stays in sight.
  const [known, setKnown] = useState(job);
  // Follows each new version of the job; a missing one clears the copy only once the dialog is
  // closed. Setting state while rendering makes React render again at once, and there the
  // condition is false, so it ends.
  if (job ? job !== known : known && !isOpen) setKnown(job);
  return (
    <Modal
      open={isOpen && !!known}
      onClose={onClose}
      showCloseButton
      testid="sub-tasks"
      modalClassNames="w-[90vw] max-w-none lg:w-[60vw]"
    >
      {known && (
        <>
          <Dialog.Title className="mb-2 text-md font-semibold wrap-anywhere text-strong">
            {known.description}
          </Dialog.Title>
          {!job && <WarningMessage condensed classNames="mb-2" text="This job is not in the list any more." />}
          <SubTaskJobList job={known} jobListLocation="CARJOBS" />
        </>
      )}
    </Modal>
  );
}
