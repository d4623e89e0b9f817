/*
 * Shows how many sub-tasks a job has, and nothing at all for none. The badge can be clicked only
 * if both the flag and its setter are given; otherwise it is a plain count.
 */
import { ListChecks } from '../ui/icons.ts';
import { CountBadge } from './CountBadge.tsx';

interface SubtaskCountIconProps {
  subTaskIDsLength: number;
  showSubTasks?: boolean;
  setShowSubTasks?: (isShown: boolean) => void;
}

export function SubtaskCountIcon({ subTaskIDsLength: count, showSubTasks, setShowSubTasks }: SubtaskCountIconProps) {
  if (!count) return null;
  return (
    <CountBadge
      icon={ListChecks}
      count={count}
      toolTip={`${count} sub-task${count === 1 ? '' : 's'} associated with this job`}
      isActive={showSubTasks}
      onClick={setShowSubTasks && typeof showSubTasks === 'boolean' ? () => setShowSubTasks(!showSubTasks) : undefined}
    />
  );
}
