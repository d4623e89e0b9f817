/*
 * Draws a panel with one plan picker per session above a grid that has a start and an end column
 * for each session. Both halves take their values from the shared tyre mileage context and hold no
 * state of their own. A choice in a picker goes to the context's setter, and the grid draws
 * whatever mileage rows the context then holds. Being mounted in a tab that is shown is what
 * raises the demand without which the context reads nothing.
 */
import type { ColDef, ColGroupDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useProtocolDashboardContext } from '../../analysis/data/contexts.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { Table } from '../../ui/grid/Table.tsx';
import { PanelNotice } from '../../workspace/panel-notices.tsx';
import type { TyreSetMileage } from './event-tyre-mileage.ts';
import { NO_TYRES } from './no-tyres.ts';
import { useEventTyreMileageDemand, useRunPlanEventTyreMileageContext } from './RunPlanEventTyreMileageContext.tsx';

/** Which plan counts in each session, and how far the tyre sets will have run by them. */
export function RunPlanEventTyreMileagePanel() {
  // Stands before the early return, since hooks have to run in the same order on each render. The
  // demand therefore counts even with nothing selected, but the provider still waits for both ids
  // before it mounts its reader.
  useEventTyreMileageDemand();
  const hasBoth = useProtocolDashboardContext(
    ({ primarySelection: { eventID, contestantID } }) => !!eventID && !!contestantID,
  );
  if (!hasBoth) return <PanelNotice text="Please select a session and contestant" />;
  return (
    <div className="flex h-full flex-col gap-2 overflow-auto p-2">
      <RunPlanEventTyreMileageSessionPlans />
      <RunPlanEventTyreMileageTable />
    </div>
  );
}

function RunPlanEventTyreMileageSessionPlans() {
  // Each value is selected singly, so a change in something not picked here, such as the run
  // sheets, does not redraw the pickers.
  const sessions = useRunPlanEventTyreMileageContext(({ availableSessions }) => availableSessions);
  const plans = useRunPlanEventTyreMileageContext(({ availableRunPlans }) => availableRunPlans);
  const chosen = useRunPlanEventTyreMileageContext(({ selectedSessionRunPlanID }) => selectedSessionRunPlanID);
  const choose = useRunPlanEventTyreMileageContext(({ setSelectedSessionRunPlanID }) => setSelectedSessionRunPlanID);
  const isLoading = useRunPlanEventTyreMileageContext(({ isLoading }) => isLoading);
  return (
    <div className="flex flex-wrap gap-2">
      {sessions?.map(({ _id, name, shortName }) => {
        // While the plans are still null, the list holds nothing but "Not Selected". In the filter
        // `_id` is the session's, in the map below it is the plan's.
        const options = (plans ?? [])
          .filter(({ sessionID }) => sessionID === _id)
          .map(({ _id, title }) => ({ label: title ?? '', value: _id as string | null }));
        // A session without an entry gives undefined, which becomes null here because null is the
        // value of the "Not Selected" option.
        const planID = chosen[_id] ?? null;
        return (
          <div key={_id} className="max-w-60 min-w-28 flex-1">
            <PlainCustomSelect<string | null>
              select="single"
              nullable
              size="sm"
              label={shortName || name || ''}
              loading={isLoading}
              options={[{ label: 'Not Selected', value: null }, ...options]}
              // A plan that was deleted counts as none.
              value={options.some(({ value }) => value === planID) ? planID : null}
              onChoose={(runPlanID) => choose(_id, runPlanID)}
            />
          </div>
        );
      })}
    </div>
  );
}

/**
 * A row without a set id goes by its name, so that name has to differ from the ids of the other
 * rows.
 */
const rowID = ({ data }: { data: TyreSetMileage }) => data.tyreSetID ?? data.name;
const nameColumn: ColDef<TyreSetMileage> = {
  field: 'name',
  headerName: 'Name',
  width: 150,
  pinned: 'left',
  wrapHeaderText: true,
  suppressMovable: true,
  sort: 'asc',
};

/**
 * The id joins session and end, as the two columns of one session would otherwise share it.
 */
const mileageColumn = (
  sessionID: string,
  headerName: string,
  end: 'plannedStartMileage' | 'plannedEndMileage',
): ColDef<TyreSetMileage> => ({
  colId: `${sessionID} ${end}`,
  headerName,
  width: 75,
  sortable: false,
  type: 'rightAligned',
  // Looks the session up by id and not by position, so the sessions of a row may come in another
  // order than the columns. A row that lacks the session shows 0.
  valueGetter: ({ data }) => data?.sessions.find((one) => one.sessionID === sessionID)?.[end] ?? 0,
  // Metres are shown as kilometres: 20200 becomes "20.20".
  valueFormatter: ({ value }) => (value / 1000).toFixed(2),
});

function RunPlanEventTyreMileageTable() {
  const sessions = useRunPlanEventTyreMileageContext(({ availableSessions }) => availableSessions);
  const mileages = useRunPlanEventTyreMileageContext(({ actualMileageData }) => actualMileageData);
  // Kept until the sessions change, so that new mileages alone do not hand the grid new column
  // definitions.
  const columns = useMemo(
    (): (ColDef<TyreSetMileage> | ColGroupDef<TyreSetMileage>)[] => [
      nameColumn,
      ...(sessions ?? []).map(({ _id, name, shortName }) => ({
        groupId: _id,
        headerName: shortName || name || '',
        children: [mileageColumn(_id, 'Start', 'plannedStartMileage'), mileageColumn(_id, 'End', 'plannedEndMileage')],
      })),
    ],
    [sessions],
  );
  return (
    <div className="h-100 w-full shrink-0">
      <Table<TyreSetMileage>
        tableTitle="Event Tyre Mileages"
        hideMenuButton
        preventResize
        rowHeight={20}
        headerHeight={40}
        rowData={mileages as TyreSetMileage[] | null}
        columnDefs={columns}
        getRowId={rowID}
        overlayNoRowsTemplate={NO_TYRES}
      />
    </div>
  );
}
