/*
 * Builds the dialog that asks for a name and saves a note's content as a debrief template. The
 * content arrives as the dialog's row, and the template query is refreshed afterwards, so the
 * menus can list the new one.
 */
import { useAddSessionDebriefTemplateMutation } from '../../api/generated/operations/AddSessionDebriefTemplate.ts';
import { formModal } from '../../records/formModal.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import type { NoteContent } from './note-content.ts';

/** Makes a template of what stands in a note. */
export const SaveDebriefTemplateDialog = formModal({
  title: 'Save Current Content As Template',
  fields: <InputFormField name="title" label="Name" autoFocus />,
  initialValues: { title: '' },
  useMutation: useAddSessionDebriefTemplateMutation,
  // The mode is stored with the text, for the menu asks for templates by mode.
  variables: ({ title }, content: NoteContent) => ({ record: { ...content, title } }),
  done: 'Session Debrief Template Saved',
  failed: 'Unable to save Session Debrief Template',
  refresh: ['GetSessionDebriefTemplates'],
});
