/*
 * Lists the drive files in a grid whose rows can be edited or deleted. Editing navigates to the
 * edit page of the row's ID, while deleting goes through useRowDialogs, which supplies both the
 * handler for the rows and the dialogs rendered below the table. The removal names the list's own
 * query for refreshing.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import { useGetSimulationDriveFilesQuery } from '../../api/generated/operations/GetSimulationDriveFiles.ts';
import { useRemoveSimulationDriveFileByIdMutation } from '../../api/generated/operations/RemoveSimulationDriveFileById.ts';
import type { GetSimulationDriveFilesQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { returnPath } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { actionsColumn } from '../../ui/grid/actionsColumn.ts';
import { Table } from '../../ui/grid/Table.tsx';

/**
 * Defined outside the component, so the query gets the same select function at each render and
 * needn't run it again for unchanged data.
 */
const rowsOf = ({ simulationDriveFiles }: GetSimulationDriveFilesQuery) => present(simulationDriveFiles?.items);
type DriveFile = ReturnType<typeof rowsOf>[number];

const pathOf = returnPath('/simulation/edit-drive-file/:id');

/**
 * Must stay outside the component: a component type made anew during rendering would be remounted
 * by React and lose its state.
 */
const removal = {
  DeleteConfirmation: deleteConfirmation<DriveFile>({
    useMutation: useRemoveSimulationDriveFileByIdMutation,
    done: 'Drive File removed',
    failed: 'Something went wrong, when deleting the Drive File.',
    button: 'Delete Drive File',
    warning: "Nobody can bring it back, and this program can't create a new one.",
    refresh: ['GetSimulationDriveFiles'],
  }),
};

/** The drive files that simulations of a team's own choose from */
export function DriveFileManagerPanel() {
  const { data: files, isError } = useGetSimulationDriveFilesQuery(undefined, { select: rowsOf });
  const navigate = useNavigate();
  const { onDelete, dialogs } = useRowDialogs<DriveFile>(removal);
  // Memoised so that the grid doesn't get new column definitions whenever the panel renders.
  const columns = useMemo(
    (): ColDef[] => [
      { field: 'name', flex: 1 },
      { field: 'event.name', headerName: 'Event', flex: 1 },
      { field: 'status', flex: 1 },
      {
        ...actionsColumn,
        // The cell's value is a pair of handlers, not text. The grid may ask for a row without
        // data, which then gets no handlers.
        valueGetter: ({ data }: { data?: DriveFile }) =>
          data && {
            onEditClick: () => navigate(pathOf({ id: data._id })),
            onDeleteClick: () => onDelete?.(data),
          },
      },
    ],
    [navigate, onDelete],
  );
  // Covers loading and failure alike, as there are no files in either case. An empty list is
  // truthy and goes on to the table, which has its own text for it.
  if (!files) return <DataState data={files} isError={isError} failed="Something went wrong fetching the DriveFiles" />;
  return (
    <div className="h-full p-2">
      <Table
        tableTitle="Drive File Manager"
        rowData={files}
        columnDefs={columns}
        getRowId={({ data }) => data._id}
        preventResize
        hideMenuButton
        overlayNoRowsTemplate="No drive files"
      />
      {dialogs}
    </div>
  );
}
