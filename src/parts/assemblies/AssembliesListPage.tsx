/*
 * Shows the assemblies in a paged table with filters, a link to each one, and dialogs to add and
 * delete. One filter store feeds both the bar in the header and the table: the bar sets dropdowns
 * and checkboxes, the table reports its column filters back, and the next query is built from all
 * of them together. Adding and deleting refresh the same set of assembly queries.
 */
import { Link } from 'react-router';
import { GetDataOverviewAssembliesAdvancedFilterDocument } from '../../api/generated/operations/GetDataOverviewAssembliesAdvancedFilter.ts';
import { useRemoveAssemblyMutation } from '../../api/generated/operations/RemoveAssembly.ts';
import type { GetDataOverviewAssembliesAdvancedFilterItem } from '../../api/generated/types.ts';
import { assembliesPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { assemblyQueries } from '../assembly/assembly-queries.ts';
import { AssembliesFilterBar } from './AssembliesFilterBar.tsx';
import { getGraphQLFilter } from './assemblies-filter.ts';
import { CreateAssemblyDialog } from './CreateAssemblyDialog.tsx';
import { useAssembliesFilterStore } from './useAssembliesFilterStore.ts';

type Row = GetDataOverviewAssembliesAdvancedFilterItem;

/**
 * Used for the link in the name column and for the table's own edit action, so both lead to the
 * same page.
 */
const editPath = ({ _id }: Row) => assembliesPaths.getIdPath({ id: _id });

/**
 * Created once at module level. Made inside the page, it would be a new component type on every
 * render, and an open dialog would lose its state.
 */
const DeleteAssembly = deleteConfirmation<Row>({
  title: 'Delete Assembly',
  button: 'Delete',
  question: ({ name }) => (
    <>
      Are you sure want to delete the assembly
      <br />"{name}"?
    </>
  ),
  useMutation: useRemoveAssemblyMutation,
  done: 'Assembly removed',
  // The reason that comes with the failure is shown if there is one; the fixed text stands in for
  // an empty one.
  failed: (reason) => reason || 'Unable to delete the assembly',
  refresh: assemblyQueries,
});

/**
 * For the columns without a filter: a fixed width with no flex, whereas name and reference set
 * only a minimum.
 */
const plain = { flex: 0, width: 140 } as const;

/** Every car as it was built, and what is built into cars. */
export function AssembliesListPage() {
  // Called here and not in the bar, since the table needs the same state.
  const store = useAssembliesFilterStore();
  // The column filters go in twice: within `filter`, merged with the dropdowns for the server, and
  // as `gridFilter` for the grid itself. The checkbox variables travel beside the filter. A reset
  // from the grid clears the bar's choices as well, as both call `resetFilters`.
  return (
    <RecordPage title="Assemblies" header={<AssembliesFilterBar store={store} />}>
      <PagedRecordTable<Row>
        queryDoc={GetDataOverviewAssembliesAdvancedFilterDocument}
        queryKey="GetDataOverviewAssembliesAdvancedFilterInfiniteQuery"
        localStorageKey="data-overview-assemblies"
        defaultSortString="NAME_ASC"
        paginationPageSizeSelector={[10, 20, 50]}
        filter={getGraphQLFilter(store)}
        otherQueryVars={store.otherQueryVars}
        gridFilter={store.combinedFilter?.gridFilters}
        onFilterChanged={store.setGridFilters}
        onFilterReset={store.resetFilters}
        addText="Add assembly"
        AddModal={CreateAssemblyDialog}
        editPath={editPath}
        DeleteConfirmation={DeleteAssembly}
      >
        <CellWrapper field="name" title="Name" filter minWidth={160}>
          {(row: Row) => (
            <Link to={editPath(row)} className="block truncate hover:text-accent hover:underline">
              {row.name || '-'}
            </Link>
          )}
        </CellWrapper>
        <CellWrapper field="reference" title="Reference" filter minWidth={120}>
          {({ reference }: Row) => reference || '-'}
        </CellWrapper>
        <CellWrapper {...plain} field="type" title="Type">
          {({ type }: Row) => type}
        </CellWrapper>
        <CellWrapper {...plain} field="allPartInstanceActive" title="All parts active">
          {({ allPartInstanceActive }: Row) => (allPartInstanceActive ? 'Active' : 'Inactive')}
        </CellWrapper>
        <CellWrapper {...plain} field="chassisSpecName" title="Chassis Spec">
          {({ chassisSpecName }: Row) => chassisSpecName}
        </CellWrapper>
        <CellWrapper {...plain} field="runSheetName" title="Run Sheet ">
          {({ runSheetName }: Row) => runSheetName}
        </CellWrapper>
      </PagedRecordTable>
    </RecordPage>
  );
}
