/*
 * Shows a job's comments in place and, where they are cut, lets the count open them in a dialog.
 * Both views get the same job.
 */
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { useDialog } from '../ui/dialog/useDialog.tsx';
import { JobCommentArea } from './JobCommentArea.tsx';
import { JobCommentModal } from './JobCommentModal.tsx';
import type { CommentedJob, EnumJobListLocation } from './job-list.ts';

interface JobCommentsProps {
  job: CommentedJob;
  jobListLocation: EnumJobListLocation;
  target: EnumJobTarget;
}

/** The comments of a job below its row. Only a run sheet has room to show them whole. */
export function JobComments({ job, jobListLocation, target }: JobCommentsProps) {
  // The modal has no flag of its own, so the open state is translated into a job or none.
  const { open, dialog } = useDialog(({ open, setOpen }) => (
    <JobCommentModal job={open ? job : undefined} setJob={() => setOpen(false)} target={target} />
  ));
  // The jobs of an issue stay cut even on a run sheet, so they keep the button.
  const isWhole = jobListLocation === 'RUNSHEET' && target !== 'ISSUE';
  return (
    <>
      <JobCommentArea
        job={job}
        jobListLocation={jobListLocation}
        target={target}
        openDialog={isWhole ? undefined : open}
      />
      {dialog}
    </>
  );
}
