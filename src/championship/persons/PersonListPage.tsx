/*
 * Lists the persons in a paged table, with filters for role and activity, and opens the dialogs
 * that add and delete one. The choices live in `useListFilter`, which also hands the table its
 * filter props, so a new choice reaches the table through them. The table's query and the delete
 * dialog share the key `personsGrid`, and so a removal refreshes the rows shown here.
 */
import { EnumPersonRole } from '../../api/generated/enumerations/EnumPersonRole.ts';
import { GetPersonListForAdminPageDocument } from '../../api/generated/operations/GetPersonListForAdminPage.ts';
import { useRemovePersonMutation } from '../../api/generated/operations/RemovePerson.ts';
import type { GetPersonListForAdminPageQuery } from '../../api/generated/types.ts';
import { personsPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { useListFilter } from '../../records/useListFilter.ts';
import { ownOptions } from '../../ui/form/ownOptions.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { CreatePersonModal } from './CreatePersonModal.tsx';
import { personsGrid } from './persons.ts';
import { usePersonLists } from './usePersonLists.ts';

/**
 * One row of the table: the query may return null for the people, their items and a single item,
 * and each NonNullable takes one of these layers off.
 */
type Person = NonNullable<NonNullable<NonNullable<GetPersonListForAdminPageQuery['people']>['items']>[number]>;

/**
 * Refreshes the basic person list along with the table, as both would otherwise go on showing the
 * deleted person.
 */
const DeletePersonConfirmation = deleteConfirmation<Person>({
  title: 'Delete Person Confirmation',
  button: 'Delete Person',
  useMutation: useRemovePersonMutation,
  done: 'Person deleted',
  // Who approves the time of others can't go, and the server names them.
  failed: (reason) => (reason.includes('timeTrackerAdmin') ? reason : 'Unable to delete person'),
  refresh: ['GetBasicPersonList', personsGrid],
});

const filterKeys = { state: 'admin.people.combinedFilter', query: 'admin.people.finalQueryFilter' };
/**
 * Nothing chosen in either filter. The casts give the empty arrays their element types, which
 * `choose` and the selects need.
 */
const noChoices = { role: [] as readonly EnumPersonRole[], isActive: [] as readonly boolean[] };

const roles = ownOptions(Object.values(EnumPersonRole));
/**
 * The values are real booleans, so the choices can be told apart from an empty list: [false] asks
 * for the inactive persons, [] for no state in particular.
 */
const states = [
  { label: 'Active', value: true },
  { label: 'Inactive', value: false },
];
/**
 * These columns are drawn alike. `as const` keeps the field names literal, so that `person[field]`
 * is checked against the row's type.
 */
const columns = [
  ['name', 'Name'],
  ['acronym', 'Acronym'],
  ['email', 'Email'],
  ['username', 'Username'],
] as const;

/**
 * Rows carry their id as `_id`, while the path takes it as `id`.
 */
const editPath = ({ _id }: Person) => personsPaths.getIdPath({ id: _id });

export function PersonListPage() {
  // `columns` is renamed here because the module has its own `columns`, the text columns of the
  // table.
  const { choices, choose, columns: filters } = useListFilter(filterKeys, noChoices);
  // The dialog that adds one can be typed into at once when its lists are here.
  usePersonLists();
  // The text columns build their sort name from the field: "username" becomes "USERNAME", in the
  // same spelling as the "NAME" of the default sort "NAME_ASC". An empty or missing text is drawn
  // as "-", and a missing `isActive` as an unticked box.
  return (
    <RecordPage title="Person list">
      <PagedRecordTable<Person>
        {...filters}
        queryDoc={GetPersonListForAdminPageDocument}
        queryKey={personsGrid}
        localStorageKey="personManager"
        defaultSortString="NAME_ASC"
        element={
          <>
            <div className="w-64">
              <PlainCustomSelect
                select="multiple"
                label="Roles"
                labelPosition="before"
                options={roles}
                value={choices.role}
                onChange={(role) => choose({ role })}
              />
            </div>
            <div className="w-64">
              <PlainCustomSelect
                select="multiple"
                label="Active"
                labelPosition="before"
                options={states}
                value={choices.isActive}
                onChange={(isActive) => choose({ isActive })}
              />
            </div>
          </>
        }
        addText="Add new person"
        AddModal={CreatePersonModal}
        editPath={editPath}
        DeleteConfirmation={DeletePersonConfirmation}
      >
        {columns.map(([field, title]) => (
          <CellWrapper key={field} field={field} title={title} sort={field.toUpperCase()} filter>
            {(person: Person) => person[field] || '-'}
          </CellWrapper>
        ))}
        <CellWrapper field="role" title="Role" sort="ROLE" minWidth={190}>
          {({ role }: Person) => role || '-'}
        </CellWrapper>
        <CellWrapper field="isActive" title="Active" sort="ISACTIVE" width={90} flex={0}>
          {({ isActive }: Person) => <StyledCheckBox checked={!!isActive} disabled aria-label="Active" />}
        </CellWrapper>
      </PagedRecordTable>
    </RecordPage>
  );
}
