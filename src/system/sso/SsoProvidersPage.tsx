/*
 * Lists the configured SSO providers in a table and lets admins add and delete them. The rows come
 * from one query, whose answer is reduced to a plain list before the table sees it. Adding and
 * deleting both name that query for a refresh, which is how a change reaches the table.
 */
import { useGetSsoProviderSetupListQuery } from '../../api/generated/operations/GetSsoProviderSetupList.ts';
import { useRemoveSsoProviderMutation } from '../../api/generated/operations/RemoveSsoProvider.ts';
import type { GetSsoProviderSetupListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { RecordTable } from '../../records/RecordTable.tsx';
import { CreateSsoProviderDialog } from './CreateSsoProviderDialog.tsx';

/**
 * A missing list becomes an empty one and null entries drop out, so the row type derived from the
 * result has no null in it.
 */
const itemsOf = ({ ssoProviders }: GetSsoProviderSetupListQuery) => (ssoProviders ?? []).filter(notNullish);
type Provider = ReturnType<typeof itemsOf>[number];

/**
 * The row to delete supplies the name for the question and for the message afterwards. The second
 * query to refresh isn't used on this page; the dialog for adding names the same pair.
 */
const DeleteSsoProviderDialog = deleteConfirmation<Provider>({
  title: 'Delete Confirmation',
  button: 'Delete SSO Provider',
  question: ({ name }) => (
    <>
      <p>Are you sure you wish to delete provider'{name}'?</p>
      <p className="mt-2">
        References on user objects will not be deleted. If you want to setup this provider again make sure to use the
        same name to reuse them.
      </p>
    </>
  ),
  useMutation: useRemoveSsoProviderMutation,
  done: ({ name }) => `Provider: ${name} has been deleted`,
  failed: 'Unable to delete the SSO provider',
  refresh: ['GetSsoProviderSetupList', 'GetAvailableSsoProviders'],
});

const columns = [
  { field: 'name' as const, sortable: false, width: 200 },
  { field: 'issuerURL' as const, sortable: false, flex: 1 },
  { field: 'clientID' as const, sortable: false, width: 240 },
];

/** Through whom people can sign in besides a password. */
export function SsoProvidersPage() {
  const { data, isLoading, error } = useGetSsoProviderSetupListQuery(undefined, { select: itemsOf });
  // For anyone else the spread below is of `false`, which adds no props: the table then gets
  // neither the text for adding nor the two dialogs.
  const isAdmin = hasRequiredRoles(['ADMIN']);
  return (
    <RecordPage title="SSO Providers">
      <RecordTable<Provider>
        rows={{ data, isLoading, error }}
        columns={columns}
        emptyText="No SSO Providers configured"
        element={
          <p className="min-w-64 flex-1 text-muted">
            Due to the way SSO providers and handled, updating SSO providers is not supported. Please remove and re-add
            sso providers.
          </p>
        }
        {...(isAdmin && {
          addText: 'Add SSO Provider',
          AddModal: CreateSsoProviderDialog,
          DeleteConfirmation: DeleteSsoProviderDialog,
        })}
      />
    </RecordPage>
  );
}
