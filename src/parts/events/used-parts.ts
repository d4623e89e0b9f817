/*
 * Names the records of the query for parts in an event and turns their figures into text for the
 * grids. A missing figure is kept apart from zero all the way: totalRunTime gives undefined when
 * no run was timed, and the formatters show that as a dash.
 */
import type {
  GetDataForEventSelectDropdownQuery,
  GetPartsInEventForPartsEventTableQuery,
} from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { branches, leaf } from '../../domain/option-trees.ts';
import { lengthFromSI } from '../../domain/si.ts';

export type UsedPart = NonNullable<
  NonNullable<NonNullable<GetPartsInEventForPartsEventTableQuery['partsInEvent']>['items']>[number]
>;
export type UseInRun = NonNullable<NonNullable<UsedPart['runs']>[number]>;

/**
 * Three levels deep: series, then seasons, then the events as leaves.
 */
export const eventTree = ({ raceSeriesAll }: GetDataForEventSelectDropdownQuery) =>
  branches(present(raceSeriesAll?.items), ({ seasons }) =>
    branches(present(seasons), ({ events }) => present(events).map(leaf)),
  );

/**
 * Tests the type and not truthiness, so that 0 gives '0.0 km'.
 */
export const distanceText = (metres: number | null | undefined) =>
  typeof metres === 'number' ? `${lengthFromSI(metres, 'KILOMETRES').toFixed(1)} km` : '-';

export function durationText(seconds: number | null | undefined) {
  if (typeof seconds !== 'number') return '-';
  // Rounded before it is split, so the minutes stay below 60: 3599 seconds become 60 minutes and
  // '1h 0m', not '0h 60m'.
  const minutes = Math.round(seconds / 60);
  return `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
}

/** Over all runs that were timed; nothing when none was. */
export function totalRunTime({ runs }: Pick<UsedPart, 'runs'>): number | undefined {
  // A null run time becomes an empty array, which flatMap drops; a time of 0 is kept and counts as
  // timed.
  const times = present(runs).flatMap(({ runTime }) => runTime ?? []);
  return times.length ? times.reduce((sum, time) => sum + time, 0) : undefined;
}
