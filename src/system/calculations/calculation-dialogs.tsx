/*
 * Provides the dialogs that create, edit and delete a calculation template, and the read of a
 * single one that the edit page uses too. Create and delete are configured from shared factories,
 * while edit is a component of its own because it saves by merging. All three name
 * showCalculations as what to refresh after a write.
 */
import { fetcher } from '../../api/fetcher.ts';
import { useAddCalculationMutation } from '../../api/generated/operations/AddCalculation.ts';
import { GetCalculationDocument } from '../../api/generated/operations/GetCalculation.ts';
import { useRemoveCalculationMutation } from '../../api/generated/operations/RemoveCalculation.ts';
import { useUpdateCalculationMutation } from '../../api/generated/operations/UpdateCalculation.ts';
import type { CalculationVars, CreateOneCalculationInput } from '../../api/generated/types.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { formModal } from '../../records/formModal.tsx';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { withoutEmpty } from '../../records/write.ts';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { CalculationFields } from './CalculationFields.tsx';
import { showCalculations } from './calculation-queries.ts';

/**
 * A new template begins as an active CAR_SETUP calculation. The empty texts give the inputs a
 * defined value from the start.
 */
const newCalculation: CreateOneCalculationInput = {
  name: '',
  version: '',
  parameter: '',
  functionString: '',
  trigger: [],
  type: 'CAR_SETUP',
  isActive: true,
};

export const CreateCalculation = formModal({
  title: 'Add Calculation',
  fields: <CalculationFields />,
  initialValues: newCalculation,
  useMutation: useAddCalculationMutation,
  // The values pass through withoutEmpty before they are sent, so this record can have fewer keys
  // than newCalculation.
  variables: (values) => ({ record: withoutEmpty(values) }),
  done: 'Calculation created',
  failed: 'Unable to create calculation',
  refresh: showCalculations,
});

/** It stays open after a save: a function is changed, tried elsewhere, and changed again. */
export function EditCalculationModal({ open, setOpen, row }: RowDialogProps<CalculationVars>) {
  // The save gets the values as they were when the form opened beside the edited ones, which a
  // merge needs to tell what was changed here. The question has to be rendered as well, or the
  // hook could not ask the user anything.
  const { save, question } = useMergedWrite(calculationWrite(row._id));
  return (
    <>
      <ModalForm
        title={`Edit Calculation ${row.name ?? ''}`}
        open={open}
        setOpen={setOpen}
        initialValues={row}
        onSubmit={(values, _form, opened) => save(opened, values)}
        onSaved={() => {}}
      >
        <CalculationFields />
      </ModalForm>
      {question}
    </>
  );
}

/**
 * It fetches directly instead of through a query hook, so it can be called outside of rendering,
 * as a save does.
 */
export const readCalculation = async (id: string) => (await fetcher(GetCalculationDocument, { id })()).calculation;

/**
 * What useMergedWrite needs for one template: how to read it, how to write it and what to say and
 * refresh afterwards.
 */
const calculationWrite = (id: string) => ({
  read: () => readCalculation(id),
  useMutation: useUpdateCalculationMutation,
  // The id is sent beside the record, taken from the row and not from the form.
  variables: (record: object) => ({ id, record }),
  done: 'Calculation updated',
  failed: 'Unable to update calculation',
  refresh: showCalculations,
});

export const DeleteCalculationModal = deleteConfirmation<CalculationVars>({
  title: 'Delete Calculation Confirmation',
  button: 'Delete Calculation',
  useMutation: useRemoveCalculationMutation,
  done: 'Calculation deleted',
  failed: 'Unable to delete calculation',
  refresh: showCalculations,
});
