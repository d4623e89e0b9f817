import type { JobAction } from '../api/generated/enumerations/JobAction.ts';
import { IconButton } from '../ui/Button.tsx';
import { cn } from '../ui/cn.ts';
import {
  Ban,
  CheckCheck,
  LoaderCircle,
  type LucideIcon,
  Recycle,
  Undo2,
  UserRoundCheck,
  UserRoundX,
} from '../ui/icons.ts';
import { wordOfAction } from './job-list.ts';
import type { JobActions } from './useJobAction.ts';

const icons: Record<JobAction, LucideIcon> = {
  ACKNOWLEDGE: UserRoundCheck,
  UNACKNOWLEDGE: UserRoundX,
  CLOSE: CheckCheck,
  REOPEN: Undo2,
  CANCEL: Ban,
  REINSTATE: Recycle,
};

interface JobActionButtonProps extends JobActions {
  action: JobAction;
  /** Why it can't be used now. */
  reason?: string;
}

/** In the garage people take and close jobs with gloves on. */
const isFrequent = (action: JobAction) => action !== 'CANCEL' && action !== 'REINSTATE';

/** One step of a job. Like all of a row it keeps the focus while the job changes, so it is never truly disabled. */
export function JobActionButton({ action, reason, act, pending }: JobActionButtonProps) {
  const isBusy = pending === action;
  const label = `${wordOfAction(action)} Job`;
  return (
    <IconButton
      icon={isBusy ? LoaderCircle : icons[action]}
      label={label}
      toolTip={reason ? `${label} (${reason})` : label}
      aria-disabled={!!reason || undefined}
      aria-busy={isBusy || undefined}
      className={cn(
        isFrequent(action) && 'w-10',
        reason && 'cursor-not-allowed opacity-40',
        isBusy && '[&>svg]:animate-spin',
      )}
      onClick={(click) => reason || act(action, click)}
    />
  );
}
