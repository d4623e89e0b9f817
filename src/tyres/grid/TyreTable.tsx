/*
 * Puts together the tyre table of a contestant: its rows, its editable columns, the toolbar and
 * the dialogs that are opened from it. The sets and single tyres of the props are joined with
 * their statuses in useRows and go to TyreGrid, while edits leave through useTyreSaving. One
 * dialog value names what the toolbar has opened; questions and the editing of a set come from
 * useTyreTableActions instead. What changes often reaches the cells through getters that stay the
 * same, so that columns and context needn't be built anew for it.
 */
import type { GridApi } from 'ag-grid-community';
import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { corners } from '../../domain/corners.ts';
import { tyresOverviewPaths } from '../../frame/base/paths.ts';
import { useOpeningOf } from '../../ui/dialog/useOpening.ts';
import { PressureUnitToggle } from '../../ui/form/PressureUnitToggle.tsx';
import { ToolbarSeparator } from '../../ui/form/ToolbarSeparator.tsx';
import { useColumnChoice } from '../../ui/grid/columns/useColumnChoice.ts';
import { SelectionBar } from '../../ui/grid/SelectionBar.tsx';
import { useChosenRows } from '../../ui/grid/useChosenRows.ts';
import { useStoredFilter } from '../../ui/grid/useStoredFilter.ts';
import { Plus } from '../../ui/icons.ts';
import { CompoundColourControl } from '../colours/CompoundColourControl.tsx';
import { MileageColourControl } from '../colours/MileageColourControl.tsx';
import type { TyreRecord } from '../fields/tyre-record.ts';
import { useTyreStatuses } from '../fields/tyre-status.ts';
import { reportRows } from './reportRows.ts';
import { filterForm } from './stored-filter.ts';
import { TyreGrid } from './TyreGrid.tsx';
import { type OpenDialog, TyreTableDialogs } from './TyreTableDialogs.tsx';
import type { TyreGridRow } from './tyre-grid-row.ts';
import { tyreRow, tyreSetRow } from './tyre-rows.ts';
import type { TyreTableProps } from './tyre-table-props.ts';
import { tyreColumnLabels, tyreTableColumns } from './tyreTableColumns.tsx';
import { usePressureUnitOfTyres } from './usePressureUnitOfTyres.ts';
import { useSetsAsChosen } from './useSetsAsChosen.ts';
import { useTyreSaving } from './useTyreSaving.ts';
import { useTyreTableActions } from './useTyreTableActions.ts';

/** The tyres of a contestant, each set with its four corners in a row. They are edited in place. */
export const TyreTable = (props: TyreTableProps) => <TyreTableOf key={props.filterStorageKey} {...props} />;

/**
 * Sets come first, then the single tyres. The fields of the page are spread last and so win over
 * fields of the same name from tyreSetRow and tyreRow.
 */
function useRows({ tyres, setRowFields, tyreRowFields, ...props }: TyreTableProps) {
  const tyreSets = useSetsAsChosen(props);
  // The empty list drops corners without a tyre: a set with two filled corners adds two ids. A
  // tyre that is in two sets stands here twice.
  const ids = useMemo(
    () => [
      ...tyreSets.flatMap((set) => corners.flatMap((corner) => set[`tyre${corner}`]?._id ?? [])),
      ...tyres.map(({ _id }) => _id),
    ],
    [tyreSets, tyres],
  );
  const statuses = useTyreStatuses(ids, ids.length > 0);
  const { statusByTyre } = statuses;
  // setRowFields and tyreRowFields count as dependencies, so a page that passes a new function at
  // each render has all rows built again each time.
  const rows = useMemo(
    (): TyreGridRow[] => [
      ...tyreSets.map((set) => ({ ...tyreSetRow(set, statusByTyre), ...setRowFields?.(set) })),
      ...tyres.map((tyre) => ({ ...tyreRow(tyre, statusByTyre), ...tyreRowFields?.(tyre) })),
    ],
    [tyreSets, tyres, statusByTyre, setRowFields, tyreRowFields],
  );
  return { rows, statuses };
}

/** Gives the latest value to whom asks later, and is always the same function. */
function useLatest<Value>(value: Value) {
  const latest = useRef(value);
  // Without a dependency list this runs after every commit and before the browser paints, so an
  // event handler finds the value of the latest render. A call during rendering still gets the
  // value of the commit before.
  useLayoutEffect(() => {
    latest.current = value;
  });
  // useState calls the outer function once and keeps the inner one. Given the inner one directly,
  // it would call that and keep its result instead of the function.
  const [get] = useState(() => () => latest.current);
  return get;
}

/**
 * It is mounted with filterStorageKey as its key. Another key therefore starts it anew, with no
 * dialog open, no grid yet and its own stored filter.
 */
