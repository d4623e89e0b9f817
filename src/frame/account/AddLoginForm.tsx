/*
 * Collects an address, a username and a password, signs in with them and hands the resulting login
 * to its parent. The inputs keep their own values, which are read from the form on submit, while
 * the sign-in mutation supplies the loading state and the error.
 */
import { Button } from '../../ui/Button.tsx';
import { FormRow } from '../../ui/FormRow.tsx';
import { Input } from '../../ui/Input.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import type { StoredLogin } from '../storedLogins.ts';
import { useSignIn } from '../useSignIn.ts';
import { ServerAddressField } from './ServerAddressField.tsx';

type AddLoginFormProps = { initial: Partial<StoredLogin>; add: (login: StoredLogin) => void };

/** Signs in to a further server, which is then the one in use. */
export function AddLoginForm({ initial, add }: AddLoginFormProps) {
  const signIn = useSignIn();
  return (
    <form
      className="flex flex-col gap-4 p-4"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load a new page.
        event.preventDefault();
        const form = new FormData(event.currentTarget);
        // Fields are found by their name attribute; a missing one would arrive as the text 'null'.
        const [address, username, password] = ['address', 'username', 'password'].map((name) => String(form.get(name)));
        const serverAddress = address.trim();
        signIn.mutate({
          address: serverAddress,
          username,
          password,
          // The stored login gets the token, not the password, and the same trimmed address that
          // was signed in to.
          onSignedIn: (token) => add({ serverAddress, username, token }),
        });
      }}
    >
      <ServerAddressField advises autoFocus={!initial.username} initial={initial.serverAddress} />
      <FormRow label="Username" required>
        <Input name="username" required autoComplete="off" spellCheck={false} defaultValue={initial.username} />
      </FormRow>
      <FormRow label="Password" required>
        <Input name="password" type="password" required autoComplete="off" autoFocus={!!initial.username} />
      </FormRow>
      <Button type="submit" primary isLoading={signIn.isPending}>
        Login
      </Button>
      {signIn.error && (
        <WarningMessage isFullWidth condensed>
          {signIn.error.message}
        </WarningMessage>
      )}
    </form>
  );
}
