/*
 * Shows the aliases of one tracking source as an editable table inside the form that edits that
 * source. The rows come from the queried sources, looked up by the `_id` in the form's values, and
 * not from the form itself. Cell edits, additions and deletions each run their own mutation and
 * then refresh `trackingSourceQueries`, which brings the changed rows back through the same query.
 * It has to stand inside a form that holds `_id` and below a provider of the chassis specification
 * context.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useWatch } from 'react-hook-form';
import { EnumTrackingSourceAliasAliasType } from '../../api/generated/enumerations/EnumTrackingSourceAliasAliasType.ts';
import { useGetTrackingSourcesByChassisSpecIdQuery } from '../../api/generated/operations/GetTrackingSourcesByChassisSpecId.ts';
import { useUpdateTrackingSourceAliasMutation } from '../../api/generated/operations/UpdateTrackingSourceAlias.ts';
import { useWrite } from '../../api/useWrite.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordTable } from '../../records/RecordTable.tsx';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { useNewRow } from '../elements/useNewRow.ts';
import { EditableTableCell, fieldKeys } from '../fields/EditableTableCell.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { aliasesOf, type TrackingSourceAlias, trackingSourceQueries, trackingSourcesOf } from './tracking-sources.ts';
import { useAddAlias, useRemoveAliasMutation } from './useAliases.ts';

/**
 * The dialog is opened with the alias alone. `useRemoveAliasMutation` takes the version from the
 * context, so the dialog must be rendered below the provider too.
 */
const DeleteAliasModal = deleteConfirmation({
  title: 'Delete Tracking Source Alias',
  button: 'Delete',
  question: ({ aliasString }: TrackingSourceAlias) => `Do you want to delete: "${aliasString ?? ''}"?`,
  useMutation: useRemoveAliasMutation,
  failed: 'Unable to delete tracking record',
  refresh: trackingSourceQueries,
});
const dialogs = { DeleteConfirmation: DeleteAliasModal };

const types = Object.values(EnumTrackingSourceAliasAliasType);

/** Where the values of the source around it come from: the first that holds one counts. Each cell is stored at once. */
export function AliasTable() {
  const { id: chassisSpecID, isReadOnly } = useChassisSpecContext();
  // `UpdateTrackingSourceModal` keeps `_id` among its form values for this lookup. Without it no
  // source matches and the table has no rows.
  const sourceID: string = useWatch({ name: '_id' });
  const {
    data: sources,
    isLoading,
    error,
  } = useGetTrackingSourcesByChassisSpecIdQuery({ id: chassisSpecID }, { select: trackingSourcesOf });
  const source = sources?.find(({ _id }) => _id === sourceID);
  // `aliasesOf` builds a new array on each call, so the memo keeps the same rows until the source
  // changes. While no source is found this is undefined and not an empty list, which is how
  // `addAlias` knows that it cannot count yet.
  const rows = useMemo(() => source && aliasesOf(source), [source]);
  const { start: update } = useWrite({
    useMutation: useUpdateTrackingSourceAliasMutation,
    done: 'Tracking source alias updated',
    failed: (reason) => `Unable to edit tracking source alias: ${reason}`,
    refresh: trackingSourceQueries,
  });
  const { add, isPending } = useAddAlias();
  const { adder, awaitRow, onRowDataUpdated } = useNewRow('aliasString');
  const addAlias = async () => {
    // Its number follows from those that are there.
    if (!rows || isPending) return;
    // With three rows the new alias is named "New Tracking Alias 4". `awaitRow` gets the id only
    // once `add` has both created and linked the alias; if `add` rejects, no row is awaited.
    awaitRow(await add({ chassisSpecID, sourceID, name: `New Tracking Alias ${rows.length + 1}` }));
  };
  const { onDelete, dialogs: question } = useRowDialogs(dialogs);
  // The cell renderers are made in here, so they are rebuilt only when `update` or `isReadOnly`
  // changes, not on each render.
  const columns = useMemo((): ColDef<TrackingSourceAlias>[] => {
    const cell = { updateFunction: update, isEditable: !isReadOnly };
    const text = EditableTableCell(cell);
    return [
      {
        ...fieldKeys,
        field: 'aliasType',
        width: 170,
        cellRenderer: EditableTableCell({ ...cell, type: 'select', valuesForSelect: types }),
      },
      { ...fieldKeys, field: 'aliasString', flex: 1, minWidth: 170, cellRenderer: text },
      {
        ...fieldKeys,
        field: 'priority',
        type: 'rightAligned',
        width: 170,
        cellRenderer: EditableTableCell({ ...cell, type: 'number' }),
      },
      { ...fieldKeys, field: 'description', flex: 3, minWidth: 350, cellRenderer: text },
    ];
  }, [update, isReadOnly]);
  const actions = useMemo(
    () => (alias: TrackingSourceAlias) => ({ onDeleteClick: () => onDelete?.(alias) }),
    [onDelete],
  );
  return (
    <div className="h-72 w-240 max-w-full">
      <RecordTable<TrackingSourceAlias>
        rows={{ data: rows, isLoading, error }}
        columns={columns}
        actions={actions}
        iconCount={1}
        hideMenuButton
        onRowDataUpdated={onRowDataUpdated}
        suppressColumnVirtualisation
        emptyText="No tracking source aliases defined for this chassis yet!"
        buttonGroupElement={
          <Button ref={adder} addsOne icon={Plus} onClick={() => addAlias().catch(() => {})}>
            Add tracking source alias
          </Button>
        }
      />
      {question}
    </div>
  );
}
