/*
 * Derives a job's status from its marks and shows it as a coloured badge in capitals.
 */
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { cn } from '../ui/cn.ts';
import { levelClasses } from '../ui/WarningMessage.tsx';
import { type JobMarks, type JobStatus, jobStatus } from './job-status.ts';

/**
 * The Record type makes the compiler demand a look for each status, including one added later.
 */
const looks: Record<JobStatus, string> = {
  Open: levelClasses.red,
  Acknowledged: levelClasses.yellow,
  Closed: levelClasses.success,
  Cancelled: 'border-line bg-strip text-muted',
};

/** The badge of a job's status. Lists of sub-tasks are narrow. */
export function DisplayJobStatus({ job, target }: { job: JobMarks; target: EnumJobTarget }) {
  const status = jobStatus(job);
  // An acknowledged sub-task or issue job reads ACKN, with the full word as its title; an
  // acknowledged job reads ACKNOWLEDGED and needs no title.
  const isShort = status === 'Acknowledged' && target !== 'JOB';
  return (
    <span
      title={isShort ? status : undefined}
      className={cn(
        'inline-block rounded-sm border px-1.5 align-middle text-2xs leading-4 font-semibold',
        looks[status],
      )}
    >
      {isShort ? 'ACKN' : status.toUpperCase()}
    </span>
  );
}
