/*
 * Lists a person's car setups in a grid, with ways to add, open and delete them. The setups come
 * in as a prop, so the table itself never edits its rows; a deletion names the queries to refresh
 * instead. Deleting takes two steps: the row's button only remembers the setup, and the question
 * that then opens does the work.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { fetcher } from '../api/fetcher.ts';
import { RemoveCarSetupDocument } from '../api/generated/operations/RemoveCarSetup.ts';
import { inSteps, useWrite } from '../api/useWrite.ts';
import { setupsheetsPaths } from '../frame/base/paths.ts';
import { usePageOpener } from '../frame/usePageOpener.ts';
import { CarSetupCreate } from '../setup/actions/CarSetupCreate.tsx';
import { changeOwnSetups, ownSetupQueries } from '../setup/actions/ownSetups.ts';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { useOpening, useOpeningOf } from '../ui/dialog/useOpening.ts';
import { actionsColumn } from '../ui/grid/actionsColumn.ts';
import { Table } from '../ui/grid/Table.tsx';
import type { RowActions } from '../ui/grid/TableActions.tsx';
import type { ProfilePerson } from './profileUpdate.ts';

/**
 * The type of one entry, with null taken out of both the list and its elements.
 */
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

/**
 * Defined outside the component, so the grid is given the same array on each render.
 */
const columnDefs: ColDef<Row>[] = [
  ...(['title', 'run', 'session', 'event', 'engineer', 'issue'] as const).map((field) => ({ field })),
  actionsColumn as ColDef<Row>,
];

type MySetupsTableProps = {
  setups: NonNullable<ProfilePerson['userSetups']>;
  /** the person whose they are */
  owner: { id: string };
};

/** The person's own car setups. */
export function MySetupsTable({ setups, owner }: MySetupsTableProps) {
  const openPage = usePageOpener();
  // The setup in question doubles as the open state: undefined means that nothing is being asked.
  const [toDelete, setToDelete] = useOpeningOf<Setup>();
  const { isOpen: isAdding, setOpen: setAdding } = useOpening();
  // Null entries are dropped. A setup without a run sheet leaves run, session and event undefined.
  // `openPage` is called while the row is built, and what it returns becomes the click handler.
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
              onEditClick: openPage(setupsheetsPaths.getIdPath({ id: setup._id })),
              // Deletes nothing yet, it only opens the question.
              onDeleteClick: () => setToDelete(setup),
            },
          }),
        ),
    [setups, openPage],
  );
  return (
    <div className="h-[85vh]">
      <Table<Row>
        rowData={rowData}
        columnDefs={columnDefs}
        addButton={{ text: 'Add Setup', onClick: () => setAdding(true) }}
        overlayNoRowsTemplate="There are no setups!"
      />
      <CarSetupCreate open={isAdding} setOpen={setAdding} userInfo={owner} />
      <DeleteQuestion setup={toDelete} close={() => setToDelete(undefined)} />
    </div>
  );
}

type DeleteQuestionProps = { setup?: Setup; close: () => void };

/**
 * Stays mounted without a setup and is merely closed then, hence the checks for a missing one.
 */
function DeleteQuestion({ setup, close }: DeleteQuestionProps) {
  const remove = useWrite({
    useMutation: inSteps(async ({ _id }: Setup) => {
      // `fetcher` returns a function, hence the second pair of brackets. The setup goes first: if
      // that fails, the error ends the steps here and the person's own list keeps its entry.
      await fetcher(RemoveCarSetupDocument, { id: _id })();
      // Takes the id out of the person's list, which would otherwise still name the deleted setup.
      await changeOwnSetups((setupIDs) => setupIDs.filter((one) => one !== _id));
    }),
    done: 'Setup deleted',
    failed: 'Unable to delete the setup!',
    refresh: ownSetupQueries,
  });
  // `close` takes no arguments, so it closes whatever value `setOpen` is called with. After
  // confirming, it waits until the removal has resolved. A setup with no title, or an empty one,
  // is asked about without quotation marks.
  return (
    <ModalConfirm
      open={!!setup}
      setOpen={close}
      onConfirm={() => setup && remove(setup).then(close)}
      confirmButtonLabel="Delete"
    >
      The setup{setup?.title ? ` "${setup.title}"` : ''} itself is deleted, for everybody. Are you sure?
    </ModalConfirm>
  );
}
