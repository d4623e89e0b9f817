/*
 * Shows the dialog for a job-list template: a title field and the editor of its jobs in one form.
 * The schema checks the input, and `store` is typed to take the checked record, not the raw form
 * values.
 */
import { useMemo } from 'react';
import { useForm } from 'react-hook-form';
import { schemaResolver } from '../../championship/events/schemaResolver.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { FieldError } from '../../records/FieldError.tsx';
import { NewRecordModal } from '../../records/NewRecordModal.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { type CheckedTemplate, jobListTemplateSchema, type TemplateForm } from './job-list-template.ts';
import { TemplateJobsEditor } from './TemplateJobsEditor.tsx';

/**
 * Made once for the module, so it stays the same object across renders.
 */
const resolver = schemaResolver<TemplateForm, CheckedTemplate>(jobListTemplateSchema);

interface JobListTemplateModalProps extends Pick<RowDialogProps, 'open' | 'setOpen'> {
  title: string;
  values: TemplateForm;
  store: (record: CheckedTemplate) => Promise<unknown>;
}

/** A template with all its jobs, which is stored as a whole. */
export function JobListTemplateModal({ title, values, store, ...dialog }: JobListTemplateModalProps) {
  // The empty dependency list keeps the `values` of the first render; later ones don't reach the
  // form while it is mounted.
  const form = useForm<TemplateForm, unknown, CheckedTemplate>({
    defaultValues: useMemo(() => values, []),
    resolver,
    reValidateMode: 'onBlur',
  });
  return (
    <NewRecordModal {...dialog} row={undefined} title={title} form={form} store={store} className="w-280">
      <div>
        <TextField control={form.control} name="title" label="Title" isRequired />
        <FieldError name="title" />
      </div>
      <TemplateJobsEditor />
    </NewRecordModal>
  );
}
