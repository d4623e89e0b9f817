/*
 * Shows the setup sheet layouts in a table whose rows fold below their chassis specification. The
 * query answer is turned into flat rows by layoutRows, and a row with a parentGroupID belongs
 * below the row of that group. The page holds the ids of the open groups: the expand cells get
 * their setter, the table context carries them, and the external filter hides the rows of closed
 * groups.
 */
import type { ColDef, IRowNode } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useGetSetupSheetStyleListQuery } from '../../api/generated/operations/GetSetupSheetStyleList.ts';
import { useRemoveSetupSheetStyleMutation } from '../../api/generated/operations/RemoveSetupSheetStyle.ts';
import { setupSheetStylesPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { type RecordList, RecordTable } from '../../records/RecordTable.tsx';
import { designerPaths } from '../../records/useRowDialogs.tsx';
import { baseExpandCellRenderer } from '../../ui/grid/Expand.tsx';
import { layoutQueries } from './layout-queries.ts';
import { type LayoutListRow, layoutRows } from './layout-rows.ts';

const DeleteSetupSheetStyleModal = deleteConfirmation<LayoutListRow>({
  title: 'Delete Setup Sheet Style',
  button: 'Delete',
  question: ({ name }) => `Are you sure you want to delete the setup sheet style: ${name ?? ''}?`,
  useMutation: useRemoveSetupSheetStyleMutation,
  done: ({ name }) => `Setup Sheet style ${name ?? ''} deleted`,
  failed: 'Unable to delete the setup sheet style',
  refresh: layoutQueries,
});

/**
 * What does not depend on the page's state, so it is built once; the columns are left out because
 * their expand cell needs the state setter.
 */
const list: Omit<RecordList<LayoutListRow>, 'columns'> = {
  addText: 'Add new Setup Sheet Layout',
  emptyText: 'No setup sheet layouts yet',
  ...designerPaths(setupSheetStylesPaths.getIdPath),
  DeleteConfirmation: DeleteSetupSheetStyleModal,
  // The row of a chassis specification only folds.
  actions: ({ parentGroupID }) =>
    parentGroupID ? {} : { onCopyClick: undefined, onEditClick: undefined, onDeleteClick: undefined },
};

/**
 * Sorting is off in each column: the rows are flat, so a sort could part layouts from the chassis
 * row that they fold below.
 */
const columnsWith = (groupCell: ColDef<LayoutListRow>['cellRenderer']): ColDef<LayoutListRow>[] => [
  { field: 'group', headerName: 'Spec / Version', cellRenderer: groupCell, flex: 1, sortable: false },
  { field: 'name', flex: 1, sortable: false },
  { field: 'type', width: 110, sortable: false },
];

/**
 * The filter applies even when nothing is open, since that is when it hides most: with no
 * expandedIDs, just the rows without a parentGroupID pass.
 */
const isFolding = () => true;

/** The setup sheet layouts, folded below the chassis specification that each is made for. */
export function SetupSheetLayoutListPage() {
  const rows = useGetSetupSheetStyleListQuery(undefined, { select: layoutRows });
  const [expandedIDs, setExpandedIDs] = useState<string[]>([]);
  // Built in the state initializer, so that the column definitions stay the same objects when a
  // group opens or closes.
  const [columns] = useState(() => columnsWith(baseExpandCellRenderer(setExpandedIDs)));
  const context = useMemo(() => ({ expandedIDs }), [expandedIDs]);
  return (
    <RecordPage title="SetupSheet Styles">
      <RecordTable<LayoutListRow>
        {...list}
        columns={columns}
        rows={rows}
        context={context}
        isExternalFilterPresent={isFolding}
        doesExternalFilterPass={({ data }: IRowNode<LayoutListRow>) =>
          !data?.parentGroupID || expandedIDs.includes(data.parentGroupID)
        }
      />
    </RecordPage>
  );
}
