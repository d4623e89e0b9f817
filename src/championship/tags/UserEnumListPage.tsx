/*
 * Lists the entries of all user pick lists and lets an admin filter, add, edit and delete them.
 * The filter has two halves, the column filters of the grid and the type chosen above it; both are
 * kept in local storage and merged into one server filter. Rows arrive with a __typename instead
 * of a type, so they are converted with toUserEnum before a dialog gets them. Entries with a
 * system key are stopped before the delete dialog opens.
 */
import { useMemo } from 'react';
import type { EnumUserEnumType } from '../../api/generated/enumerations/EnumUserEnumType.ts';
import { GetUserEnumsForAdminPageDocument } from '../../api/generated/operations/GetUserEnumsForAdminPage.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { PageHeading } from '../../records/PageHeading.tsx';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { ColorPill } from '../../ui/ColorPill.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import type { GridFilterModel } from '../../ui/grid/grid-filters.ts';
import { TableWrapper2 } from '../../ui/grid/TableWrapper2.tsx';
import { Plus } from '../../ui/icons.ts';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { toUserEnum, type UserEnum, type UserEnumRow } from './user-enum.ts';
import { buildUserEnumFilter, userEnumTypeFromTypename, userEnumTypeLabel, userEnumTypes } from './user-enum-types.ts';
import {
  CreateUserEnumModal,
  DeleteUserEnumConfirmation,
  EditUserEnumModal,
  userEnumsGrid,
} from './userEnumModals.tsx';

/**
 * Stored as one value, so a change to one half has to carry the other along: a new column filter
 * passes the current type, and a new type passes the current column filters. The reset passes no
 * type, as it is meant for both.
 */
interface Filter {
  gridFilters?: GridFilterModel;
  /**
   * Undefined stands for all types. The select works with an empty string instead, which is
   * converted both ways where it is drawn.
   */
  type?: EnumUserEnumType;
}
const noFilter: Filter = {};

export function UserEnumListPage() {
  const [{ gridFilters, type }, setFilter] = useLocalStorage('admin.userEnums.filter', noFilter);
  // Memoised so that the table gets the same filter object until one of its two halves changes.
  const filter = useMemo(() => buildUserEnumFilter(gridFilters, type), [gridFilters, type]);
  // The handlers may be undefined, hence the optional calls below and the add button that is
  // passed only when there is an onAdd.
  const { onAdd, onEdit, onDelete, dialogs } = useRowDialogs<UserEnum>({
    AddModal: CreateUserEnumModal,
    EditModal: EditUserEnumModal,
    DeleteConfirmation: DeleteUserEnumConfirmation,
  });
  // Entries that the system needs end in an error message here; the others go on to the
  // confirmation.
  const remove = (row: UserEnumRow) => {
    const entry = toUserEnum(row);
    if (entry.systemKey) showErrorNotification(`"${entry.name}" is a required status and cannot be deleted`);
    else onDelete?.(entry);
  };
  return (
    <RecordPage title="User Enums">
      <TableWrapper2<UserEnumRow>
        tableHeight="100%"
        queryDoc={GetUserEnumsForAdminPageDocument}
        queryKey={userEnumsGrid}
        localStorageKey="userEnums"
        defaultSortString="NAME_ASC"
        filter={filter}
        gridFilter={gridFilters}
        onFilterChanged={(model) => setFilter({ gridFilters: model, type })}
        onFilterReset={() => setFilter({ gridFilters: {} })}
        element={
          <>
            <PageHeading />
            <label htmlFor="user-enum-type">Filter By Type:</label>
            <StyledSelectSmall
              id="user-enum-type"
              className="w-52"
              value={type ?? ''}
              onChange={({ target }) =>
                setFilter({ gridFilters, type: (target.value || undefined) as EnumUserEnumType | undefined })
              }
            >
              <option value="" />
              {userEnumTypes.map((each) => (
                <option key={each} value={each}>
                  {userEnumTypeLabel(each)}
                </option>
              ))}
            </StyledSelectSmall>
          </>
        }
        addButton={onAdd && { text: 'Add new User Enums', icon: Plus, onClick: onAdd }}
        onEdit={(row) => onEdit?.(toUserEnum(row))}
        onDelete={remove}
      >
        <CellWrapper field="name" title="Name" filter>
          {({ name, color }: UserEnumRow) => (color ? <ColorPill text={name} color={color} /> : name || '-')}
        </CellWrapper>
        <CellWrapper field="__typename" title="Type">
          {({ __typename }: UserEnumRow) => {
            // Undefined for a type name that the table of kinds does not know; the cell then shows
            // a dash.
            const shown = userEnumTypeFromTypename(__typename);
            return shown ? userEnumTypeLabel(shown) : '-';
          }}
        </CellWrapper>
      </TableWrapper2>
      {dialogs}
    </RecordPage>
  );
}
