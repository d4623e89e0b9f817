/*
 * Takes the values of a new lap sequence and stores them, and supplies the write that the edit
 * dialog shares for its copies. The form starts from the common empty values, and toRecord turns
 * what was entered into the record that the mutation takes.
 */
import { useForm } from 'react-hook-form';
import { useAddLapSequenceMutation } from '../../api/generated/operations/AddLapSequence.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { NewRecordModal } from '../../records/NewRecordModal.tsx';
import { LapSequenceFormFields } from './LapSequenceFormFields.tsx';
import { emptyValues, type LapSequenceValues, showTemplates, toRecord } from './lap-sequence-form.ts';

/**
 * Passing showTemplates as refresh ties an added template to both queries that show templates, the
 * planner's as well as the list's.
 */
export const useAddTemplate = () =>
  useWrite({
    useMutation: useAddLapSequenceMutation,
    done: 'Lap sequence created',
    failed: 'Unable to create lap sequence',
    refresh: showTemplates,
  });

export function CreateLapSequenceDialog(props: RowDialogProps) {
  const form = useForm<LapSequenceValues>({ defaultValues: emptyValues });
  const add = useAddTemplate();
  return (
    <NewRecordModal
      {...props}
      title="Create Lap Sequence"
      form={form}
      store={(values) => add({ record: toRecord(values) })}
      className="w-176"
    >
      <LapSequenceFormFields form={form} />
    </NewRecordModal>
  );
}
