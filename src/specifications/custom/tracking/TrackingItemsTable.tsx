import type { CustomSpecificationItem } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { useRowDialogs } from '../../../records/useRowDialogs.tsx';
import { TableDataCell, TableItemActionEdit, TableItemActionRemove, TableRow } from '../../../ui/grid/PlainTable.tsx';
import { Icon } from '../../../ui/Icon.tsx';
import { Check, X } from '../../../ui/icons.ts';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';
import { TrackedTable } from './TrackedTable.tsx';
import { limitText } from './tracking-item.ts';
import { CreateTrackingItemModal, EditTrackingItemModal, RemoveTrackingItemModal } from './tracking-item-dialogs.tsx';

const create = { EditModal: CreateTrackingItemModal };
const existing = { EditModal: EditTrackingItemModal, DeleteConfirmation: RemoveTrackingItemModal };
const columns = ['Name', 'Active', 'Description', 'Source', 'Operator', 'Warning', 'Limit', 'Actions'];

export function TrackingItemsTable({ spec }: { spec: CustomSpecificationItem }) {
  const { isReadOnly } = useChassisSpecContext();
  const { onEdit: add, dialogs: newDialog } = useRowDialogs(create);
  const { onEdit, onDelete, dialogs } = useRowDialogs(existing);
  const items = spec.trackingItems?.filter(notNullish) ?? [];
  return (
    <>
      <TrackedTable
        title="Tracking Items"
        addText="Add Tracking Item"
        onAdd={() => add?.(spec)}
        columns={columns}
        isEmpty={!items.length}
      >
        {items.map((item) => (
          <TableRow key={item._id}>
            <TableDataCell>{item.name}</TableDataCell>
            <TableDataCell>
              <Icon icon={item.active ? Check : X} content={item.active ? 'Active' : 'Not active'} />
            </TableDataCell>
            <TableDataCell>{item.description}</TableDataCell>
            <TableDataCell>{item.trackingSource?.name}</TableDataCell>
            <TableDataCell>{item.operator}</TableDataCell>
            <TableDataCell className="whitespace-nowrap">{limitText(item.warningValue, item)}</TableDataCell>
            <TableDataCell className="whitespace-nowrap">{limitText(item.criticalValue, item)}</TableDataCell>
            <TableDataCell className="whitespace-nowrap">
              {!isReadOnly && (
                <>
                  <TableItemActionEdit tooltip="Edit Tracking Item" onClick={() => onEdit?.(item)} />
                  {/* Every part has its mileage. */}
                  {item.name !== 'RunDistance' && (
                    <TableItemActionRemove tooltip="Delete Tracking Item" onClick={() => onDelete?.(item)} />
                  )}
                </>
              )}
            </TableDataCell>
          </TableRow>
        ))}
      </TrackedTable>
      {newDialog}
      {dialogs}
    </>
  );
}
