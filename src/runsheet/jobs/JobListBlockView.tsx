/*
 * Shows the jobs of the open run in a foldable block: a one-line summary when folded, the full job
 * list when open. The jobs come from useRunSheetJobs, which is called outside the fold, so both
 * views read the same list.
 */
import { JobList } from '../../jobs/JobList.tsx';
import { jobSummary } from '../../jobs/jobSummary.ts';
import { SubTaskJobList } from '../../jobs/SubTaskJobList.tsx';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { RunSheetBlockContainer } from '../blocks/RunSheetBlockContainer.tsx';
import type { BlockOf } from '../blocks/run-sheet-style.ts';
import { useRunSheetJobs } from './useRunSheetJobs.ts';

export function JobListBlockView({ block }: { block: BlockOf<'JobListBlock'> }) {
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const { jobs, isKnown, isError } = useRunSheetJobs(runSheetID);
  return (
    <RunSheetBlockContainer title="Job List" defaultOpenState={block.defaultOpenState}>
      {(isOpen) => {
        if (!isOpen) return <p className="truncate px-2 leading-6">{jobSummary(jobs)}</p>;
        // Tests isKnown before isError matters: once jobs have been read, a later failure does not
        // take the list away. The test for runSheetID also makes it a plain string for parentID.
        if (!runSheetID || !isKnown) return <DataState data={undefined} isError={isError} />;
        return (
          <JobList
            jobs={jobs}
            jobListLocation="RUNSHEET"
            block={block}
            target="JOB"
            parentID={runSheetID}
            SubTasks={SubTaskJobList}
          />
        );
      }}
    </RunSheetBlockContainer>
  );
}