function TyreTableOf(props: TyreTableProps) {
  const { table, testID, viewConfig, mileageUnit, defaultColumns, contestantID, eventID, mileageReport } = props;
  const { pageColumns, pageColumnsLabel, context: pageContext, actions = [], importActions = [] } = props;
  const [pressureUnit, setPressureUnit] = usePressureUnitOfTyres();
  const [dialog, openDialog] = useOpeningOf<OpenDialog>();
  // Undefined until the grid is ready. Exporting and deselecting do nothing before that, and the
  // report has no rows.
  const [grid, setGrid] = useState<GridApi<TyreGridRow>>();
  const navigate = useNavigate();
  const { rows, statuses } = useRows(props);
  const saving = useTyreSaving();
  // The corner selects get functions instead of lists. A changed tyre then leaves the columns
  // below as they are, and a select reads the current options when it builds its list.
  const getOptions = useLatest(props.cornerOptions);
  const getSets = useLatest(props.tyreSets);

  const columns = useMemo(
    () => [
      ...tyreTableColumns(saving, { mileageUnit, pressureUnit }, defaultColumns, {
        getOptions,
        getSets,
        onSave: saving.saveCorner,
      }),
      ...(pageColumns ?? []),
    ],
    [saving, mileageUnit, pressureUnit, defaultColumns, pageColumns, getOptions, getSets],
  );
  const choice = useColumnChoice(table, columns, { labels: tyreColumnLabels, pageColumns, pageColumnsLabel });
  // The form depends on the pressure unit because a stored filter is read back in the chosen one:
  // 1.5 in bar becomes 21.76 in psi. The memo keeps the form the same object while the unit stays.
  const filter = useStoredFilter(
    props.filterStorageKey,
    useMemo(() => filterForm(pressureUnit), [pressureUnit]),
  );
  const chosen = useChosenRows<TyreGridRow>();
  // ofRows serves the menus in the name cells and ofSelection the bar for the chosen rows. The
  // rest is spread into TyreTableDialogs and has to bring what that needs beyond the props, such
  // as question and editedSet.
  const { ofRows, ofSelection, ...asked } = useTyreTableActions(props);
  const getActions = useLatest(ofRows);
  // All cells are drawn anew for another context, and the actions are others after each change of a tyre.
  const context = useMemo(
    () => ({
      ...pageContext,
      // The getter is called at the time of the question, so a cell with an old context still gets
      // the latest actions.
      actionsOfRow: (row: TyreGridRow) => getActions().actionsOfRow(row),
      actionsOfCorner: (tyre: TyreRecord) => getActions().actionsOfCorner(tyre),
      saveSet: saving.saveSet,
    }),
    [pageContext, getActions, saving],
  );

  // The contestant is always in the query, if need be as an empty text, while a missing event is
  // left out: contestant c1 alone gives "contestantID=c1".
  const query = new URLSearchParams({ contestantID: contestantID ?? '', ...(eventID && { eventID }) });
  const goTo = (path: string) => () => navigate(`${path}?${query}`);
  return (
    <div className="relative h-full min-h-0">
      <TyreGrid
        tableTestID={testID}
        rows={rows}
        choice={choice}
        viewConfig={viewConfig}
        statuses={statuses}
        contestantID={contestantID}
        context={context}
        controls={
          <>
            <PressureUnitToggle unit={pressureUnit} onChange={setPressureUnit} />
            <ToolbarSeparator />
            <MileageColourControl onOpenColors={() => openDialog('mileageColours')} />
            <ToolbarSeparator />
            <CompoundColourControl onOpenColors={() => openDialog('compoundColours')} />
            <ToolbarSeparator />
          </>
        }
        // Every new tyre is some contestant's.
        addButtons={
          contestantID
            ? [
                {
                  title: eventID ? 'Add event tyre' : 'Add pool tyre',
                  icon: Plus,
                  actions: [
                    { title: 'Group Tyres into Set', onClick: () => openDialog('group') },
                    { title: 'Create Single Tyre', onClick: goTo(tyresOverviewPaths.getCreatePath()) },
                    { title: 'Create Multiple Tyres', onClick: goTo(tyresOverviewPaths.getCreateMultiPath()) },
                    { title: 'Import from Template', onClick: () => openDialog('template') },
                  ],
                },
              ]
            : []
        }
        actions={[
          { title: 'Recalculate All Mileages', onClick: () => openDialog('mileages') },
          ...actions,
          ...(mileageReport ? [{ title: 'Export Mileage Report', onClick: () => openDialog('report') }] : []),
          { title: 'Export CSV', onClick: () => grid?.exportDataAsCsv() },
          ...(contestantID ? importActions : []),
        ]}
        {...chosen.options}
        onGridReady={({ api }) => {
          // The API exists from here on. It is kept for exporting, deselecting and the report, and
          // the stored filter gets it before the user can change a filter.
          setGrid(api);
          filter.start(api);
        }}
        onFilterChanged={filter.follow}
      />
      <SelectionBar rows={chosen.rows} actions={ofSelection} onClear={() => grid?.deselectAll()} />
      <TyreTableDialogs
        {...props}
        {...asked}
        open={dialog}
        onClose={() => openDialog(undefined)}
        columns={columns}
        choice={choice}
        reportRows={(isForEachTyre) => reportRows(shownRows(grid), isForEachTyre, statuses.statusByTyre)}
      />
    </div>
  );
}

/**
 * Collects the rows as the grid shows them, filtered and in its order. Scrapped ones are missing
 * too while they are hidden, since the grid doesn't get them then. Nodes without data are passed
 * over, and without a grid the list is empty.
 */
function shownRows(grid: GridApi<TyreGridRow> | undefined) {
  const rows: TyreGridRow[] = [];
  grid?.forEachNodeAfterFilterAndSort(({ data }) => data && rows.push(data));
  return rows;
}
