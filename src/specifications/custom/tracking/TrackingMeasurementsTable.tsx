import type { CustomSpecificationItem } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { useRowDialogs } from '../../../records/useRowDialogs.tsx';
import { TableDataCell, TableItemActionEdit, TableItemActionRemove, TableRow } from '../../../ui/grid/PlainTable.tsx';
import { CheckBox } from '../../../ui/StyledCheckBox.tsx';
import { TrackedTable } from './TrackedTable.tsx';
import {
  CreateTrackingMeasurementModal,
  EditTrackingMeasurementModal,
  RemoveTrackingMeasurementModal,
} from './tracking-measurement-dialogs.tsx';

const create = { EditModal: CreateTrackingMeasurementModal };
const existing = { EditModal: EditTrackingMeasurementModal, DeleteConfirmation: RemoveTrackingMeasurementModal };
const columns = ['Name', 'Display name', 'Use in simulation', 'Description', 'Actions'];

export function TrackingMeasurementsTable({ spec }: { spec: CustomSpecificationItem }) {
  const { onEdit: add, dialogs: newDialog } = useRowDialogs(create);
  const { onEdit, onDelete, dialogs } = useRowDialogs(existing);
  const measurements = spec.trackingMeasurements?.filter(notNullish) ?? [];
  return (
    <>
      <TrackedTable
        title="Tracking Measurements"
        addText="Add Tracking Measurement"
        onAdd={() => add?.(spec)}
        columns={columns}
        isEmpty={!measurements.length}
      >
        {measurements.map((measurement) => (
          <TableRow key={measurement._id}>
            <TableDataCell>{measurement.name}</TableDataCell>
            <TableDataCell>{measurement.displayName}</TableDataCell>
            <TableDataCell>
              <CheckBox disabled readOnly aria-label="Use in simulation" checked={!!measurement.useInSimulation} />
            </TableDataCell>
            <TableDataCell>{measurement.description}</TableDataCell>
            <TableDataCell className="whitespace-nowrap">
              <TableItemActionEdit tooltip="Edit Tracking Measurement" onClick={() => onEdit?.(measurement)} />
              <TableItemActionRemove tooltip="Delete Tracking Measurement" onClick={() => onDelete?.(measurement)} />
            </TableDataCell>
          </TableRow>
        ))}
      </TrackedTable>
      {newDialog}
      {dialogs}
    </>
  );
}
