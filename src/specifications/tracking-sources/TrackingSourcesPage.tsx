/*
 * Lists the tracking sources of the open specification and opens the dialogs that create, edit and
 * delete them. `ListTab` shows a warning in place of its children while the specification is
 * unsaved, so the list and its query start only for a stored version. Rows are read through the id
 * of the open version, while a new source is created on the root version.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useGetTrackingSourcesByChassisSpecIdQuery } from '../../api/generated/operations/GetTrackingSourcesByChassisSpecId.ts';
import { RecordTable } from '../../records/RecordTable.tsx';
import { useRowDialog, useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { ListTab } from '../version/ListTab.tsx';
import {
  CreateTrackingSourceModal,
  DeleteTrackingSourceModal,
  UpdateTrackingSourceModal,
} from './tracking-source-dialogs.tsx';
import { type TrackingSource, trackingSourcesOf } from './tracking-sources.ts';

const columns: ColDef<TrackingSource>[] = [
  { field: 'name', width: 240 },
  { field: 'description', flex: 1 },
];
const existing = { EditModal: UpdateTrackingSourceModal, DeleteConfirmation: DeleteTrackingSourceModal };

/** The tab of what is counted on the cars of this specification, in all of its versions. */
export const TrackingSourcesPage = () => (
  <ListTab>
    <TrackingSourceList />
  </ListTab>
);

function TrackingSourceList() {
  const { id, data: chassisSpec } = useChassisSpecContext();
  // A version without a `rootSpecificationID` counts as the root itself. For version "b" with root
  // "a" the create dialog gets "a"; for "a" without a root it gets "a" as well.
  const rootID = chassisSpec?.rootSpecificationID ?? id;
  const sources = useGetTrackingSourcesByChassisSpecIdQuery({ id }, { select: trackingSourcesOf });
  const [add, newDialog] = useRowDialog(CreateTrackingSourceModal);
  const { onEdit, onDelete, dialogs } = useRowDialogs(existing);
  // Both dialogs need the open version beside the source: the edit dialog uses it to read the
  // source again from the server.
  const actions = useMemo(
    () => (source: TrackingSource) => ({
      onEditClick: () => onEdit?.({ ...source, chassisSpecID: id }),
      onDeleteClick: () => onDelete?.({ ...source, chassisSpecID: id }),
    }),
    [onEdit, onDelete, id],
  );
  return (
    <>
      <RecordTable<TrackingSource>
        rows={sources}
        columns={columns}
        actions={actions}
        iconCount={2}
        emptyText="No tracking sources defined for this chassis yet!"
        buttonGroupElement={
          <Button icon={Plus} onClick={() => add(rootID)}>
            Add tracking source
          </Button>
        }
      />
      {newDialog}
      {dialogs}
    </>
  );
}
