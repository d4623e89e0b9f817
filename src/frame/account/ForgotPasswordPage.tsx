/*
 * Asks a server to mail a link for a new password, and shows the server's answer or the reason of
 * a failure below the form. The form's address becomes the program's API address before the
 * request goes out, if it differs from the one in use. `clientRoot` goes along with the email, so
 * that the link can lead back to the desktop program or to this page's host.
 */
import { useState } from 'react';
import { changeAPIAddress } from '../../api/changeAPIAddress.ts';
import { useForgotPasswordMutation } from '../../api/generated/operations/ForgotPassword.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { FormRow } from '../../ui/FormRow.tsx';
import { Input } from '../../ui/Input.tsx';
import { useGoBack } from '../../ui/useGoBack.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useAuth } from '../AuthContext.tsx';
import { config_default, isDesktopShell } from '../base/settings.ts';
import { AccountCard } from './AccountCard.tsx';
import { ServerAddressField } from './ServerAddressField.tsx';

/** The address by which the link in the server's mail leads back to this program. */
export const clientRoot = () => (isDesktopShell() ? 'velmora://' : `${location.protocol}//${location.host}`);

export function ForgotPasswordPage() {
  const goBack = useGoBack();
  const { isLoggedIn } = useAuth();
  const request = useWrite({ useMutation: useForgotPasswordMutation, failed: null });
  // Undefined until the first request, null while a new one runs, so that an old answer doesn't
  // stand beside it, then the server's text.
  const [result, setResult] = useState<string | null>();
  return (
    <AccountCard
      onSubmit={(event) => {
        event.preventDefault();
        const form = new FormData(event.currentTarget);
        // The field trims itself on blur, but Enter submits without a blur, so blanks may still be
        // there.
        const address = String(form.get('address')).trim();
        if (address !== config_default.get('api.address')) changeAPIAddress(address);
        setResult(null);
        // The empty second handler keeps a failure from becoming an unhandled rejection; the card
        // shows it from `request.error`.
        request({ email: String(form.get('email')), clientRoot: clientRoot() }).then(
          ({ forgotPassword }) => setResult(forgotPassword?.result),
          () => {},
        );
      }}
    >
      <h1 className="text-lg font-semibold text-strong">Forgot Password</h1>
      {/* Signed in, the address in use has the token that goes with it. */}
      <ServerAddressField initial={config_default.get('api.address')} readOnly={isLoggedIn} />
      <FormRow label="Email" required>
        <Input name="email" required autoComplete="email" spellCheck={false} autoFocus />
      </FormRow>
      <Button type="submit" primary isLoading={request.isPending} className="h-8">
        Request Password Reset
      </Button>
      <Button className="h-8" onClick={goBack}>
        Go Back
      </Button>
      {result && (
        <WarningMessage isFullWidth level="neutral">
          {result}
        </WarningMessage>
      )}
      {request.error && <WarningMessage isFullWidth>{reasonOf(request.error)}</WarningMessage>}
    </AccountCard>
  );
}
