/*
 * Draws one grid of the approval page, with a row per project or person, a column per day and a
 * total. The outer component picks the rows and reserves the height; the inner `Grid` is mounted
 * only once the section has come near the view. The cells get the group and the week's approval
 * through the grid's `context`, and the days come from the shared view.
 */
import type { ColDef } from 'ag-grid-community';
import type { AgGridReact } from 'ag-grid-react';
import { useMemo, useRef, useState } from 'react';
import { Table } from '../../ui/grid/Table.tsx';
import { useVisibleOnce } from '../../ui/useVisibleOnce.ts';
import { fieldKeys, GridKeys } from '../hours/GridKeys.tsx';
import { type Grouping, hasHoursIn, idsOf, type Named, useApprovalsView } from './approvals-view.ts';
import { type ApprovalContext, DayCell, DayHeader, NameHeader, TotalCell, totalRow } from './cells.tsx';

interface TimesheetApprovalGridProps {
  grouping: Grouping;
  group: Named;
  /** All projects, or all persons. */
  rows: readonly Named[];
  /**
   * Hides rows without hours but leaves them in what `approveAll` covers.
   */
  onlyWithHours: boolean;
  approveAll: (group: Named, rows: readonly Named[]) => void;
}

/**
 * Heights in pixels, from which the section's height is reckoned. The added row is the total, and
 * at least two rows are allowed for: 3 rows give 40 + 28 × 4 + 5 = 157, none give 129.
 */
const [HEAD, ROW, FRAME] = [40, 28, 5];

/** The week of a person by projects, or of a project by persons. */
export function TimesheetApprovalGrid({
  grouping,
  group,
  rows: all,
  onlyWithHours,
  approveAll,
}: TimesheetApprovalGridProps) {
  // One text, so that a changed hour draws no grid anew whose rows stay.
  const shownIDs = useApprovalsView((view) =>
    onlyWithHours
      ? all.flatMap(({ _id }) => (hasHoursIn(view, idsOf(grouping, group._id, _id)) ? _id : [])).join()
      : undefined,
  );
  // Undefined means no filter, while an empty text means that no row has hours and leaves none. As
  // long as the text is equal, the array stays the same one and the grid gets no new data.
  const rows = useMemo(
    () => (shownIDs === undefined ? all : all.filter(({ _id }) => shownIDs.split(',').includes(_id))),
    [all, shownIDs],
  );
  // Dozens of grids, of which two or three are in sight.
  const [isVisible, watch] = useVisibleOnce(600, 600);
  // As high as its rows, up to half of the window.
  const height = `min(50vh, ${HEAD + ROW * (Math.max(rows.length, 2) + 1) + FRAME}px)`;
  // The height is set even without the grid inside, so the page doesn't shift when a grid is
  // mounted.
  return (
    <section ref={watch} aria-label={group.name ?? undefined} style={{ height }}>
      {isVisible && <Grid grouping={grouping} group={group} rows={rows} all={all} approveAll={approveAll} />}
    </section>
  );
}

/**
 * `rows` are those shown, `all` those that the approval of the week concerns.
 */
type GridProps = Omit<TimesheetApprovalGridProps, 'onlyWithHours'> & { all: readonly Named[] };

function Grid({ grouping, group, rows, all, approveAll }: GridProps) {
  const grid = useRef<AgGridReact<Named>>(null);
  // The outer function is the initializer of the state, the inner one the value. So `getApi` stays
  // the same function and looks up the grid when called; before the grid is mounted it gives
  // undefined.
  const [getApi] = useState(() => () => grid.current?.api);
  const days = useApprovalsView((view) => view.days);
  const columns = useMemo(() => columnsOf(days), [days]);
  // Cells call `approveAll` without arguments, as the group and the full list are already bound
  // here.
  const context = useMemo(
    (): ApprovalContext => ({ grouping, group, rows, approveAll: () => approveAll(group, all) }),
    [grouping, group, rows, all, approveAll],
  );
  return (
    <GridKeys getApi={getApi} className="h-full">
      <Table<Named>
        ref={grid}
        preventResize
        hideMenuButton
        headerHeight={HEAD}
        context={context}
        columnDefs={columns}
        defaultColDef={defaults}
        getRowId={({ data }) => data._id}
        // A row has a dozen controls, and is drawn soon enough.
        rowBuffer={4}
        rowData={rows as Named[]}
        pinnedBottomRowData={below}
        overlayNoRowsTemplate="There are no projects or entries!"
      />
    </GridKeys>
  );
}

/**
 * Made once outside the component, so that a render doesn't hand the grid a new pinned row.
 */
const below = [totalRow];
const defaults = { ...fieldKeys, sortable: false };

/**
 * The ids count places instead of naming days: the first column is `day0` in each week, so the
 * grid can match the old columns to the new ones when the week changes.
 */
function columnsOf(days: readonly string[]): ColDef<Named>[] {
  const hours = { minWidth: 88, flex: 1, cellClass: 'tabular-nums' };
  return [
    { colId: 'name', field: 'name', minWidth: 208, maxWidth: 300, flex: 3, headerComponent: NameHeader },
    ...days.map((day, place) => ({
      ...hours,
      colId: `day${place}`,
      headerName: day,
      headerComponent: DayHeader,
      headerComponentParams: { day },
      cellRenderer: DayCell,
      cellRendererParams: { day },
    })),
    { ...hours, colId: 'total', headerName: 'Total', minWidth: 72, cellRenderer: TotalCell },
  ];
}
