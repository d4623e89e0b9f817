/*
 * Wraps the generated mutations for adding, changing and removing report templates in useWrite,
 * with the same refresh list for all three. Adding goes a step further: it reports success itself
 * and hands the new id to the caller.
 */
import { useAddReportTemplateMutation } from '../../api/generated/operations/AddReportTemplate.ts';
import { useRemoveReportTemplateMutation } from '../../api/generated/operations/RemoveReportTemplate.ts';
import { useUpdateReportTemplateMutation } from '../../api/generated/operations/UpdateReportTemplate.ts';
import type { CreateOneReportTemplateInput } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';

const refresh = ['GetReportTemplates'] as const;

/** Stores a new template and gives its id. `what` is "save" or "import". */
export function useAddTemplate(what: 'save' | 'import') {
  const doing = what === 'save' ? 'saving' : 'importing';
  const add = useWrite({
    useMutation: useAddReportTemplateMutation,
    // An empty reason also falls through to the general text.
    failed: (reason) => reason || `An unexpected error occurred while ${doing} the template`,
    refresh,
  });
  // The text of done is made only once an id has arrived, so it appears for stored templates
  // alone.
  return async (record: CreateOneReportTemplateInput, done: () => string): Promise<string> => {
    const { addReportTemplate } = await add({ record });
    const id = addReportTemplate?.recordId;
    // The mutation has resolved here, yet without an id. The throw rejects the promise, so a
    // caller never goes on with an undefined id.
    if (!id) {
      showErrorNotification(`Failed to ${what} template`);
      throw new Error('The server has answered without an id.');
    }
    showSuccessNotification(done());
    return id;
  };
}

export const useUpdateTemplate = (failed: string | ((reason: string) => string)) =>
  useWrite({ useMutation: useUpdateReportTemplateMutation, failed, refresh });

export const useRemoveTemplate = () =>
  useWrite({
    useMutation: useRemoveReportTemplateMutation,
    failed: (reason) => reason || 'Failed to delete template',
    refresh,
  });
