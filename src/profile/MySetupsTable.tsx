import { useQueryClient } from '@tanstack/react-query';
import type { ColDef } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { useRemoveCarSetupMutation } from '../api/generated/operations/RemoveCarSetup.ts';
import { useUpdateMeMutation } from '../api/generated/operations/UpdateMe.ts';
import { saveWithNotifications } from '../frame/base/notifications.tsx';
import { setupsheetsPaths } from '../frame/base/paths.ts';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { actionsColumn } from '../ui/grid/actionsColumn.ts';
import { Table } from '../ui/grid/Table.tsx';
import type { RowActions } from '../ui/grid/TableActions.tsx';
import type { ProfilePerson } from './profileUpdate.ts';

type Setup = NonNullable<NonNullable<ProfilePerson['userSetups']>[number]>;
type Row = {
  title: string | null;
  run?: number | null;
  session?: string | null;
  event?: string | null;
  engineer?: string | null;
  issue?: number | null;
  actions: RowActions;
};

const columnDefs: ColDef<Row>[] = [
  ...(['title', 'run', 'session', 'event', 'engineer', 'issue'] as const).map((field) => ({ field })),
  actionsColumn as ColDef<Row>,
];

type MySetupsTableProps = {
  setups: NonNullable<ProfilePerson['userSetups']>;
  /** the person, with the ids of their setups */
  owner: { id: string; setups: string[] };
};

/** The person's own car setups. */
export function MySetupsTable({ setups, owner }: MySetupsTableProps) {
  const navigate = useNavigate();
  const [toDelete, setToDelete] = useState<Setup>();
  const rowData = useMemo(
    () =>
      setups
        .filter((setup) => setup !== null)
        .map(
          (setup): Row => ({
            title: setup.title,
            run: setup.runSheet?.NRun,
            session: setup.runSheet?.session?.name,
            event: setup.runSheet?.session?.event?.name,
            engineer: setup.engineer?.name,
            issue: setup.info?.NIssue,
            actions: {
              onEditClick: () => navigate(setupsheetsPaths.getIdPath({ id: setup._id })),
              onDeleteClick: () => setToDelete(setup),
            },
          }),
        ),
    [setups, navigate],
  );
  return (
    <div className="h-[85vh]">
      <Table<Row> rowData={rowData} columnDefs={columnDefs} overlayNoRowsTemplate="There are no setups!" />
      <DeleteQuestion setup={toDelete} owner={owner} close={() => setToDelete(undefined)} />
    </div>
  );
}

type DeleteQuestionProps = { setup?: Setup; owner: MySetupsTableProps['owner']; close: () => void };

function DeleteQuestion({ setup, owner, close }: DeleteQuestionProps) {
  const client = useQueryClient();
  const remove = useRemoveCarSetupMutation();
  const update = useUpdateMeMutation();

  async function removeSetup({ _id }: Setup) {
    await remove.mutateAsync({ id: _id });
    await update.mutateAsync({ record: { userSetupIDs: owner.setups.filter((id) => id !== _id) } });
  }
  async function confirm() {
    if (!setup) return;
    const isRemoved = await saveWithNotifications({
      save: () => removeSetup(setup),
      successMessage: 'Setup deleted',
      errorMessage: 'Unable to delete the setup!',
      logMessage: 'Deleting a setup failed:',
    });
    const { id } = owner;
    for (const queryKey of [
      ['GetPersonInfo', { id }],
      ['GetPersonInfoForProfilePage', { id }],
      ['GetBasicCarSetupList'],
      ['GetBasicPersonList'],
    ])
      void client.invalidateQueries({ queryKey });
    if (isRemoved) close();
  }
  return (
    <ModalConfirm open={!!setup} setOpen={close} onConfirm={confirm} confirmButtonLabel="Delete">
      The setup{setup?.title ? ` "${setup.title}"` : ''} itself is deleted, for everybody. Are you sure?
    </ModalConfirm>
  );
}
