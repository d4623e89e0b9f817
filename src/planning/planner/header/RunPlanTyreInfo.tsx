/*
 * Shows for each tyre set of the event how far it runs by the plan and how far it has run in the
 * plan's session. Each row joins two sources by the tyre set's id: the distance worked out from
 * the plan, and the start and end mileages from the event's context. Rows hold metres, and
 * kilometres appear only in what is displayed and filtered.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useLocalStorage } from '../../../frame/base/storage.ts';
import { Toggle } from '../../../ui/form/Toggle.tsx';
import { Table } from '../../../ui/grid/Table.tsx';
import { NO_TYRES } from '../../tyre-mileage/no-tyres.ts';
import { getMileageFromRunPlan } from '../../tyre-mileage/planned-mileages.ts';
import { useRunPlanEventTyreMileageContext } from '../../tyre-mileage/RunPlanEventTyreMileageContext.tsx';
import { useRunPlannerContext } from '../RunPlannerContext.tsx';

/**
 * All distances are in metres. `end` is the planned start plus the planned distance, while the
 * actual end comes from the session.
 */
interface Row {
  _id: string;
  name: string;
  start: number;
  distance: number;
  end: number;
  actualStart: number;
  actualEnd: number;
}

/**
 * Turns 12300 into "12.30", and a missing value into "0.00".
 */
const kilometres = ({ value }: { value?: number | null }) => ((value ?? 0) / 1000).toFixed(2);
const column = (field: keyof Row, headerName: string): ColDef<Row> => ({
  field,
  headerName,
  width: 90,
  resizable: false,
  suppressMovable: true,
  wrapHeaderText: true,
  filter: 'agNumberColumnFilter',
  valueFormatter: kilometres,
  // What the filter compares is what the person reads.
  filterValueGetter: ({ data }) => Number(data?.[field] ?? 0) / 1000,
  type: 'rightAligned',
});
/**
 * Defined outside the component, so the grid gets the same column objects with each render and has
 * no cause to set its columns up again.
 */
const columns: ColDef<Row>[] = [
  { field: 'name', headerName: 'Name', flex: 1, minWidth: 80, sort: 'asc', suppressMovable: true },
  column('start', 'Plan Start'),
  column('distance', 'Plan km'),
  column('end', 'Plan End'),
  column('actualStart', 'Act. Start'),
  column('actualEnd', 'Act. End'),
];
/**
 * A steady id lets the grid recognise a row when new data arrives, instead of building it anew.
 */
const rowID = ({ data }: { data: Row }) => data._id;

/** How far the tyre sets will have run by this plan, and how far they have. */
export function RunPlanTyreInfo() {
  const planID = useRunPlannerContext(({ runPlan }) => runPlan?._id ?? '');
  const plan = useRunPlannerContext(({ runPlan }) => runPlan);
  const mileages = useRunPlanEventTyreMileageContext(({ actualMileageData }) => actualMileageData);
  // The key holds the plan's id, so each plan remembers its own choice.
  const [isOfPlan, setOfPlan] = useLocalStorage(`showOnlyUsedTyres-${planID}`, false);
  const rows = useMemo(() => {
    const planned = getMileageFromRunPlan(plan);
    return (mileages ?? []).flatMap(({ tyreSetID, name, sessions }): Row[] => {
      // Being in the map is what counts as used, so a set planned with a distance of 0 still
      // belongs to the plan.
      const isUsed = !!tyreSetID && planned.has(tyreSetID);
      // A set without an id is left out even when all are shown, as the id is the row's key.
      if (!tyreSetID || (isOfPlan && !isUsed)) return [];
      // If the set has no entry for the plan's session, its start and actual mileages count as 0.
      const session = sessions.find(({ sessionID }) => sessionID === plan?.sessionID);
      const start = session?.plannedStartMileage ?? 0;
      const distance = planned.get(tyreSetID) ?? 0;
      return [
        {
          _id: tyreSetID,
          name,
          start,
          distance,
          end: start + distance,
          actualStart: session?.startMileage ?? 0,
          actualEnd: session?.endMileage ?? 0,
        },
      ];
    });
  }, [plan, mileages, isOfPlan]);
  return (
    <div className="h-[max(20vh,180px)] w-full max-w-185 min-w-0">
      <Table<Row>
        tableTitle="Tyres"
        element={
          <span className="flex items-center gap-1 text-xs text-muted">
            All
            <Toggle condensed label="Only tyres of this plan" enabled={isOfPlan} setEnabled={setOfPlan} />
            Plan
          </span>
        }
        hideMenuButton
        preventResize
        rowHeight={20}
        headerHeight={40}
        rowData={rows}
        columnDefs={columns}
        getRowId={rowID}
        overlayNoRowsTemplate={NO_TYRES}
      />
    </div>
  );
}
