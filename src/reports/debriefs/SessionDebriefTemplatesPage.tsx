/*
 * Builds a page that lists the saved debrief templates and deletes one after a question. A single
 * selector turns the query's answer into rows, and its return type serves both the list and the
 * confirmation. A deletion names the same query for refresh, so the list is read again.
 */
import { useGetSessionDebriefTemplatesQuery } from '../../api/generated/operations/GetSessionDebriefTemplates.ts';
import { useRemoveSessionDebriefTemplateMutation } from '../../api/generated/operations/RemoveSessionDebriefTemplate.ts';
import type { GetSessionDebriefTemplatesQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { listPage } from '../../records/listPage.tsx';

const templatesOf = ({ sessionDebriefs }: GetSessionDebriefTemplatesQuery) => present(sessionDebriefs?.items);
type DebriefTemplate = ReturnType<typeof templatesOf>[number];

const DeleteTemplateConfirmation = deleteConfirmation<DebriefTemplate>({
  title: 'Delete Confirmation',
  button: 'Delete Template',
  // A template without a title is asked about with empty quotes rather than with the word "null".
  question: ({ title }) => `Are you sure you wish to delete template '${title ?? ''}'?`,
  useMutation: useRemoveSessionDebriefTemplateMutation,
  failed: 'Unable to delete the template',
  refresh: ['GetSessionDebriefTemplates'],
});

/** The texts that notes and debriefs begin with. They are made in the notes themselves. */
export const SessionDebriefTemplatesPage = listPage<DebriefTemplate>({
  title: 'Session Debrief Template',
  // No mode is passed here, so the list isn't narrowed to one, whereas the menu in a note asks for
  // its own mode.
  useRows: () => useGetSessionDebriefTemplatesQuery(undefined, { select: templatesOf }),
  columns: [
    { field: 'title', flex: 1 },
    { field: 'mode', flex: 1 },
  ],
  emptyText: 'No templates yet',
  emptyHint: 'They are made in notes and debriefs: "Save as new" in the menu "Template".',
  DeleteConfirmation: DeleteTemplateConfirmation,
});
