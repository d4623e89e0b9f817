/*
 * Lists packages in a paged table, from which they are opened, copied, deleted or newly made. The
 * checkbox state is kept in local storage and shapes the filter, which the table receives together
 * with the query document. Copying and deleting are mutations that name the same packageQueries to
 * refresh, so that the lists and the editor don't go on showing old answers. The menu entries and
 * the edit path only lead to other pages.
 */
import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import { useClonePackageMutation } from '../../api/generated/operations/ClonePackage.ts';
import { GetPackagesForPackagesPageDocument } from '../../api/generated/operations/GetPackagesForPackagesPage.ts';
import { useRemovePackageMutation } from '../../api/generated/operations/RemovePackage.ts';
import type { PackagesForPackageManagerPageVars as Package } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { present } from '../../domain/guards.ts';
import { getUserID, isOwn } from '../../frame/base/loginChecks.ts';
import { packagesPaths } from '../../frame/base/paths.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { ChevronDown } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { NEW_PACKAGE } from './new-package.ts';
import { packageQueries } from './package-form.ts';

/**
 * Built once at module level, so that the component keeps its identity between renders and an open
 * dialog isn't mounted anew.
 */
const PackageDeleteConfirm = deleteConfirmation<Package>({
  title: 'Delete Package Confirmation',
  button: 'Delete Package',
  useMutation: useRemovePackageMutation,
  done: 'Package deleted',
  failed: 'Unable to delete package',
  refresh: packageQueries,
});

/**
 * One entry for each column: the field, its heading and how a row becomes text. A flag shows as X
 * or as nothing, and the names of two teams A and B are joined to "A,B".
 */
const columns: [field: keyof Package, title: string, text: (row: Package) => string | null | undefined][] = [
  ['name', 'Name', ({ name }) => name],
  ['author', 'Author', ({ author }) => author?.name],
  ['isActive', 'Active', ({ isActive }) => (isActive && 'X') || ''],
  [
    'teams',
    'Teams',
    ({ teams }) =>
      present(teams)
        .map(({ name }) => name)
        .join(),
  ],
  ['isPublic', 'Published', ({ isPublic }) => (isPublic && 'X') || ''],
];

/**
 * Gives a reason against deleting alone; other actions aren't named here, and for an own package
 * there is nothing to disable.
 */
const disabledActions = ({ authorID }: Package) =>
  isOwn(authorID) ? undefined : { delete: 'Only its author or an administrator may delete it' };

const editPath = ({ _id }: Package) => packagesPaths.getIdPath({ id: _id });

/** The person's own packages, and those that others have published. */
export function PackageManagerPage() {
  const navigate = useNavigate();
  const [showsInactive, setShowsInactive] = useLocalStorage('templates.packages.showInactive', false);
  const personID = getUserID();
  // Memoised so that the table gets the same filter object until the checkbox or the person
  // changes.
  const filter = useMemo(() => {
    const isVisible = { OR: [{ authorID: personID }, { isPublic: true }] };
    // Visibility holds in both cases: with the box ticked AND has that one condition, without it
    // isActive has to be true as well.
    return { AND: showsInactive ? [isVisible] : [{ isActive: true }, isVisible] };
  }, [showsInactive, personID]);
  // Started by the copy action of a row, with the id and a new name: "Wet" is cloned as "Wet
  // copy", and a missing name counts as empty text.
  const clone = useWrite({
    useMutation: useClonePackageMutation,
    done: 'Package cloned',
    failed: 'Unable to clone package',
    refresh: packageQueries,
  });
  // Returns a handler and doesn't navigate yet, so it can be called while the menu is being built.
  const open = (path: string) => () => void navigate(path);
  return (
    <RecordPage title="Package Manager">
      <PagedRecordTable<Package>
        queryDoc={GetPackagesForPackagesPageDocument}
        queryKey="GetPackagesForPackagesPageInfiniteQuery"
        localStorageKey="packageManager"
        filter={filter}
        onFilterReset={() => setShowsInactive(false)}
        element={
          <StyledCheckBox
            label="Show inactive packages"
            checked={showsInactive}
            onChange={() => setShowsInactive(!showsInactive)}
          />
        }
        addButtons={[
          {
            title: 'Manage Packages',
            icon: ChevronDown,
            actions: [
              { title: 'Add Package', onClick: open(packagesPaths.getIdPath({ id: NEW_PACKAGE })) },
              { title: 'Create Package', onClick: open(packagesPaths.getCreatePath({})) },
              { title: 'Apply Package', onClick: open('/templates/packages/apply') },
            ],
          },
        ]}
        onCopy={({ _id, name }) => clone.start({ packageID: _id, name: `${name ?? ''} copy` })}
        editPath={editPath}
        DeleteConfirmation={PackageDeleteConfirm}
        disabledActions={disabledActions}
      >
        {columns.map(([field, title, text]) => (
          <CellWrapper<Package> key={field} field={field} title={title}>
            {(row) => text(row)}
          </CellWrapper>
        ))}
      </PagedRecordTable>
    </RecordPage>
  );
}
