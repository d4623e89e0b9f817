/*
 * Shows the server's tyres as a paged table that can be filtered and sorted by name, with a way to
 * edit and to delete each. The table does the loading; given to it here are the query, the path of
 * the edit page and the confirmation for deleting. After a deletion the queries that show tyres
 * are refreshed.
 */
import { GetDataOverviewTyresDocument } from '../../api/generated/operations/GetDataOverviewTyres.ts';
import { useRemoveTyreMutation } from '../../api/generated/operations/RemoveTyre.ts';
import { tyresOverviewPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { useColumnFilter } from '../../records/useColumnFilter.ts';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { tyreQueries } from '../invalidateTyreQueries.ts';

type Tyre = { _id: string; name?: string | null };

/**
 * Built once, outside of the page: a component made during a render would be a new type each time,
 * and React would drop an open dialog's state.
 */
const DeleteTyreConfirmation = deleteConfirmation<Tyre>({
  title: 'Delete Tyre',
  button: 'Delete',
  question: ({ name }) => (
    <>
      Are you sure you want to delete the tyre
      <br />"{name}"?
    </>
  ),
  useMutation: useRemoveTyreMutation,
  // An empty reason counts as none and gives way to the general text.
  failed: (reason) => reason || 'Unable to delete the tyre',
  refresh: tyreQueries,
});

const editPath = ({ _id }: Tyre) => tyresOverviewPaths.getIdPath({ id: _id });
/**
 * One object for all renders, so that it never looks changed to the hook that takes it.
 */
const noChoice = {};

/** All tyres on the server, whoever has them. */
export function DataOverviewTyresPage() {
  const { columns } = useColumnFilter('system.dataOverview.tyres.filter', noChoice);
  return (
    <RecordPage title="Tyres in Database">
      <PagedRecordTable<Tyre>
        {...columns}
        queryDoc={GetDataOverviewTyresDocument}
        queryKey="GetDataOverviewTyresInfiniteQuery"
        localStorageKey="data-overview-tyres"
        editPath={editPath}
        DeleteConfirmation={DeleteTyreConfirmation}
      >
        <CellWrapper field="name" title="Name" sort="NAME" filter>
          {({ name }: Tyre) => name || '-'}
        </CellWrapper>
      </PagedRecordTable>
    </RecordPage>
  );
}
