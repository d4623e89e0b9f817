/*
 * Shows the description and comments of one job in a dialog. The job itself is the open state:
 * there is no separate flag, and closing asks the owner to drop it. As no `openDialog` is passed
 * on, the area shows its count as text instead of a button leading here again.
 */
import { Dialog } from '@base-ui/react/dialog';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { Modal } from '../ui/dialog/Modal.tsx';
import { JobCommentArea } from './JobCommentArea.tsx';
import type { CommentedJob } from './job-list.ts';

interface JobCommentModalProps {
  /** Whose comments show; without one it is closed. */
  job?: CommentedJob | null;
  /**
   * Called only with undefined, to close; opening is up to the owner.
   */
  setJob: (job: undefined) => void;
  target: EnumJobTarget;
}

export const JobCommentModal = ({ job, setJob, target }: JobCommentModalProps) => (
  <Modal
    open={!!job}
    onClose={() => setJob(undefined)}
    showCloseButton
    testid="job-comments"
    modalClassNames="w-[66vw] max-w-none"
  >
    {job && (
      <>
        <Dialog.Title className="mb-2 text-md font-semibold wrap-anywhere text-strong">{job.description}</Dialog.Title>
        <JobCommentArea job={job} jobListLocation="MODAL" target={target} />
      </>
    )}
  </Modal>
);
