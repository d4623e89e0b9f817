/*
 * Configures the page on which one setup overview is edited. The stored record is turned into form
 * values by formRow, edited in SetupOverviewConfigForm, and turned back by rowInput when it is
 * saved. These two have to stay each other's counterpart, or saving would lose what was loaded.
 */
import { fetcher } from '../../api/fetcher.ts';
import {
  GetSetupOverviewConfigByIdDocument,
  useGetSetupOverviewConfigByIdQuery,
} from '../../api/generated/operations/GetSetupOverviewConfigById.ts';
import { useUpdateSetupOverviewConfigMutation } from '../../api/generated/operations/UpdateSetupOverviewConfig.ts';
import type { GetSetupOverviewConfigByIdQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { editPage } from '../../records/editPage.tsx';
import { formRow, rowInput } from './overview-form.ts';
import { SetupOverviewConfigForm } from './SetupOverviewConfigForm.tsx';

type SetupOverviewConfig = NonNullable<GetSetupOverviewConfigByIdQuery['setupOverviewConfig']>;

export const SetupOverviewConfiguratorPage = editPage({
  title: 'Setup Configurator',
  useRecord(id) {
    const { data, isError } = useGetSetupOverviewConfigByIdQuery({ id });
    return { data: data?.setupOverviewConfig, isError };
  },
  // The same document as in the hook, requested directly. The fetcher returns a function, hence
  // the second pair of brackets.
  read: async (id) => (await fetcher(GetSetupOverviewConfigByIdDocument, { id })()).setupOverviewConfig,
  missing: 'Setup overview not found.',
  values: ({ title, rows }: SetupOverviewConfig) => ({
    title: title ?? '',
    rows: (rows ?? []).filter(notNullish).map(formRow),
  }),
  fields: <SetupOverviewConfigForm />,
  idFields: ['storedID'],
  useMutation: useUpdateSetupOverviewConfigMutation,
  // Without rows among the values, the key is left out of the record instead of being sent empty.
  // If they are there, the whole list is sent.
  variables: ({ rows, ...changes }, id) => ({ id, record: { ...changes, ...(rows && { rows: rows.map(rowInput) }) } }),
  done: 'Setup updated',
  failed: "Couldn't update Setup",
  refresh: ['GetSetupOverviewConfigList', 'GetSetupOverviewConfigById'],
  className: 'max-w-none',
});
