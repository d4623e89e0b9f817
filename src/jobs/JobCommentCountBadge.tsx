/*
 * Shows a job's number of comments as a clickable badge, whose tooltip follows count and target: 1
 * gives "1 comment on this job", 0 gives "0 comments".
 */
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { MessagesSquare } from '../ui/icons.ts';
import { CountBadge } from './CountBadge.tsx';

interface JobCommentCountBadgeProps {
  count: number;
  target: EnumJobTarget;
  isShown: boolean;
  onClick: () => void;
}

export const JobCommentCountBadge = ({ count, target, isShown, onClick }: JobCommentCountBadgeProps) => (
  <CountBadge
    icon={MessagesSquare}
    count={count}
    toolTip={`${count} comment${count === 1 ? '' : 's'} on this ${target === 'JOB' ? 'job' : 'sub-task'}`}
    isActive={isShown}
    onClick={onClick}
  />
);
