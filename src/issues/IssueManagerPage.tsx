/*
 * Lists the issues in a paged table with filters, from which they are opened, previewed, added,
 * imported and deleted. The page creates one filter store and hands it to the filter bar, the
 * clear button and the grid, so a change in one reaches the others. The grid appears only once a
 * sort order kept under an old name has been rewritten. Row clicks and the Enter key lead to the
 * same opening function, while the info button shows a quick view on top of the list.
 */
import type { FirstDataRenderedEvent, RowClickedEvent } from 'ag-grid-community';
import { useEffect, useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { GetIssuesForIssueManagerPageDocument } from '../api/generated/operations/GetIssuesForIssueManagerPage.ts';
import { useRemoveIssueMutation } from '../api/generated/operations/RemoveIssue.ts';
import type { IssuesForIssueManagerPageVars as Issue } from '../api/generated/types.ts';
import { issueManagerPaths } from '../frame/base/paths.ts';
import { useLocalStorage } from '../frame/base/storage.ts';
import { deleteConfirmation } from '../records/deleteConfirmation.tsx';
import { RecordPage } from '../records/listPage.tsx';
import { PagedRecordTable } from '../records/PagedRecordTable.tsx';
import { Button, IconButton } from '../ui/Button.tsx';
import { CellWrapper } from '../ui/grid/CellWrapper.tsx';
import { Info, Plus } from '../ui/icons.ts';
import { issuesGrid, showIssues } from './issue.ts';
import { IssueFilterBar } from './list/IssueFilterBar.tsx';
import { IssueQuickViewModal } from './list/IssueQuickViewModal.tsx';
import { issueColumns } from './list/issue-columns.tsx';
import { useIssueFilterStore } from './list/stores.ts';
import { useIssueStatuses } from './useIssueStatuses.ts';
import { useOpenIssue } from './useOpenIssue.ts';

/**
 * Built once, outside the components. Created during a redraw, it would be a new component type
 * each time, and React would close and remount an open question.
 */
const IssueDeleteModal = deleteConfirmation<Issue>({
  button: 'Delete',
  question: ({ description }) => (
    <>
      Are you sure you want to delete the issue:
      <br />
      <b>{description}</b>?
    </>
  ),
  useMutation: useRemoveIssueMutation,
  done: 'Issue deleted',
  failed: 'Unable to delete the issue',
  refresh: showIssues,
});

/** The register of all issues: a page, and a panel of the analysis. */
export function IssueManagerPage() {
  const store = useIssueFilterStore();
  const hasOrder = useUpToDateOrder();
  // Waits half a second so that loading the code does not compete with the first drawing of the
  // list. A failed load is ignored here, since it only prepares for a later click. Leaving the
  // page earlier cancels it.
  useEffect(() => {
    // The next click will most likely open an issue: its code is here by then.
    const timer = setTimeout(() => void import('./IssuePage.tsx').catch(() => {}), 500);
    return () => clearTimeout(timer);
  }, []);
  return (
    <RecordPage
      title="Issue Manager"
      header={
        <>
          <IssueFilterBar store={store} />
          <div className="flex items-center gap-3">
            <Button condensed onClick={store.resetFilters}>
              Clear Filter
            </Button>
            <p className="text-xs text-muted">
              Use the title column in the table header to filter by title. Click on a row to open the issue.
            </p>
          </div>
        </>
      }
    >
      {hasOrder && <IssueGrid store={store} />}
    </RecordPage>
  );
}

/** Statuses were no records once, and lists were kept in their order. */
function useUpToDateOrder() {
  // Rewrites a stored order such as 'ISSUESTATUS_ASC' to 'USERENUMISSUESTATUSID_ASC'. Other
  // orders, and the empty default, pass through untouched.
  const [order, setOrder] = useLocalStorage('issueManager-sort', '');
  const isOld = order.startsWith('ISSUESTATUS_');
  // Runs to an end by itself: the rewritten order no longer starts with the old name, so isOld
  // turns false and the effect does nothing more.
  useEffect(() => {
    if (isOld) setOrder(order.replace('ISSUESTATUS_', 'USERENUMISSUESTATUSID_'));
  }, [isOld, order, setOrder]);
  // False for the drawing in which the old order is found. The grid is not mounted until the new
  // one is stored, so it cannot start with a sort name that is out of use.
  return !isOld;
}

function IssueGrid({ store }: { store: ReturnType<typeof useIssueFilterStore> }) {
  const navigate = useNavigate();
  const openIssue = useOpenIssue();
  const { statusByID } = useIssueStatuses();
  // The issue in the quick view. Undefined means closed, and the modal is then not mounted at all.
  const [shownID, setShownID] = useState<string>();

  // Built anew only when the statuses change, so opening the quick view leaves the columns as they
  // are. The setter needs no mention among the dependencies, because React keeps it the same.
  const columns = useMemo(
    () => [
      <CellWrapper<Issue>
        key="number"
        field="number"
        title="#"
        sort="NUMBER"
        filter
        width={110}
        maxWidth={400}
        flex={0}
      >
        {({ _id, number }) => (
          <span className="inline-flex items-center gap-1">
            <IconButton small icon={Info} label="Click to show quick info" onClick={() => setShownID(_id)} />
            {number}
          </span>
        )}
      </CellWrapper>,
      ...issueColumns(statusByID),
    ],
    [statusByID],
  );
  return (
    <>
      <PagedRecordTable<Issue>
        queryDoc={GetIssuesForIssueManagerPageDocument}
        queryKey={issuesGrid}
        localStorageKey="issueManager"
        // Whoever has just written one sees it.
        defaultSortString="CREATEDAT_DESC"
        defaultRowsPerPage={50}
        filter={store.filter}
        gridFilter={store.combinedFilter?.agGridFilters}
        onFilterChanged={store.setGridFilters}
        onFilterReset={store.resetFilters}
        addButtons={[
          {
            title: 'Add new issue',
            icon: Plus,
            actions: [
              { title: 'Add Issue', onClick: () => navigate(issueManagerPaths.getIdPath({ id: 'create' })) },
              { title: 'Import Issue XLSX', onClick: () => navigate(issueManagerPaths.getImportPath()) },
            ],
          },
        ]}
        DeleteConfirmation={IssueDeleteModal}
        rowClass="cursor-pointer"
        onRowClicked={({ data, event }: RowClickedEvent<Issue>) => {
          // A press on a button inside the row reaches the row as well. Without this check the
          // info button would show the quick view and open the issue at once. The whole actions
          // column is left out too, even beside its buttons.
          const isButton = (event?.target as Element | null)?.closest('button, [col-id="actions"]');
          // A row can be without data while it is still being loaded, and there is no issue to
          // open then.
          if (data && event && !isButton) openIssue(data._id, event as MouseEvent);
        }}
        onCellKeyDown={({ data, event }) => {
          // Gives the keyboard what a click gives the mouse: Enter on a cell opens its issue. If a
          // button has the focus, Enter belongs to that button.
          const { key, target } = event as KeyboardEvent;
          if (data && key === 'Enter' && !(target as Element).closest('button'))
            openIssue(data._id, event as KeyboardEvent);
        }}
        onFirstDataRendered={({ api }: FirstDataRenderedEvent<Issue>) => api.autoSizeColumns(['number', 'description'])}
      >
        {columns}
      </PagedRecordTable>
      {shownID && <IssueQuickViewModal open setOpen={() => setShownID(undefined)} id={shownID} />}
    </>
  );
}
