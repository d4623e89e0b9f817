/*
 * Lists run sheets with their event, series, season and start, and opens the one chosen.
 * `listPage` builds the page from the columns, the hook for the rows and the path of a row.
 * `RunSheet` is derived from what `itemsOf` returns, so columns and path follow the query.
 */
import type { ColDef } from 'ag-grid-community';
import { useGetSortedRunSheetsQuery } from '../../api/generated/operations/GetSortedRunSheets.ts';
import type { GetSortedRunSheetsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByStartTime } from '../../domain/sorting.ts';
import { formatLocalDateTime } from '../../domain/time.ts';
import { returnPath } from '../../frame/base/paths.ts';
import { listPage } from '../../records/listPage.tsx';

/**
 * `filter` makes a new array, so the sorting in place doesn't touch the answer of the query.
 */
const itemsOf = ({ runSheets }: GetSortedRunSheetsQuery) =>
  (runSheets?.items ?? []).filter(notNullish).sort(sortByStartTime('asc'));
type RunSheet = ReturnType<typeof itemsOf>[number];

/**
 * An empty name falls back like a missing one, while run number 0 is kept. 'Test Event' with
 * session 'Q1', no `NRun` and an `NRunTiming` of 3 gives "Test Event, Q1 : Run 3".
 */
const runLabel = ({ session, NRun, NRunTiming }: Pick<RunSheet, 'session' | 'NRun' | 'NRunTiming'>) =>
  `${session?.event?.name || 'Untitled Event'}, ${session?.shortName || session?.name || 'Unknown'} : Run ${NRun ?? NRunTiming ?? ''}`;

const columns: ColDef<RunSheet>[] = [
  { headerName: 'Run', flex: 2, valueGetter: ({ data }) => data && runLabel(data) },
  { headerName: 'Series', flex: 1, valueGetter: ({ data }) => data?.session?.event?.season?.raceSeries?.name },
  { headerName: 'Season', width: 100, valueGetter: ({ data }) => data?.session?.event?.season?.name },
  { headerName: 'Contestant', width: 110, valueGetter: ({ data }) => data?.contestant?.startNumber },
  {
    headerName: 'Time',
    width: 190,
    field: 'startTime',
    // Changes only what is shown. The cell's value stays the raw `startTime`, by which the grid
    // sorts.
    valueFormatter: ({ value }) => formatLocalDateTime(value),
  },
];

const runPath = returnPath('/protocol/runsheets/:id');

/** The latest thousand runs of everybody. */
export const RunSheetsOverviewPage = listPage<RunSheet>({
  title: 'Run sheets',
  columns,
  emptyText: 'No run sheets yet',
  useRows: () => useGetSortedRunSheetsQuery(undefined, { select: itemsOf }),
  editPath: ({ _id: id }) => runPath({ id }),
});
