/*
 * Provides the dialogs that create, edit and delete a job list template. Creating and editing
 * share one modal and differ in the starting values and in how they store: a new template is
 * simply added, while an edit goes through a merged write that also gets the values the dialog
 * opened with. Each of them refreshes the template lists afterwards.
 */
import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { useAddTemplateJobListMutation } from '../../api/generated/operations/AddTemplateJobList.ts';
import { GetTemplateJobListByIdDocument } from '../../api/generated/operations/GetTemplateJobListById.ts';
import { useRemoveTemplateJobListMutation } from '../../api/generated/operations/RemoveTemplateJobList.ts';
import { useUpdateTemplateJobListMutation } from '../../api/generated/operations/UpdateTemplateJobList.ts';
import type { UpdateTemplateJobListMutationVariables } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { JobListTemplateModal } from './JobListTemplateModal.tsx';
import { type TemplateForm, templateForm } from './job-list-template.ts';
import type { TemplateRow } from './template-rows.ts';

/**
 * Both lists show templates, so a write that refreshed just one would leave the other stale.
 */
export const templateQueries = ['GetTemplateJobLists', 'GetTemplateJobListsInfo'] as const;

const empty: TemplateForm = { title: '', jobs: [] };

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
  // Taken once, when the dialog mounts. The row may be refreshed while somebody types, and a
  // baseline that moved along would no longer be what they started from. A row without a template,
  // such as that of a job, starts empty.
  const [opened] = useState(() => (template ? templateForm(template) : empty));
  const { save, question } = useMergedWrite<TemplateForm, UpdateTemplateJobListMutationVariables>({
    read: async () => {
      // `fetcher` gives back a function, hence the second call.
      const { templateJobList } = await fetcher(GetTemplateJobListByIdDocument, { id: _id })();
      // A template that isn't found is passed on as it is, since `templateForm` would throw on
      // null. Otherwise the result has the same shape as `opened` and the edited record.
      return templateJobList && templateForm(templateJobList);
    },
    useMutation: useUpdateTemplateJobListMutation,
    variables: (record) => ({ id: _id, record }),
    done: 'Changes to template saved',
    failed: 'Unable to save the template',
    refresh: [...templateQueries, ['GetTemplateJobListByID', { id: _id }]],
  });
  // `question` stands beside the modal and has to be drawn, or whatever the merged write asks
  // would not be seen.
  return (
    <>
      <JobListTemplateModal
        {...dialog}
        title="Edit Job List Template"
        values={opened}
        store={(record) => save(opened, record)}
      />
      {question}
    </>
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
