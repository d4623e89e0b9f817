/*
 * Asks for a new contestant and its season in a modal form. The season has a field component of
 * its own, since its picker deals in arrays of ids where the form holds a single string.
 */
import { useAddContestantMutation } from '../../api/generated/operations/AddContestant.ts';
import { formModal } from '../../records/formModal.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { FieldLabel, FieldMessage } from '../../ui/fieldLook.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { SeasonSelect } from './SeasonSelect.tsx';

/**
 * The initial '' is falsy and so yields the message; undefined means that there is no error.
 */
const mustBeChosen = (value: unknown) => (value ? undefined : 'Choose a season');

function SeasonField() {
  // An id 's1' goes to the picker as ['s1'] and '' as []. On the way back an emptied selection has
  // no first id, so '' is stored and the check fails again.
  const { value, onChange, error } = useStatefulField('seasonID', mustBeChosen);
  return (
    <div>
      <FieldLabel required>Season:</FieldLabel>
      <SeasonSelect isSingle value={value ? [value] : []} onChange={([id]) => onChange(id ?? '')} />
      <FieldMessage>{error}</FieldMessage>
    </div>
  );
}

export const AddContestantModal = formModal({
  title: 'Add Contestant',
  initialValues: { seasonID: '', startNumber: '', chassisNumber: '', class: '' },
  fields: (
    <>
      <SeasonField />
      <InputFormField name="startNumber" label="Start Number" required />
      <InputFormField name="chassisNumber" label="Chassis Number" />
      <InputFormField name="class" label="Class" />
    </>
  ),
  useMutation: useAddContestantMutation,
  variables: (values) => ({ record: withoutEmpty(values) }),
  done: 'Contestant created',
  failed: 'Unable to create contestant',
  refresh: ['GetContestantListForAdminPage', 'GetSeasonInfo'],
});
