/*
 * Shows the run's jobs as a table to tick off, or as a line of counts when the block is folded.
 * Both come from the one list that useRunSheetJobs gives, so ticking a job changes the counts once
 * that list is updated.
 */
import { countBy } from 'es-toolkit';
import { jobStatus } from '../../jobs/job-status.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import { Separator } from '../blocks/Separator.tsx';
import { MiniJobListTable } from './MiniJobListTable.tsx';
import { useRunSheetJobs } from './useRunSheetJobs.ts';

/** The run's jobs as a checklist. */
export function MiniJobListBlockView({ block }: { block: BlockOf<'MiniJobListBlock'> }) {
  const { jobs, isKnown, isError } = useRunSheetJobs(useRunSheetContext(({ runSheet }) => runSheet?._id));
  // countBy has no key for a status that no job has, hence the zeros.
  const { Closed: closed = 0, Cancelled: cancelled = 0 } = countBy(jobs, jobStatus);
  return (
    <RunSheetBlockContainer title="Checklist" defaultOpenState={block.defaultOpenState}>
      {(isOpen) => {
        if (isOpen && !isKnown) return <DataState data={undefined} isError={isError} />;
        if (isOpen) return <MiniJobListTable jobs={jobs} />;
        // Open is what remains after closed and cancelled jobs, so acknowledged ones count as
        // open. Ten jobs with three closed and one cancelled read as 10 Jobs, 6 Open, 3 Closed, 1
        // Cancelled.
        return (
          <p className="truncate px-2 leading-6">
            {jobs.length} Jobs
            <Separator />
            {jobs.length - closed - cancelled} Open
            <Separator />
            {closed} Closed
            {cancelled > 0 && (
              <>
                <Separator />
                {cancelled} Cancelled
              </>
            )}
          </p>
        );
      }}
    </RunSheetBlockContainer>
  );
}
