/*
 * Offers what can be done to a job from its row: editing, deleting, adding a sub-task and the next
 * step for its status. Steps such as cancelling run at once through act, while the others are
 * handed up with the job's details for the list to deal with. Issues get the same choices in a
 * menu, without adding a sub-task.
 */
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import type { JobAction } from '../api/generated/enumerations/JobAction.ts';
import { getUserID } from '../frame/base/loginChecks.ts';
import { Button, IconButton } from '../ui/Button.tsx';
import { cn } from '../ui/cn.ts';
import { ListPlus, Pencil, Trash2 } from '../ui/icons.ts';
import { useFocusHeir } from '../ui/useFocusHeir.ts';
import { JobActionsMenu } from './JobActionsMenu.tsx';
import { type EnumJobAction, type JobForAction, type ListedJob, wordOfAction } from './job-list.ts';
import { type JobStatus, jobStatus } from './job-status.ts';
import type { JobActions } from './useJobAction.ts';

/** What can be done next besides acknowledging and closing, which have buttons of their own. */
const next: Record<JobStatus, JobAction | undefined> = {
  Closed: 'REOPEN',
  Acknowledged: undefined,
  Open: 'CANCEL',
  Cancelled: 'REINSTATE',
};

interface JobRowActionsProps extends JobActions {
  job: ListedJob;
  target: EnumJobTarget;
  setJobForAction: (job: JobForAction) => void;
}

export function JobRowActions({ job, target, setJobForAction, act, pending }: JobRowActionsProps) {
  // Returns a click handler rather than running at once, so choose('EDIT') can be given straight
  // to onClick. A job without a list of sub-task ids is handed on with a count of 0.
  const choose = (action: EnumJobAction) => () =>
    setJobForAction({
      action,
      id: job._id,
      description: job.description,
      target,
      parentID: job.parentID,
      subTaskCount: job.subTaskIDs?.length ?? 0,
    });
  const status = jobStatus(job);
  const action = next[status];
  // Called before the early return for issues, since hooks have to run in the same order on every
  // render. Its ref sits on the edit button, which is there whatever the status.
  const pencil = useFocusHeir(!!action);
  if (target === 'ISSUE') {
    // An acknowledged job has no next step in the table above, so the menu falls back to
    // cancelling and its third entry is never empty.
    const step = action ?? 'CANCEL';
    return (
      <JobActionsMenu
        label="Job menu"
        entries={[
          { title: 'Edit Job', onClick: choose('EDIT') },
          { title: 'Delete Job', onClick: choose('DELETE') },
          { title: `${wordOfAction(step)} Job`, onClick: () => act(step) },
        ]}
      />
    );
  }
  // Reopening is open to others too; only cancelling and reinstating are tied to the creator. The
  // button is marked with aria-disabled, which doesn't stop clicks, so the click handler has to
  // test this as well.
  const isOthers = (action === 'CANCEL' || action === 'REINSTATE') && job.createdBy?._id !== getUserID();
  return (
    <div className="flex items-center">
      <IconButton ref={pencil} icon={Pencil} label="Edit Job" onClick={choose('EDIT')} />
      {target === 'JOB' && <IconButton icon={ListPlus} label="Add a sub-task" onClick={choose('ADD_SUBTASK')} />}
      <IconButton icon={Trash2} label="Delete Job" className="enabled:hover:text-error" onClick={choose('DELETE')} />
      {/* Keeps its place, so that nothing moves below the pointer. */}
      <span className="w-18">
        {action && (
          <Button
            condensed
            ghost
            className={cn('w-full', isOthers && 'cursor-not-allowed opacity-50')}
            toolTip={isOthers ? `Only ${job.createdBy?.name ?? 'the person who made it'} can do this` : ''}
            aria-disabled={isOthers || undefined}
            aria-busy={pending === action || undefined}
            onClick={(click) => isOthers || act(action, click)}
          >
            {wordOfAction(action)}
          </Button>
        )}
      </span>
    </div>
  );
}
