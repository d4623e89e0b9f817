/*
 * Shows the measurement points of the version in the context as a table that is edited in place.
 * The rows come straight from the context's data, with no draft kept here. Adding, changing and
 * deleting each run their own mutation and then refresh the queries of the version, through which
 * the new state comes back into the table.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useAddChassisMeasurementMutation } from '../../api/generated/operations/AddChassisMeasurement.ts';
import { useRemoveChassisMeasurementMutation } from '../../api/generated/operations/RemoveChassisMeasurement.ts';
import { useUpdateChassisMeasurementMutation } from '../../api/generated/operations/UpdateChassisMeasurement.ts';
import type { AllChassisMeasurementSpecVars } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { RecordTable } from '../../records/RecordTable.tsx';
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { useNewRow } from '../elements/useNewRow.ts';
import { EditableTableCell, fieldKeys } from '../fields/EditableTableCell.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { chassisSpecQueries } from '../version/chassis-spec.ts';
import { ListTab } from '../version/ListTab.tsx';

type Point = AllChassisMeasurementSpecVars;

/**
 * The values a point starts with; `addPoint` adds the version it belongs to.
 */
const newPoint = { name: 'new', displayName: 'new', useInSimulation: false, description: '' };

/** The tab of the points that are measured on a finished car. Each value is stored at once, also on a released version. */
export const ChassisMeasurementsPage = () => (
  <ListTab>
    <PointList />
  </ListTab>
);

function PointList() {
  const { id: chassisSpecID, data } = useChassisSpecContext();
  // Null entries are dropped. The memo keeps the array the same until the measurements change, so
  // that other renders do not hand new rows to the table.
  const points = useMemo(() => (data?.chassisMeasurements ?? []).filter(notNullish), [data?.chassisMeasurements]);
  // Kept whole, because `addPoint` awaits its answer. The two writes below are only set off, so
  // `start` is enough for them.
  const add = useWrite({
    useMutation: useAddChassisMeasurementMutation,
    done: 'Chassis Measurement Added',
    failed: 'Unable to add chassis measurement',
    refresh: chassisSpecQueries,
  });
  const { start: update } = useWrite({
    useMutation: useUpdateChassisMeasurementMutation,
    done: 'Chassis Measurement updated',
    failed: 'Unable to update chassis measurement',
    refresh: chassisSpecQueries,
  });
  const { start: remove } = useWrite({
    useMutation: useRemoveChassisMeasurementMutation,
    done: 'Chassis Measurement Removed',
    failed: 'Unable to remove chassis measurement',
    refresh: chassisSpecQueries,
  });
  const { adder, awaitRow, onRowDataUpdated } = useNewRow();
  // The id of the new point is known only from the answer, so `awaitRow` has to follow the write.
  // If the write rejects, no row is awaited.
  const addPoint = async () => {
    const answer = await add({ record: { ...newPoint, chassisSpecID } });
    awaitRow(answer.addChassisMeasurement?.recordId ?? '');
  };
  // `EditableTableCell` makes a renderer at each call. Without the memo every render would give
  // the grid other component types, and React keeps no state of a cell whose type changes.
  const columns = useMemo((): ColDef<Point>[] => {
    const text = EditableTableCell({ updateFunction: update, isEditable: true });
    const box = EditableTableCell({ updateFunction: update, isEditable: true, type: 'checkbox' });
    return [
      { ...fieldKeys, field: 'name', headerName: 'Name', flex: 2, minWidth: 150, cellRenderer: text },
      { ...fieldKeys, field: 'displayName', headerName: 'Display Name', flex: 2, minWidth: 150, cellRenderer: text },
      { ...fieldKeys, field: 'description', headerName: 'Description', flex: 3, minWidth: 220, cellRenderer: text },
      { ...fieldKeys, field: 'useInSimulation', headerName: 'Use In Simulation', width: 150, cellRenderer: box },
    ];
  }, [update]);
  // Keeps the same function between renders as long as `remove` is the same. Deleting starts at
  // once, with no question asked here.
  const actions = useMemo(
    () =>
      ({ _id }: Point) => ({ onDeleteClick: () => remove({ id: _id }) }),
    [remove],
  );
  // `isLoading` is fixed because the rows are not fetched here: as long as the context has no
  // data, the list is simply empty. The `catch` at the button only keeps a rejected write from
  // becoming an unhandled rejection.
  return (
    <RecordTable<Point>
      rows={{ data: points, isLoading: false, error: undefined }}
      columns={columns}
      actions={actions}
      iconCount={1}
      emptyText="No custom measurements defined for this chassis yet!"
      buttonGroupElement={
        <Button ref={adder} addsOne icon={Plus} onClick={() => addPoint().catch(() => {})}>
          Add
        </Button>
      }
      onRowDataUpdated={onRowDataUpdated}
      suppressColumnVirtualisation
    />
  );
}
