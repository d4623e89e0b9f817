import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import { useRunSheetContext } from '../data/RunSheetContext.tsx';
import { useRunSheetJobs } from './useRunSheetJobs.ts';

interface Job {
  closedAt?: string | null;
  acknowledgedAt?: string | null;
}

/** "3 Jobs | 1 Open | 2 Acknowledged | 2 Closed" */
export function jobSummary(jobs: readonly Job[]): string {
  const closed = jobs.filter(({ closedAt }) => closedAt).length;
  const acknowledged = jobs.filter(({ acknowledgedAt }) => acknowledgedAt).length;
  const all = `${jobs.length} Job${jobs.length === 1 ? '' : 's'}`;
  return `${all} | ${jobs.length - closed} Open | ${acknowledged} Acknowledged | ${closed} Closed`;
}

export function JobListBlockView({ block }: { block: BlockOf<'JobListBlock'> }) {
  const { jobs } = useRunSheetJobs(useRunSheetContext(({ runSheet }) => runSheet?._id));
  const summary = jobSummary(jobs);
  return (
    <RunSheetBlockContainer title="Job List" defaultOpenState={block.defaultOpenState}>
      {(isOpen) =>
        isOpen ? (
          <p className="px-2 pb-2 text-muted">{summary}. The list itself is not built yet.</p>
        ) : (
          <p className="truncate px-2 leading-6">{summary}</p>
        )
      }
    </RunSheetBlockContainer>
  );
}
