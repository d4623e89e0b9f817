/*
 * Defines the dialogs that create, edit and delete a pick list entry, and the form fields they
 * share. Which extra fields appear depends on the type currently chosen in the form, so the field
 * components read the form state themselves. The create and edit dialogs differ in when they offer
 * "Active" and in what they strip from the values before sending.
 */
import type { EnumUserEnumType } from '../../api/generated/enumerations/EnumUserEnumType.ts';
import { useCreateUserEnumMutation } from '../../api/generated/operations/CreateUserEnum.ts';
import { useRemoveUserEnumMutation } from '../../api/generated/operations/RemoveUserEnum.ts';
import { useUpdateUserEnumMutation } from '../../api/generated/operations/UpdateUserEnum.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { editModal } from '../../records/editModal.tsx';
import { formModal } from '../../records/formModal.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { ToolbarSeparator } from '../../ui/form/ToolbarSeparator.tsx';
import { ColorPickerFormField } from '../../ui/stateful-form/ColorPickerFormField.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { readUserEnum, type UserEnum } from './user-enum.ts';
import { userEnumHasColor, userEnumTypeLabel, userEnumTypes } from './user-enum-types.ts';

/**
 * The list page gives this same constant to its table as the query key, so refreshing by this name
 * reaches that table. The two must stay equal.
 */
export const userEnumsGrid = 'GetUserEnumsForAdminPageInfiniteQuery';
const refresh = [userEnumsGrid, 'GetIssueStatuses'] as const;

/**
 * The dialogs pass a function and not a flag, because the type is known only inside the form and
 * can change while it is open.
 */
function UserEnumExtraFields({ hasActive }: { hasActive: (type?: EnumUserEnumType) => boolean }) {
  // An empty string, the value before a choice, is treated like no type.
  const type: EnumUserEnumType | undefined = useStatefulField('type').value || undefined;
  const isActive = !!useStatefulField('active').value;
  // Dropping the false entries moves the colour field to index 0 when it stands alone, as for an
  // issue status in the edit dialog. The separator is tied to index 1, so it is drawn only between
  // two fields.
  const parts = [
    hasActive(type) && <InputFormField key="active" name="active" label="Active" as="checkbox" />,
    userEnumHasColor(type) && <ColorPickerFormField key="color" name="color" label="Colour" labelPosition="right" />,
  ].filter(Boolean);
  if (!parts.length) return null;
  return (
    <>
      <div className="flex items-center">
        {parts[0]}
        {parts[1] && <ToolbarSeparator />}
        {parts[1]}
      </div>
      {type === 'USER_ENUM_PART_STATUS' && !isActive && (
        <p className="text-muted">Parts with this status are not active: lists of active parts leave them out.</p>
      )}
    </>
  );
}

/** Without a type an entry stands in no pick list, so a chosen one can only be changed. */
function TypeField({ disabled }: { disabled?: boolean }) {
  // The blank option is offered only while nothing is chosen and vanishes with the first choice.
  const isChosen = !!useStatefulField('type').value;
  return (
    <InputFormField
      name="type"
      label="Type"
      as="select"
      required
      disabled={disabled}
      toolTip={disabled ? 'This status is required' : undefined}
    >
      {!isChosen && <option value="" />}
      {userEnumTypes.map((type) => (
        <option key={type} value={type}>
          {userEnumTypeLabel(type)}
        </option>
      ))}
    </InputFormField>
  );
}

/**
 * "Active" is offered here for every type, even before one is chosen.
 */
export const CreateUserEnumModal = formModal({
  title: 'Create User Enum',
  initialValues: { name: '', type: '' as EnumUserEnumType, active: false, color: '' },
  fields: (
    <>
      <InputFormField name="name" label="Name" />
      <TypeField />
      <UserEnumExtraFields hasActive={() => true} />
    </>
  ),
  useMutation: useCreateUserEnumMutation,
  // The colour stays in the form when the type is switched, so it is sent only if the final type
  // has one. A colour picked for a tyre status is dropped after a change to part type.
  variables: ({ color, ...values }) => ({
    record: withoutEmpty({ ...values, ...(userEnumHasColor(values.type) && { color }) }),
  }),
  failed: 'Unable to create the User Enum',
  refresh,
});

/** What the system needs keeps its type: as another one it would be missing where it is looked for. */
const TypeFieldOfEntry = () => <TypeField disabled={!!useStatefulField('systemKey').value} />;

/**
 * The entry is read through readUserEnum, which returns the type and not the schema type name, so
 * the form fields find it under "type". "Active" is offered only for part statuses.
 */
export const EditUserEnumModal = editModal({
  title: 'Edit User Enum',
  read: readUserEnum,
  fields: (
    <>
      <InputFormField name="name" label="Name" />
      <TypeFieldOfEntry />
      <UserEnumExtraFields hasActive={(type) => type === 'USER_ENUM_PART_STATUS'} />
    </>
  ),
  useMutation: useUpdateUserEnumMutation,
  // The form holds the system key just so that the type field can lock itself; it is taken out
  // here and not sent. The ID comes from the row being edited.
  variables: ({ systemKey, ...record }, { _id }) => ({ id: _id, record }),
  failed: 'Unable to update the User Enum',
  refresh,
});

export const DeleteUserEnumConfirmation = deleteConfirmation<UserEnum>({
  title: 'Delete User Enum Confirmation',
  button: 'Delete User Enum',
  useMutation: useRemoveUserEnumMutation,
  done: 'User Enum removed',
  failed: 'Something went wrong, when deleting the User Enum.',
  refresh,
});
