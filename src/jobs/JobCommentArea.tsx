/*
 * Shows who created, acknowledged and closed a job, a box to add a comment, and the comments
 * themselves. The caller picks the form of the count: with `openDialog` it is a button that opens
 * the dialog, without it plain text. The location is merely handed on to each comment, which uses
 * it to decide how much of its text shows.
 */
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { notNullish } from '../domain/guards.ts';
import type { Instant } from '../domain/zones.ts';
import { Button } from '../ui/Button.tsx';
import { Search } from '../ui/icons.ts';
import { AddCommentBox } from './AddCommentBox.tsx';
import { JobCommentItem } from './JobCommentItem.tsx';
import { JobTime } from './JobTime.tsx';
import type { CommentedJob, EnumJobListLocation } from './job-list.ts';

interface JobCommentAreaProps {
  job: CommentedJob;
  jobListLocation: EnumJobListLocation;
  target: EnumJobTarget;
  /** Shows them in a dialog, where they are cut here. */
  openDialog?: () => void;
}

/** The discussion of one job. */
export function JobCommentArea({ job, jobListLocation, target, openDialog }: JobCommentAreaProps) {
  // Gaps in the list are dropped first, so the count and the list agree: one comment and one null
  // count as 1.
  const comments = (job.comments ?? []).filter(notNullish);
  // Zero takes the plural as well: "0 comments" on the button, whereas the plain text says "No
  // comments yet."
  const word = comments.length === 1 ? 'comment' : 'comments';
  return (
    <section aria-label={`Comments of ${job.description ?? 'the job'}`} className="flex min-w-0 flex-col gap-1">
      <h4 className="text-xs font-semibold text-strong">{target === 'JOB' ? 'Job' : 'Sub-Task'} Comments</h4>
      <p className="text-xs text-muted">
        Job created <Mark by={job.createdBy} at={job.createdAt} />
        {job.acknowledgedBy && (
          <>
            {' | Acknowledged '}
            <Mark by={job.acknowledgedBy} at={job.acknowledgedAt} />
          </>
        )}
        {job.closedBy && (
          <>
            {' | Closed '}
            <Mark by={job.closedBy} at={job.closedAt} />
          </>
        )}
      </p>
      <AddCommentBox jobID={job._id} target={target} place="area" />
      {!openDialog ? (
        <p className="text-xs text-muted">
          {comments.length ? (
            <>
              <b>{comments.length}</b> {word}
            </>
          ) : (
            'No comments yet.'
          )}
        </p>
      ) : (
        <Button condensed icon={Search} className="self-start" onClick={openDialog}>
          {comments.length} {word}
        </Button>
      )}
      <ul className="divide-y divide-line-soft">
        {comments.map((comment) => (
          <li key={comment._id} className="py-0.5">
            <JobCommentItem comment={comment} jobID={job._id} jobListLocation={jobListLocation} target={target} />
          </li>
        ))}
      </ul>
    </section>
  );
}

/**
 * Names a person and a time. The creator may be missing and then reads "somebody"; the
 * acknowledged and closed parts appear only with a person, so there the word stands in for a
 * missing name alone.
 */
const Mark = ({ by, at }: { by?: { name?: string | null } | null; at: Instant }) => (
  <>
    by {by?.name ?? 'somebody'} at <JobTime at={at} />
  </>
);
