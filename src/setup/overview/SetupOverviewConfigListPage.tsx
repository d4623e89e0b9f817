/*
 * Puts together the page that lists the setup overviews, with dialogs to create and delete one.
 * The page, the dialogs and their messages come from shared builders, which get the generated
 * queries and mutations from here. Both dialogs name the list query to be refreshed, so that the
 * table shows the change; editing happens on a page of its own.
 */
import { useAddSetupOverviewConfigMutation } from '../../api/generated/operations/AddSetupOverviewConfig.ts';
import { useGetSetupOverviewConfigListQuery } from '../../api/generated/operations/GetSetupOverviewConfigList.ts';
import { useRemoveSetupOverviewConfigMutation } from '../../api/generated/operations/RemoveSetupOverviewConfig.ts';
import type { GetSetupOverviewConfigListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { returnPath } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { formModal } from '../../records/formModal.tsx';
import { listPage } from '../../records/listPage.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';

/**
 * The list, its items and single entries can be missing. Dropping those here spares the columns
 * and dialogs from checking for null rows.
 */
const itemsOf = ({ setupOverviewConfigs }: GetSetupOverviewConfigListQuery) =>
  (setupOverviewConfigs?.items ?? []).filter(notNullish);
/**
 * Derived from the function, so that a change to the query reaches the table and the delete
 * dialog.
 */
type SetupOverviewConfig = ReturnType<typeof itemsOf>[number];

/**
 * Has to be the name of the query that fills the table.
 */
const refresh = ['GetSetupOverviewConfigList'] as const;
const pathOf = returnPath('/settings/setup-overview-configurator/:id');

const SetupOverviewConfigCreateModal = formModal({
  title: 'Add Setup Overview Config',
  initialValues: { title: '' },
  fields: <InputFormField name="title" label="Title" required />,
  useMutation: useAddSetupOverviewConfigMutation,
  variables: ({ title }) => ({ record: { title, fields: [] } }),
  done: 'Setup overview created',
  failed: 'Unable to create the setup overview',
  refresh,
});

const SetupOverviewConfigDeleteModal = deleteConfirmation<SetupOverviewConfig>({
  title: 'Delete Setup Overview Config Confirmation',
  button: 'Delete Setup Overview Config',
  // The title can be null; the question is asked all the same.
  question: ({ title }) =>
    `Are you sure you wish delete this setup overview configuration: '${title?.toUpperCase() ?? ''}'?`,
  useMutation: useRemoveSetupOverviewConfigMutation,
  done: 'Setup overview deleted',
  failed: 'Unable to delete the setup overview',
  refresh,
});

export const SetupOverviewConfigListPage = listPage<SetupOverviewConfig>({
  title: 'Setup Overview Config',
  // The query takes no variables. Its answer goes through itemsOf before it reaches the table.
  useRows: () => useGetSetupOverviewConfigListQuery(undefined, { select: itemsOf }),
  columns: [{ field: 'title', headerName: 'Name', flex: 1 }],
  addText: 'New',
  emptyText: 'No setup overviews yet',
  AddModal: SetupOverviewConfigCreateModal,
  editPath: ({ _id }) => pathOf({ id: _id }),
  DeleteConfirmation: SetupOverviewConfigDeleteModal,
});
