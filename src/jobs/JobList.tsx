import { type ComponentType, use, useEffect, useMemo, useState } from 'react';
import type { EnumJobTarget } from '../api/generated/enumerations/EnumJobTarget.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { notNullish } from '../domain/guards.ts';
import { useLatestRunSheet, useRunSheetContext } from '../runs/data/RunSheetContext.tsx';
import { Button } from '../ui/Button.tsx';
import { useOuterDialog } from '../ui/dialog/OuterDialogs.tsx';
import { useDialog } from '../ui/dialog/useDialog.tsx';
import { StyledCheckBox } from '../ui/StyledCheckBox.tsx';
import { AddJobModal } from './AddJobModal.tsx';
import { ImportJobListModal } from './ImportJobListModal.tsx';
import { JobActionsMenu } from './JobActionsMenu.tsx';
import { JobListTable } from './JobListTable.tsx';
import type { EnumJobListLocation, ListedJob, MultiJobAction, SubTaskListProps } from './job-list.ts';
import { downloadJobList, runSheetJobsFile } from './job-list-file.ts';
import { mayUseJobList, mayUseJobs } from './job-rights.ts';
import { relinkJobsToRunSheet } from './relinkJobsToRunSheet.ts';
import { JobDialogs } from './useJobDialogs.tsx';
import { isMine, useShowOnlyMyJobs } from './useShowOnlyMyJobs.ts';

interface JobListProps {
  jobs: readonly (ListedJob | null)[];
  jobListLocation: EnumJobListLocation;
  /** The block of a run sheet that holds the list. */
  block?: { colorMap?: { backgroundColor?: string | null } | null } | null;
  target: EnumJobTarget;
  /** What a new job belongs to: the run sheet, the job or the issue. */
  parentID: string;
  /** Draws the sub-tasks of a job: `SubTaskJobList`, where the jobs can have some. */
  SubTasks?: ComponentType<SubTaskListProps>;
}

/** The jobs of a run, the sub-tasks of a job or the jobs of an issue, with all that can be done to them. */
export function JobList({ jobs: given, jobListLocation, block, target, parentID, SubTasks }: JobListProps) {
  const jobs = useMemo(() => given.filter(notNullish), [given]);
  const teamID = useRunSheetContext(({ runSheet }) => runSheet?.teamID);
  const hasListRights = mayUseJobList(teamID);
  const isOfRun = target === 'JOB';

  const [isOnlyMine, setOnlyMine] = useShowOnlyMyJobs(isOfRun);
  const shown = useMemo(() => (isOnlyMine ? jobs.filter(isMine) : jobs), [jobs, isOnlyMine]);
  const adding = useOuterDialog((dialog) => <AddJobModal {...dialog} target={target} parentID={parentID} />);
  const openOuter = use(JobDialogs);
  const addJob = () =>
    openOuter ? openOuter({ action: 'ADD_SUBTASK', id: parentID, target: 'JOB_SUBTASK' }) : adding.open();
  const importing = useDialog((dialog) => <ImportJobListModal {...dialog} />);
  const [action, setAction] = useState<MultiJobAction>();

  const word = isOfRun ? 'jobs' : 'sub-tasks';
  return (
    <div
      className="flex flex-col px-2 pb-2"
      style={{ backgroundColor: block?.colorMap?.backgroundColor || undefined }}
      data-testid="job-list"
    >
      <div className="flex flex-wrap items-center justify-end gap-2 pb-2 print:hidden">
        <StyledCheckBox label={`Show only my ${word}`} checked={isOnlyMine} onChange={() => setOnlyMine(!isOnlyMine)} />
        {hasListRights && (
          <Button condensed onClick={addJob}>
            Add {isOfRun ? 'Job' : 'Sub-task'}
          </Button>
        )}
        {hasListRights && isOfRun && (
          <>
            <Button condensed onClick={importing.open}>
              Import JobList
            </Button>
            <Button condensed onClick={() => downloadJobList('JobExport.json', runSheetJobsFile(jobs))}>
              Export JobList
            </Button>
            <RelinkButton jobs={jobs} />
            <JobActionsMenu label="Actions on many jobs" setAction={setAction} />
          </>
        )}
      </div>
      {!shown.length && (isOfRun || jobs.length > 0) && (
        <p className="text-muted">{jobs.length ? `None of the ${jobs.length} ${word} is yours.` : `No ${word} yet.`}</p>
      )}
      <JobListTable
        jobs={shown}
        jobListLocation={jobListLocation}
        target={target}
        hasListRights={hasListRights}
        hasRowRights={mayUseJobs(teamID)}
        addJob={addJob}
        SubTasks={SubTasks}
        action={action}
        setAction={setAction}
      />
      {adding.dialog}
      {importing.dialog}
    </div>
  );
}

/** Does the run sheet name some of these jobs, but not all? */
const lacksJobs = (jobIDs: readonly unknown[] | null | undefined, jobs: readonly ListedJob[]) =>
  !!jobIDs?.length && jobIDs.length < jobs.filter(({ parentID }) => !parentID).length;

/** Offered once, it stays: a list that moves while one aims at a button is worse than a button too many. */
function RelinkButton({ jobs }: { jobs: readonly ListedJob[] }) {
  const isNeeded = useRunSheetContext(({ runSheet }) => lacksJobs(runSheet?.jobIDs, jobs));
  const [isOffered, setOffered] = useState(false);
  useEffect(() => {
    if (!isNeeded) return;
    // A new job is here a moment before the run sheet that names it.
    const timer = setTimeout(() => setOffered(true), 3000);
    return () => clearTimeout(timer);
  }, [isNeeded]);
  const latest = useLatestRunSheet();
  const relink = useWrite({
    useMutation: inSteps(async () => {
      const { runSheet } = latest();
      if (runSheet) await relinkJobsToRunSheet(runSheet, jobs);
    }),
    failed: 'Unable to re-link the jobs',
  });
  if (!isOffered) return null;
  return (
    <Button
      condensed
      toolTip="Click to re-link RunSheet with Jobs"
      isLoading={relink.isPending}
      disabled={relink.isPending}
      onClick={() => relink.start(undefined)}
    >
      Re-link jobs to runsheet
    </Button>
  );
}
