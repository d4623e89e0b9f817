/*
 * Shows a person's hours of one week as a grid of projects by days. The page joins projects,
 * stored entries and values still being saved into one view, and hands it down through
 * `WeekProvider`. While another week loads, the last view stays visible but can't be used. The
 * grid gets only projects and days as props; the hours are fetched through `latest` when a value
 * is asked for, so typing doesn't rebuild rows or columns.
 */
import type { ColDef, ValueGetterParams } from 'ag-grid-community';
import type { AgGridReact } from 'ag-grid-react';
import { partition } from 'es-toolkit';
import { useMemo, useRef, useState } from 'react';
import { useOpenValues } from '../../api/edits/edits.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { getUserID, hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { isTimeTrackerAdmin } from '../../frame/isTimeTrackerAdmin.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { PageHeading } from '../../records/PageHeading.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { Table } from '../../ui/grid/Table.tsx';
import { useIsLate } from '../../ui/useIsLate.ts';
import { dayHeading } from '../hours/days.ts';
import { fieldKeys, GridKeys } from '../hours/GridKeys.tsx';
import { hoursAt, sheetOf } from '../hours/sheet.ts';
import { projectRoles } from '../hours/TimeTrackerAdminsOnly.tsx';
import { useProjects } from '../hours/useProjects.ts';
import { useSavedHours } from '../hours/useSavedHours.ts';
import { useTimesheetNavigation } from '../hours/useTimesheetNavigation.ts';
import { HoursHint, WeekNavigation } from '../hours/WeekNavigation.tsx';
import { ActionsCell, absenceRow, DayCell, TotalCell, totalRow, type WeekContext, type WeekRow } from './cells.tsx';
import { useFavouriteProjects } from './useFavouriteProjects.ts';
import { useWeekEntries } from './useWeekEntries.ts';
import { projectTotal, useLatestWeek, WeekProvider, type WeekView } from './week-view.ts';

/** A person's own hours of a week. */
export function TimeTrackerPage() {
  const navigation = useTimesheetNavigation();
  const personID = getUserID() ?? '';
  const projects = useProjects(whileInSight);
  const entries = useWeekEntries(navigation, personID);
  const open = useOpenValues('UpdateTimeSheetEntryMutation');
  useSavedHours();

  // Undefined until both projects and entries have arrived. The memo is needed beyond speed: a new
  // object on each render would differ from `last` each time, and the `setLast` below would render
  // without end.
  const view = useMemo<WeekView | undefined>(
    () =>
      projects.data &&
      entries.data && {
        sheet: sheetOf(personID, entries.data, open),
        days: navigation.days,
        projects: projects.data,
      },
    [projects.data, entries.data, open, personID, navigation.days],
  );
  // The last week stays until the next one is here.
  const [last, setLast] = useState(view);
  // Set during rendering, so React renders again at once, before the children. An undefined view
  // is not taken over, which is what keeps the former week in `last`.
  if (view && view !== last) setLast(view);
  const isError = projects.isError || entries.isError;
  const isLate = useIsLate(!view);
  // A current view wins, even when a later read has failed. Without one the former week fills the
  // gap, but not after an error or a long wait, when `DataState` takes its place.
  const shown = view ?? (isError || isLate ? undefined : last);
  return (
    <RecordPage title="Time Tracker">
      <div className="flex h-full flex-col">
        <div className="flex flex-wrap items-center gap-2 pb-2">
          <PageHeading />
          <WeekNavigation navigation={navigation} />
          <HoursHint />
        </div>
        {shown ? (
          <WeekProvider view={shown}>
            {/* What is typed at once is meant for the next one. */}
            <div inert={!view} className="min-h-0 flex-1 transition-opacity delay-150 inert:opacity-50">
              <WeekGrid view={shown} />
            </div>
          </WeekProvider>
        ) : (
          // Without them the week would look empty, and one would type over what is stored.
          <DataState data={undefined} isError={isError} />
        )}
      </div>
    </RecordPage>
  );
}

/** So many favourites are always pinned. What is pinned doesn't scroll, so more of them only come first in a low window. */
const PINNED = 8;
/** px */
const ROW = 28;

