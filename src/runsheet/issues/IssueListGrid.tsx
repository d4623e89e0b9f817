/*
 * Lists issues in a grid and adds a column of edit and delete actions for those who may change
 * them. Edit goes to the issue's page, while delete puts the issue into state, which mounts the
 * confirmation beside the grid. The rows themselves come from the caller and are not changed here.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import type { IssueVars } from '../../api/generated/types.ts';
import { getTeamID, hasRequiredTeam } from '../../frame/base/loginChecks.ts';
import { issueManagerPaths } from '../../frame/base/paths.ts';
import { usePageOpener } from '../../frame/usePageOpener.ts';
import { prioritiesToNumbers, priorityColors } from '../../issues/issue-priorities.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useOpeningOf } from '../../ui/dialog/useOpening.ts';
import { actionsColumn } from '../../ui/grid/actionsColumn.ts';
import { Table } from '../../ui/grid/Table.tsx';
import type { RowActions } from '../../ui/grid/TableActions.tsx';
import { DeleteIssueModal } from './DeleteIssueModal.tsx';

const columns: ColDef<IssueVars>[] = [
  { field: 'number', headerName: '#', width: 120 },
  {
    field: 'priority',
    headerName: 'CAT',
    width: 80,
    // Shows the number that belongs to the priority, and an empty cell when the issue has none.
    valueFormatter: ({ data }) => (data?.priority ? prioritiesToNumbers[data.priority] : ''),
    cellStyle: ({ data }) => ({ color: (data?.priority && priorityColors[data.priority]) || 'inherit' }),
  },
  { field: 'oneWordStatus', headerName: 'Status', width: 120 },
  { field: 'description', headerName: 'Title', flex: 2, minWidth: 160 },
  { field: 'createdBy.name', headerName: 'Created By', flex: 1, minWidth: 110 },
];

export function IssueListGrid({ issues }: { issues: IssueVars[] }) {
  const openPage = usePageOpener();
  const teamID = useRunSheetContext(({ runSheet }) => runSheet?.teamID);
  // Holds the issue to be deleted, and undefined while no dialog is shown. The modal's setOpen
  // ignores its argument, so whichever value it is called with closes the dialog.
  const [deleted, setDeleted] = useOpeningOf<IssueVars>();
  // A login without a team may change the issues of any run; with one, the run's team has to pass
  // the check.
  const mayChange = !getTeamID() || hasRequiredTeam(teamID);

  // Memoised because a new array would make the grid take in its columns again on each render.
  const columnDefs = useMemo<ColDef<IssueVars>[]>(() => {
    const actionsOf = (issue: IssueVars): RowActions => ({
      onEditClick: openPage(issueManagerPaths.getIdPath({ id: issue._id })),
      onDeleteClick: () => setDeleted(issue),
    });
    const actions = {
      ...actionsColumn,
      width: 72,
      // The cell's value is the row's pair of handlers, not a text. A row without data gets
      // undefined instead.
      valueGetter: ({ data }: { data?: IssueVars }) => data && actionsOf(data),
    };
    return mayChange ? [...columns, actions as ColDef<IssueVars>] : columns;
  }, [mayChange, openPage]);

  return (
    <div className="grid min-h-40 flex-1">
      <Table<IssueVars>
        preventResize
        hideMenuButton
        getRowId={({ data }) => data._id}
        columnDefs={columnDefs}
        rowData={issues}
      />
      {deleted && (
        <DeleteIssueModal
          open
          setOpen={() => setDeleted(undefined)}
          issue={{ id: deleted._id, description: deleted.description ?? '' }}
        />
      )}
    </div>
  );
}
