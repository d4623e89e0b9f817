/*
 * Lets a person narrow the jobs by series, season, event, session and contestant, and hide closed
 * ones. The filter lives with the caller; each control sends up a change, and the new filter comes
 * back as a prop, from which the choices on offer are worked out again.
 */
import { useMemo } from 'react';
import { Button } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { DataState } from '../../ui/DataState.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import type { SelectOption } from '../../ui/form/selectOptions.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { type CombinedFilter, type DropdownFilters, filterOptions } from './job-filter.ts';
import { useJobFilterInfos } from './useJobFilterInfos.ts';

interface AllJobsFilterAreaProps {
  combinedFilter?: CombinedFilter;
  /**
   * Takes undefined to drop the whole filter, or a function that builds the next one from the one
   * before.
   */
  setCombinedFilter: (next: undefined | ((before: CombinedFilter | undefined) => CombinedFilter)) => void;
}

/**
 * The keys that hold lists of ids. hideClosed is a plain yes or no and has a checkbox instead.
 */
type Choice = Exclude<keyof DropdownFilters, 'hideClosed'>;

/** Narrows the jobs of all runs by where they were done. */
export function AllJobsFilterArea({ combinedFilter, setCombinedFilter }: AllJobsFilterAreaProps) {
  const { data, isError } = useJobFilterInfos();
  const filters = combinedFilter?.dropdownFilters;
  const options = useMemo(() => filterOptions(data ?? [], filters ?? {}), [data, filters]);
  // An error replaces the controls only when there is no data; if a later load fails, the data
  // already there stays in use.
  if (!data && isError) return <DataState data={data} isError />;

  // Merges into the latest filter, so changes in quick succession don't undo each other. From no
  // filter, ticking Hide Closed gives dropdownFilters with hideClosed alone.
  const change = (changed: DropdownFilters) =>
    setCombinedFilter((before) => ({ dropdownFilters: { ...before?.dropdownFilters, ...changed } }));
  const select = (name: Choice, label: string, entries: SelectOption[], emptyMessage?: string) => (
    <div className="min-w-36 flex-1">
      <PlainCustomSelect
        select="multiple"
        label={label}
        size="sm"
        options={entries}
        value={filters?.[name] ?? []}
        onChange={(ids) => change({ [name]: ids })}
        emptyMessage={emptyMessage}
      />
    </div>
  );
  return (
    // As high as it will be, so that the jobs below stay where they are.
    <div className={cn('flex flex-wrap items-end gap-2', !data && 'invisible')}>
      {select('raceSeriesIDs', 'Race Series', options.raceSeries)}
      {select('seasonIDs', 'Seasons', options.seasons)}
      {select('eventIDs', 'Events', options.events)}
      {select('sessionIDs', 'Sessions', options.sessions)}
      {select(
        'contestantIDs',
        'Contestant',
        options.contestants,
        'Please select race series, season, event, or session first',
      )}
      <StyledCheckBox
        label="Hide Closed"
        checked={!!filters?.hideClosed}
        onChange={({ target }) => change({ hideClosed: target.checked })}
      />
      <Button onClick={() => setCombinedFilter(undefined)}>Clear Filters</Button>
    </div>
  );
}
