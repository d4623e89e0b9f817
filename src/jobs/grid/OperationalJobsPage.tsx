/*
 * Shows everybody's jobs for the places chosen in the bar at the top, and remembers that choice in
 * local storage.
 */
import { useLocalStorage } from '../../frame/base/storage.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { AllJobsFilterArea } from './AllJobsFilterArea.tsx';
import { JobsGridTable } from './JobsGridTable.tsx';
import type { CombinedFilter } from './job-filter.ts';

/** The jobs of the chosen sessions and cars. */
export function OperationalJobsPage() {
  const [filter, setFilter] = useLocalStorage<CombinedFilter | undefined>('all-jobs.combinedFilter', undefined);
  // Without an `assigneeID` the table reads jobs by run, and asks for a choice while no place is
  // chosen.
  return (
    <div className="flex h-full flex-col gap-2 pt-2">
      <HiddenHeading />
      <AllJobsFilterArea combinedFilter={filter} setCombinedFilter={setFilter} />
      <div className="min-h-60 flex-1">
        <JobsGridTable combinedFilter={filter} localStorageKey="car-jobs-page" tableTitle="Operational Jobs" />
      </div>
    </div>
  );
}
