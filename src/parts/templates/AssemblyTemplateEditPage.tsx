/*
 * Configures the shared edit page for an assembly template: how to load it, turn it into form
 * values and back, and save it. The conversions and the queries to refresh come from
 * assembly-template.ts, the inputs from AssemblyTemplateFields.
 */
import { fetcher } from '../../api/fetcher.ts';
import {
  GetAssemblyTemplateForAssemblyTemplateEditPageDocument,
  useGetAssemblyTemplateForAssemblyTemplateEditPageQuery,
} from '../../api/generated/operations/GetAssemblyTemplateForAssemblyTemplateEditPage.ts';
import { useUpdateAssemblyTemplateMutation } from '../../api/generated/operations/UpdateAssemblyTemplate.ts';
import { editPage } from '../../records/editPage.tsx';
import { AssemblyTemplateFields } from './AssemblyTemplateFields.tsx';
import { assemblyTemplateQueries, templateToForm, templateToRecord } from './assembly-template.ts';

export const AssemblyTemplateEditPage = editPage({
  title: 'Edit Assembly Template',
  missing: 'Assembly template not found.',
  useRecord: (id) =>
    useGetAssemblyTemplateForAssemblyTemplateEditPageQuery(
      { id },
      { select: ({ assemblyTemplate }) => assemblyTemplate },
    ),
  // Sends the same document as useRecord, but as a plain promise that can be awaited outside of
  // rendering. The fetcher returns a function, hence the second call.
  read: async (id) =>
    (await fetcher(GetAssemblyTemplateForAssemblyTemplateEditPageDocument, { id })()).assemblyTemplate,
  values: templateToForm,
  toRecord: templateToRecord,
  fields: <AssemblyTemplateFields />,
  useMutation: useUpdateAssemblyTemplateMutation,
  variables: (record, id) => ({ id, record }),
  done: 'Assembly Template updated',
  failed: 'Unable to update asssembly template',
  refresh: assemblyTemplateQueries,
});
