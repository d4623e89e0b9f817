/*
 * Asks for the data of a new SSO provider in a modal form and adds it. A successful write closes
 * the dialog and refreshes both provider lists, while a failed one shows its reason above the
 * fields.
 */
import { useAddSsoProviderMutation } from '../../api/generated/operations/AddSsoProvider.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { forgottenWrite } from '../forms/forgottenWrite.ts';

const useAdd = forgottenWrite(useAddSsoProviderMutation);

/** It is a part of an address. */
const nameRule = /^[a-z0-9][a-z0-9-]*[a-z0-9]$/;

/**
 * An empty name passes here, as `required` on the field deals with it. The rule wants a letter or
 * digit at both ends, hence two characters at least: 'my-idp' passes, '-idp' and 'a' don't.
 */
const checkName = (name: unknown) =>
  !name || nameRule.test(String(name)) ? undefined : 'Allowed characters: a-z, 0-9 and -';

export function CreateSsoProviderDialog({ open, setOpen }: RowDialogProps) {
  const add = useWrite({
    useMutation: useAdd,
    // It stands above the fields.
    failed: null,
    log: 'Unable to add the SSO provider',
    refresh: ['GetSsoProviderSetupList', 'GetAvailableSsoProviders'],
  });
  return (
    <ModalForm
      title="Create SSO Provider"
      open={open}
      setOpen={setOpen}
      initialValues={{ name: '', issuerURL: '', clientID: '', clientSecret: '' }}
      onSubmit={async (provider) => {
        // Closing has to wait for the write: if it rejects, the next line is skipped and the
        // dialog stays open with the error.
        await add(provider);
        setOpen(false);
      }}
    >
      {add.error && <WarningMessage condensed text={reasonOf(add.error) || 'Unexpected error.'} />}
      <InputFormField name="name" label="Name" required validate={checkName} />
      <InputFormField name="issuerURL" label="Issuer URL" required />
      <InputFormField name="clientID" label="Client ID" required />
      <InputFormField name="clientSecret" label="Client Secret" as="password" required />
    </ModalForm>
  );
}
