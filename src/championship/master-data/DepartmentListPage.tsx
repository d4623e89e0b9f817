/*
 * Lists the departments in a paged table, from which they can be added, edited and deleted. The
 * grid's filter is kept in local storage and turned into the query's filter, so a change in the
 * grid is stored first and reaches the query through the next render. Adding and editing both lead
 * to the edit page, by way of a reserved ID or the department's own. Deleting refreshes the same
 * query key that the table loads under.
 */
import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import { GetDepartmentsForDepartmentsPageDocument } from '../../api/generated/operations/GetDepartmentsForDepartmentsPage.ts';
import { useRemoveDepartmentMutation } from '../../api/generated/operations/RemoveDepartment.ts';
import { departmentsPaths } from '../../frame/base/paths.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { combineFilters, type GridFilterModel } from '../../ui/grid/grid-filters.ts';
import { ArrowRight } from '../../ui/icons.ts';
import { CREATEDEPARTMENT, departmentsGrid } from './departments.ts';

type Department = { _id: string; name?: string | null };

/**
 * Created once outside the page: a component made anew on each render would count as a different
 * one to React and lose its state.
 */
const DeleteDepartmentConfirmation = deleteConfirmation<Department>({
  title: 'Delete Department Confirmation',
  button: 'Delete Department',
  useMutation: useRemoveDepartmentMutation,
  done: 'Department deleted',
  failed: 'Unable to delete department',
  refresh: [departmentsGrid],
});

const editPath = ({ _id }: Department) => departmentsPaths.getIdPath({ id: _id });
/**
 * Serves as the stored filter's default and as the value that a reset puts back, so both give the
 * same unfiltered list.
 */
const noFilter: { gridFilters?: GridFilterModel } = {};

export function DepartmentListPage() {
  const navigate = useNavigate();
  // The key names the stored entry; with another key, filters that users have already saved would
  // no longer be found.
  const [{ gridFilters }, setFilter] = useLocalStorage('admin.departments.filter', noFilter);
  // Memoised so that the table gets the same filter object until the grid's filter changes, and
  // not a new one on each render.
  const filter = useMemo(() => combineFilters({ agGridFilters: gridFilters }), [gridFilters]);
  // The edit page compares the route's ID with this constant and then shows an empty form.
  const add = () => navigate(departmentsPaths.getIdPath({ id: CREATEDEPARTMENT }));
  return (
    <RecordPage title="Department Manager">
      <PagedRecordTable<Department>
        queryDoc={GetDepartmentsForDepartmentsPageDocument}
        queryKey={departmentsGrid}
        localStorageKey="departmentManager"
        filter={filter}
        gridFilter={gridFilters}
        onFilterChanged={(model) => setFilter({ gridFilters: model })}
        onFilterReset={() => setFilter(noFilter)}
        addButtons={[
          { title: 'Manage Departments', icon: ArrowRight, actions: [{ title: 'Add Department', onClick: add }] },
        ]}
        editPath={editPath}
        DeleteConfirmation={DeleteDepartmentConfirmation}
      >
        <CellWrapper field="name" title="Name" filter>
          {({ name }: Department) => name || '-'}
        </CellWrapper>
      </PagedRecordTable>
    </RecordPage>
  );
}
