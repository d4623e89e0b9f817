import type { UsageGroup, UsageRun } from './usage-tree.ts';

/** A line of the list: a group that folds, or a run. */
export interface UsageRow {
  _id: string;
  raceSeriesName?: string;
  seasonName?: string;
  eventName?: string;
  sessionName?: string;
  runName?: string;
  /** The column in which it folds. */
  level?: UsageGroup['level'];
  /** metres; nothing for a race series */
  mileage?: number;
  run?: UsageRun;
}

const columns = {
  raceSeries: 'raceSeriesName',
  season: 'seasonName',
  event: 'eventName',
  session: 'sessionName',
} as const;

/** The lines below open groups. A line repeats the names above it, but not that of the race series. */
export function usageRows(
  groups: readonly UsageGroup[],
  openIDs: readonly string[],
  above: Partial<UsageRow> = {},
): UsageRow[] {
  return groups.flatMap(({ id, level, name, mileage, groups, runs }) => {
    const names = { ...above, [columns[level]]: name };
    const row: UsageRow = { ...names, _id: id, level, ...(level !== 'raceSeries' && { mileage }) };
    if (!openIDs.includes(id)) return [row];
    const { raceSeriesName: _, ...repeated } = names;
    const ofRuns = runs.map(
      (run, index): UsageRow => ({
        ...repeated,
        _id: `${id}/${index}`,
        runName: run.name,
        mileage: run.mileage,
        run,
      }),
    );
    return [row, ...usageRows(groups, openIDs, repeated), ...ofRuns];
  });
}
