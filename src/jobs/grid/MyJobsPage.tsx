/*
 * Shows two tables for the signed-in person, the jobs of runs above those of issues, and keeps the
 * filters of both in local storage. The bar at the top narrows only the first table; the second
 * has its own choice of issues and its own switch for closed jobs.
 */
import { useMemo } from 'react';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { AllJobsFilterArea } from './AllJobsFilterArea.tsx';
import { JobsGridTable } from './JobsGridTable.tsx';
import { type CombinedFilter, effectiveChoice } from './job-filter.ts';
import { MyIssueJobsTable } from './MyIssueJobsTable.tsx';

const none: string[] = [];

/** What the signed-in person is to do, for runs and for issues. */
export function MyJobsPage() {
  const assigneeID = getUserID();
  const [stored, store] = useLocalStorage<CombinedFilter | undefined>('my-jobs.combinedFilter', undefined);
  // A choice stored without the `narrowsOwnJobs` mark keeps just its `hideClosed`: of season s1
  // and `hideClosed` true, only the latter counts. A change made in the bar starts from this
  // reduced choice and sets the mark, so that the ignored selects don't come back to life. The
  // memo keeps the object the same between renders, on which the memo for the sessions depends.
  const filter = useMemo(() => effectiveChoice(stored), [stored]);
  const [issueIDs, setIssueIDs] = useLocalStorage('my-jobs.issueIDs', none);
  const [hideClosedTasks, setHideClosedTasks] = useLocalStorage('my-jobs.hideClosedTasks', false);
  if (!assigneeID) return <WarningMessage text="There was a problem fetching your jobs" classNames="m-4" />;
  return (
    <div className="flex h-full flex-col gap-2 overflow-y-auto pt-2">
      <HiddenHeading />
      <AllJobsFilterArea
        combinedFilter={filter}
        setCombinedFilter={(next) =>
          store(next && ((before) => ({ ...next(effectiveChoice(before)), narrowsOwnJobs: true })))
        }
      />
      <div className="min-h-60 flex-1">
        <JobsGridTable
          assigneeID={assigneeID}
          combinedFilter={filter}
          localStorageKey="my-jobs-page"
          tableTitle="My Operational Jobs (or jobs where a sub-task is assigned to me)"
        />
      </div>
      <div className="min-h-60 flex-1">
        <MyIssueJobsTable
          assigneeID={assigneeID}
          localStorageKey="my-jobs-page-issue-jobs"
          parentIssueIDs={issueIDs}
          setParentIssueIDs={setIssueIDs}
          tableTitle="My Issue Sub-Tasks"
          hideClosedTasks={hideClosedTasks}
          setHideClosedTasks={setHideClosedTasks}
        />
      </div>
    </div>
  );
}