/** Its cells read the hours by themselves, so that the grid only hears of other projects and days. */
function WeekGrid({ view: { projects, days } }: { view: WeekView }) {
  const grid = useRef<AgGridReact<WeekRow>>(null);
  // One function for the life of the grid. It reads the ref when called, because the ref is still
  // empty during the first render.
  const [getApi] = useState(() => () => grid.current?.api);
  const latest = useLatestWeek();
  const isAdmin = isTimeTrackerAdmin();
  // Carries the function `latest` rather than the hours themselves, so the context stays the same
  // object while hours change.
  const context = useMemo((): WeekContext => ({ latest, isAdmin }), [latest, isAdmin]);
  const { favourites } = useFavouriteProjects();
  // The fields are spread so that columns can use `name` and `_id` directly, while `project` keeps
  // the original object at hand.
  const rows = useMemo(() => projects.map((project): WeekRow => ({ ...project, project })), [projects]);
  /** How many rows fill half the height: the other half is for the other projects. */
  const [half, setHalf] = useState(0);
  // Favourites keep the order they have among the projects. With a height of 896 px `half` is 16,
  // so up to 13 favourites are pinned. At 560 px it is 10, which leaves 7, and the minimum of 8
  // applies. One favourite more and all of them scroll, still ahead of the others. Before the
  // first measurement `half` is 0, and the minimum applies as well.
  const [above, body] = useMemo(() => {
    const [first, others] = partition(rows, ({ _id }) => favourites.includes(_id));
    const isPinned = first.length <= Math.max(PINNED, half - fixedRows);
    return isPinned ? [[absenceRow, ...first], others] : [[absenceRow], [...first, ...others]];
  }, [rows, favourites, half]);
  // Depends on the days alone, so the grid gets new definitions when the week changes and not when
  // hours do.
  const columns = useMemo(() => columnsOf(days), [days]);
  return (
    <GridKeys getApi={getApi} className="h-full">
      <Table<WeekRow>
        ref={grid}
        preventResize
        hideMenuButton
        context={context}
        columnDefs={columns}
        defaultColDef={fieldKeys}
        getRowId={({ data }) => data._id}
        // A row has a dozen controls, and is drawn soon enough.
        rowBuffer={4}
        onGridSizeChanged={({ clientHeight }) => setHalf(Math.floor(clientHeight / 2 / ROW))}
        pinnedTopRowData={above}
        rowData={body}
        pinnedBottomRowData={below}
        suppressNoRowsOverlay={rows.length > 0}
        overlayNoRowsTemplate="There are no projects!"
        emptyHint={
          isAdmin && hasRequiredRoles(projectRoles) ? 'Add them with "Edit Projects" on the page "Admin".' : undefined
        }
      />
    </GridKeys>
  );
}

/**
 * Outside the component, so the grid gets the same array on each render.
 */
const below = [totalRow];
/** The heading, the absence and the total */
const fixedRows = 3;

/**
 * The ids of the day columns name the place in the week and not the date. `day0` is Monday in
 * every week, so the grid can keep its columns and change only heading and day.
 */
function columnsOf(days: readonly string[]): ColDef<WeekRow>[] {
  const hours = { width: 96, minWidth: 84, flex: 1, unSortIcon: false, cellClass: 'tabular-nums' };
  return [
    { colId: 'name', headerName: 'Projects', field: 'name', flex: 2, minWidth: 160 },
    ...days.map((day, place) => ({
      ...hours,
      colId: `day${place}`,
      headerName: dayHeading(day),
      // Closes over the day but asks for the sheet on each call. A sheet captured here would go
      // stale, as the columns aren't rebuilt when hours change.
      valueGetter: ({ data, context }: ValueGetterParams<WeekRow>) =>
        data && hoursAt((context as WeekContext).latest().sheet, data._id, day),
      cellRenderer: DayCell,
      cellRendererParams: { day },
    })),
    {
      ...hours,
      colId: 'total',
      headerName: 'Total',
      // Summed from the latest view for the same reason as the days.
      valueGetter: ({ data, context }) => data && projectTotal((context as WeekContext).latest(), data._id),
      cellRenderer: TotalCell,
    },
    {
      colId: 'actions',
      headerName: 'Actions',
      pinned: 'right',
      width: 105,
      sortable: false,
      cellRenderer: ActionsCell,
    },
  ];
}
