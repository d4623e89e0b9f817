import { useAddTemplateJobListMutation } from '../../api/generated/operations/AddTemplateJobList.ts';
import { useRemoveTemplateJobListMutation } from '../../api/generated/operations/RemoveTemplateJobList.ts';
import { useUpdateTemplateJobListMutation } from '../../api/generated/operations/UpdateTemplateJobList.ts';
import { useWrite } from '../../api/useWrite.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { JobListTemplateModal } from './JobListTemplateModal.tsx';
import { templateForm } from './job-list-template.ts';
import type { TemplateRow } from './template-rows.ts';

export const templateQueries = ['GetTemplateJobLists', 'GetTemplateJobListsInfo'];

const empty = { title: '', jobs: [] };

export function CreateJobListTemplateModal(dialog: RowDialogProps) {
  const add = useWrite({
    useMutation: useAddTemplateJobListMutation,
    done: 'Template created',
    failed: 'Unable to create the template',
    refresh: templateQueries,
  });
  return (
    <JobListTemplateModal
      {...dialog}
      title="Create Job List Template"
      values={empty}
      store={(record) => add({ record })}
    />
  );
}

export function EditJobListTemplateModal({ row: { _id, template }, ...dialog }: RowDialogProps<TemplateRow>) {
  const update = useWrite({
    useMutation: useUpdateTemplateJobListMutation,
    done: 'Changes to template saved',
    failed: 'Unable to save the template',
    refresh: [...templateQueries, ['GetTemplateJobListByID', { id: _id }]],
  });
  return (
    <JobListTemplateModal
      {...dialog}
      title="Edit Job List Template"
      values={template ? templateForm(template) : empty}
      store={(record) => update({ id: _id, record })}
    />
  );
}

export const DeleteJobListTemplateModal = deleteConfirmation<TemplateRow>({
  title: 'Delete Job List Template',
  button: 'Delete',
  question: ({ jobListTemplateTitle }) => (
    <>
      <p>Are you sure you want to delete this job list template?</p>
      <b>{jobListTemplateTitle}</b>
    </>
  ),
  useMutation: useRemoveTemplateJobListMutation,
  failed: 'Unable to delete the template',
  refresh: templateQueries,
});
