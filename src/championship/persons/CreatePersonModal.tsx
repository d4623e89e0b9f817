/*
 * Describes the dialog that creates a person. The shared field group fills the form, and storing
 * refreshes both the basic list of persons and the grid.
 */
import type { EnumPersonRole } from '../../api/generated/enumerations/EnumPersonRole.ts';
import { useAddPersonMutation } from '../../api/generated/operations/AddPerson.ts';
import { formModal } from '../../records/formModal.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { PersonInfoField } from './PersonInfoField.tsx';
import { personsGrid } from './persons.ts';

/**
 * Each text starts empty, so the values pass through `withoutEmpty` before they are sent.
 */
const newPerson = { name: '', username: '', email: '', defaultRunSheetStyleID: '', teamID: '' };

/**
 * The cast lets the role start without a choice although its type is the enumeration.
 */
export const CreatePersonModal = formModal({
  title: 'Create new person',
  initialValues: { ...newPerson, role: '' as EnumPersonRole },
  fields: <PersonInfoField />,
  useMutation: useAddPersonMutation,
  variables: (values) => ({ record: withoutEmpty(values) }),
  done: 'Person created',
  failed: 'Unable to create person',
  refresh: ['GetBasicPersonList', personsGrid],
});
