/*
 * Lists the custom specifications of one group and lets the user add, edit and delete them. The
 * query brings the groups and specifications of the whole chassis specification, and the page
 * picks its group out of the rows made from them. The dialogs and the delete action write at once,
 * so the form around the table holds no values and its submit only goes back.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useDeleteSpecificationOnSpecificationGroupMutation } from '../../api/generated/operations/DeleteSpecificationOnSpecificationGroup.ts';
import { useGetSpecificationGroupsAndCustomSpecificationsByChassisSpecIdQuery } from '../../api/generated/operations/GetSpecificationGroupsAndCustomSpecificationsByChassisSpecId.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { RecordState } from '../../records/RecordState.tsx';
import { RecordTable } from '../../records/RecordTable.tsx';
import { useRowDialog } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import { useGoBack } from '../../ui/useGoBack.ts';
import { useNewRow } from '../elements/useNewRow.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { closedText } from '../version/closedText.ts';
import { customSpecQueries } from './custom-spec.ts';
import { type CustomSpecRow, customSpecRows, specGroupsIn } from './custom-spec-rows.ts';
import { CreateCustomSpecModal, EditCustomSpecModal } from './EditCustomSpecModal.tsx';
import { pageForm } from './pageForm.ts';
import { useOwnSpecs } from './useOwnSpecs.ts';

const columns: ColDef<CustomSpecRow>[] = [{ field: 'name', flex: 1 }];
/**
 * One object for all renders; a literal in the JSX would give the form new initial values each
 * time.
 */
const nothing = {};

/** The specifications of one group, as this version has them. Each is stored by its own dialog. */
export function SpecGroupPage({ id }: { id: string }) {
  const { id: chassisSpecID, isReadOnly } = useChassisSpecContext();
  const { data, isError } = useGetSpecificationGroupsAndCustomSpecificationsByChassisSpecIdQuery(
    { id: chassisSpecID },
    { select: specGroupsIn },
  );
  // Undefined as long as there is no data, null when the data has no row with this id, otherwise
  // the row.
  const group = useMemo(() => data && (customSpecRows(data).find(({ _id }) => _id === id) ?? null), [data, id]);
  const [openSpec, specDialog] = useRowDialog(EditCustomSpecModal);
  const [openNewSpec, newSpecDialog] = useRowDialog(CreateCustomSpecModal);
  const { start: remove } = useWrite({
    useMutation: useDeleteSpecificationOnSpecificationGroupMutation,
    done: 'Specification deleted',
    failed: 'Unable to delete specification',
    refresh: customSpecQueries,
  });
  // These four belong together: the button holds `adder`, the dialog reports the new id to
  // `awaitRow` and takes `finalFocus`, and the table tells `onRowDataUpdated` when its rows have
  // changed.
  const { adder, awaitRow, finalFocus, onRowDataUpdated } = useNewRow();
  const isOwn = useOwnSpecs(data);
  const actions = useMemo(() => {
    // The server would take it out of the draft, which isn't what this page shows.
    const refuse = () => showErrorNotification(closedText);
    // Deleting has three cases: a read-only version answers with the notification, whoever the
    // specification belongs to; in a draft, one that `isOwn` accepts is deleted by its id; any
    // other gets no handler.
    return (spec: CustomSpecRow) => ({
      onEditClick: () => openSpec(spec),
      onDeleteClick: isReadOnly ? refuse : isOwn(spec._id) ? () => remove({ specificationId: spec._id }) : undefined,
    });
  }, [openSpec, remove, isReadOnly, isOwn]);
  const goBack = useGoBack();
  // A row without `specs` is a single specification, so its id ends here as not found, too. `group
  // && null` keeps undefined for a group that isn't there yet and gives null for one that is
  // missing. An empty group has an empty array, which is truthy, and goes on to the table.
  if (!group?.specs)
    return <RecordState data={group && null} isError={isError} missing="Specification group not found." />;
  return (
    <FullPageForm
      {...pageForm}
      title={`Edit Spec Group: ${group.groupName}`}
      isReadOnly={isReadOnly}
      initialValues={nothing}
      onSubmit={async () => goBack()}
    >
      <div className="h-[40vh] min-h-48">
        <RecordTable<CustomSpecRow>
          rows={{ data: group.specs, isLoading: false, error: undefined }}
          columns={columns}
          actions={actions}
          iconCount={2}
          emptyText="No custom specs created yet!"
          onRowDataUpdated={onRowDataUpdated}
          buttonGroupElement={
            <Button
              ref={adder}
              icon={Plus}
              onClick={() => openNewSpec({ specificationGroupID: id, finalFocus, onAdded: awaitRow })}
            >
              Add Spec
            </Button>
          }
        />
      </div>
      {specDialog}
      {newSpecDialog}
    </FullPageForm>
  );
}
