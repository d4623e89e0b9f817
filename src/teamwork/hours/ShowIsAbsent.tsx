/*
 * Shows the word for an absence, coloured by its approval, with a tooltip that skips the project
 * name when there is none.
 */
import { cn } from '../../ui/cn.ts';
import { dayHeading } from './days.ts';

interface ShowIsAbsentProps {
  projectName?: string | null;
  date: string;
  approved: boolean;
}

export const ShowIsAbsent = ({ projectName, date, approved }: ShowIsAbsentProps) => (
  <span
    title={[projectName, dayHeading(date), approved ? 'approved' : 'not approved'].filter(Boolean).join(', ')}
    className={cn('px-1', approved ? 'text-success' : 'text-warning')}
  >
    Absence
  </span>
);
