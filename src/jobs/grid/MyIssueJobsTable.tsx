/*
 * Reads the jobs that a person has under issues and shows them in the grid, newest first, together
 * with the issue filter. The chosen issues go into the query, while closed jobs are left out later
 * by the grid, so that switch needs no new query. Both choices belong to the parent and come in
 * with their setters.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useGetAllJobsForAllJobsPageQuery } from '../../api/generated/operations/GetAllJobsForAllJobsPage.ts';
import { notNullish } from '../../domain/guards.ts';
import { useJobSubscriptions } from '../../frame/useJobSubscriptions.ts';
import { IssueJobFilter } from './IssueJobFilter.tsx';
import { JobGrid } from './JobGrid.tsx';
import { newestFirst } from './job-rows.ts';

interface MyIssueJobsTableProps {
  assigneeID: string;
  localStorageKey: string;
  parentIssueIDs: string[];
  setParentIssueIDs: (ids: string[]) => void;
  tableTitle: string;
  hideClosedTasks: boolean;
  setHideClosedTasks: (isHidden: boolean) => void;
}

/** What a person is to do for issues. */
export function MyIssueJobsTable({
  assigneeID,
  localStorageKey,
  parentIssueIDs,
  setParentIssueIDs,
  tableTitle,
  hideClosedTasks,
  setHideClosedTasks,
}: MyIssueJobsTableProps) {
  // Without a chosen issue any parent will do; with i1 chosen, the parent must be i1.
  const ofIssues = parentIssueIDs.length ? { in: parentIssueIDs } : { ne: null };
  const filter = {
    AND: [{ _operators: { assigneeIDs: { in: [assigneeID] } } }, { _operators: { parentID: ofIssues } }],
  };
  // The rows of the last choice stay in view until those of the new one arrive.
  const { data, isLoading, isError } = useGetAllJobsForAllJobsPageQuery(
    { filter },
    { placeholderData: keepPreviousData },
  );
  useJobSubscriptions({ assigneeID });
  // The query asks for a parent of whatever kind, so jobs without a `parentIssue` drop out here.
  // Before the first answer `jobs` is undefined, which the grid tells apart from an empty list.
  const jobs = useMemo(
    () => data && newestFirst((data.jobs?.items ?? []).filter(notNullish).filter((job) => job.parentIssue)),
    [data],
  );
  return (
    <JobGrid
      jobs={jobs}
      hideClosed={hideClosedTasks}
      isLoading={isLoading}
      isError={isError}
      target="ISSUE"
      localStorageKey={localStorageKey}
      tableTitle={tableTitle}
      emptyText="No jobs here"
      emptyHint="Sub-tasks are added in an issue."
      element={
        <IssueJobFilter
          assigneeIDs={[assigneeID]}
          parentIssueIDs={parentIssueIDs}
          setParentIssueIDs={setParentIssueIDs}
          hideClosedTasks={hideClosedTasks}
          setHideClosedTasks={setHideClosedTasks}
        />
      }
    />
  );
}
