import { Dialog } from '@base-ui/react/dialog';
import { Modal } from '../../ui/dialog/Modal.tsx';
import type { SubTaskListProps } from '../job-list.ts';
import { SubTaskJobList } from '../SubTaskJobList.tsx';

interface SubTaskListModalProps {
  /** Without one it is closed. */
  job?: SubTaskListProps['job'] & { description?: string | null };
  onClose: () => void;
}

export const SubTaskListModal = ({ job, onClose }: SubTaskListModalProps) => (
  <Modal
    open={!!job}
    onClose={onClose}
    showCloseButton
    testid="sub-tasks"
    modalClassNames="w-[90vw] max-w-none lg:w-[60vw]"
  >
    {job && (
      <>
        <Dialog.Title className="mb-2 text-md font-semibold wrap-anywhere text-strong">{job.description}</Dialog.Title>
        <SubTaskJobList job={job} jobListLocation="CARJOBS" />
      </>
    )}
  </Modal>
);
