/*
 * Lists the assembly templates, each with a path to its edit page and a delete action, and offers
 * a button that adds one. Adding and deleting both go through useWrite and name the same queries
 * to refresh, among them the one behind this table.
 */
import { useCallback } from 'react';
import { useAddAssemblyTemplateMutation } from '../../api/generated/operations/AddAssemblyTemplate.ts';
import { useGetAssemblyTemplatesForAssemblyTemplateListQuery } from '../../api/generated/operations/GetAssemblyTemplatesForAssemblyTemplateList.ts';
import { useRemoveAssemblyTemplateMutation } from '../../api/generated/operations/RemoveAssemblyTemplate.ts';
import type { GetAssemblyTemplatesForAssemblyTemplateListQuery } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { present } from '../../domain/guards.ts';
import { assemblyTemplatesPaths } from '../../frame/base/paths.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { RecordTable } from '../../records/RecordTable.tsx';
import { addingHint } from '../../ui/addingHint.ts';
import { Button } from '../../ui/Button.tsx';
import { Plus } from '../../ui/icons.ts';
import { assemblyTemplateQueries } from './assembly-template.ts';

const itemsOf = ({ assemblyTemplates }: GetAssemblyTemplatesForAssemblyTemplateListQuery) =>
  present(assemblyTemplates?.items);
type Template = ReturnType<typeof itemsOf>[number];

/**
 * Kept outside the component, as are editPath and newTemplate, so that the table gets the same
 * references on each render. The const assertion keeps the field as the literal 'name' instead of
 * any string.
 */
const columns = [{ field: 'name' as const, flex: 1, filter: true }];
const editPath = ({ _id }: Template) => assemblyTemplatesPaths.getIdPath({ id: _id });
/**
 * No name is asked for: each added template is called "new" until somebody edits it.
 */
const newTemplate = { record: { name: 'new' } };

/** Which parts assemblies must hold. A template is created and deleted at once, without a question. */
export function AssemblyTemplateListPage() {
  const rows = useGetAssemblyTemplatesForAssemblyTemplateListQuery(undefined, { select: itemsOf });
  // Kept whole, since the button needs both start and isPending, which shows it as loading while a
  // template is being added. Of the removal below only start is used.
  const add = useWrite({
    useMutation: useAddAssemblyTemplateMutation,
    done: 'Assembly Template added',
    failed: 'Unable to add assembly template',
    refresh: assemblyTemplateQueries,
  });
  const { start: remove } = useWrite({
    useMutation: useRemoveAssemblyTemplateMutation,
    done: 'Assembly Template removed',
    failed: 'Unable to remove assembly template',
    refresh: assemblyTemplateQueries,
  });
  // Stays the same function for as long as remove does, so the table isn't handed new actions on
  // each render. Only the id of the row goes into the mutation.
  const actions = useCallback(({ _id }: Template) => ({ onDeleteClick: () => remove({ id: _id }) }), [remove]);
  return (
    <RecordPage title="Assembly Templates">
      <RecordTable<Template>
        rows={rows}
        columns={columns}
        emptyText="No assembly templates yet"
        emptyHint={addingHint('Add new assembly template')}
        editPath={editPath}
        actions={actions}
        buttonGroupElement={
          <Button addsOne icon={Plus} isLoading={add.isPending} onClick={() => add.start(newTemplate)}>
            Add new assembly template
          </Button>
        }
      />
    </RecordPage>
  );
}
