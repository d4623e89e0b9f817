/*
 * Chooses between two sources of jobs for the grid: with a person their own jobs and those above
 * their sub-tasks, otherwise the jobs of the chosen runs. Both hooks run on every render, as React
 * demands, and the one that isn't wanted sends no query.
 */
import { useMemo } from 'react';
import { JobGrid } from './JobGrid.tsx';
import { type CombinedFilter, type DropdownFilters, isPlaceChosen } from './job-filter.ts';
import { newestFirst } from './job-rows.ts';
import { useChosenRuns, useJobsOfPerson, useJobsOfRuns } from './useJobsOfChoice.ts';

interface JobsGridTableProps {
  /** Whose jobs they are; without a person those of everybody, once any runs are chosen. */
  assigneeID?: string;
  combinedFilter?: CombinedFilter;
  localStorageKey: string;
  tableTitle: string;
}

/**
 * A new object on each render would make `useChosenRuns` work out the sessions anew each time.
 */
const noFilters: DropdownFilters = {};

/** The jobs of many runs at once. */
export function JobsGridTable({ assigneeID, combinedFilter, localStorageKey, tableTitle }: JobsGridTableProps) {
  const filters = combinedFilter?.dropdownFilters ?? noFilters;
  const runs = useChosenRuns(filters);
  const ofRuns = useJobsOfRuns(runs, !assigneeID);
  // Undefined leaves a person's jobs unnarrowed, whereas chosen places without any runs leave none
  // of them.
  const ofPerson = useJobsOfPerson(isPlaceChosen(filters) ? runs : undefined, assigneeID);
  const { jobs: all, isLoading, isError } = assigneeID ? ofPerson : ofRuns;
  const jobs = useMemo(() => {
    // The query for a person doesn't ask for jobs of runs alone, so the others are left out here.
    const ofRunSheets = all?.filter((job) => job.runSheet);
    return ofRunSheets && assigneeID ? newestFirst(ofRunSheets) : ofRunSheets;
  }, [all, assigneeID]);
  return (
    <JobGrid
      jobs={jobs}
      hideClosed={filters.hideClosed}
      assigneeID={assigneeID}
      isLoading={isLoading}
      isError={isError}
      target="JOB"
      localStorageKey={localStorageKey}
      tableTitle={tableTitle}
      {...(assigneeID || isPlaceChosen(filters)
        ? { emptyText: 'No jobs here', emptyHint: 'Jobs are added on a run sheet.' }
        : { emptyText: 'Please select a race series, season, event or single session above' })}
    />
  );
}
