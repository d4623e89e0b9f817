/*
 * Changes a stored template, or saves the form's content as another one. For a change,
 * useMergedWrite gets the form as it opened, the form as it is now and a way to read what the
 * server holds at present. All three pass through comparable, so that laps are matched by type
 * alone. The copy goes past that merge, straight to the write that the create dialog uses.
 */
import { useForm } from 'react-hook-form';
import { fetcher } from '../../api/fetcher.ts';
import { GetLapSequenceListForTemplatePageDocument } from '../../api/generated/operations/GetLapSequenceListForTemplatePage.ts';
import { useUpdateLapSequenceMutation } from '../../api/generated/operations/UpdateLapSequence.ts';
import type { LapSequenceVars } from '../../api/generated/types.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { NewRecordModal } from '../../records/NewRecordModal.tsx';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { useAddTemplate } from './CreateLapSequenceDialog.tsx';
import { LapSequenceFormFields } from './LapSequenceFormFields.tsx';
import { comparable, type LapSequenceValues, showTemplates, toRecord, valuesOf } from './lap-sequence-form.ts';

/**
 * Narrows the list's own query to one id. It gives undefined if there is no such template.
 */
async function read(_id: string) {
  const { lapSequences } = await fetcher(GetLapSequenceListForTemplatePageDocument, { filter: { _id }, perPage: 1 })();
  const [stored] = lapSequences?.items ?? [];
  return stored && comparable(valuesOf(stored));
}

export function EditLapSequenceDialog({ row, ...dialog }: RowDialogProps<LapSequenceVars>) {
  // The default values do double duty: they fill the fields and are later handed to save as the
  // version that was opened, so they must stay as they were.
  const form = useForm<LapSequenceValues>({ defaultValues: valuesOf(row) });
  const add = useAddTemplate();
  const { save, question } = useMergedWrite({
    read: () => read(row._id),
    toRecord,
    // The server takes a template whole.
    variables: (_, record) => ({ id: row._id, record }),
    useMutation: useUpdateLapSequenceMutation,
    done: 'Lap sequence updated',
    failed: 'Unable to update lap sequence',
    refresh: showTemplates,
  });
  // handleSubmit checks the field rules first, so a copy needs a valid name too. The row's own
  // template isn't touched.
  const saveAsNew = form.handleSubmit(async (values) => {
    // The dialog closes only once the copy is stored. A failure ends here, which keeps the dialog
    // open with its values and leaves no unhandled rejection behind the button's void call.
    await add({ record: toRecord(values) }).then(
      () => dialog.setOpen(false),
      () => undefined,
    );
  });
  return (
    <>
      <NewRecordModal
        {...dialog}
        row={undefined}
        title="Edit Lap Sequence"
        form={form}
        store={(values) => save(comparable(form.formState.defaultValues as LapSequenceValues), comparable(values))}
        className="w-176"
      >
        <LapSequenceFormFields
          form={form}
          actions={
            <Button condensed primary addsOne icon={Plus} isLoading={add.isPending} onClick={() => void saveAsNew()}>
              Save as New
            </Button>
          }
        />
      </NewRecordModal>
      {question}
    </>
  );
}
