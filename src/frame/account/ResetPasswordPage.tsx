/*
 * Sets a new password with the token from the route, then leads to the login page. Both entries
 * are kept in state, not read at submit, because they are compared on every render. A mismatch
 * shows a message and makes submitting do nothing; a refused change leaves the person on the form
 * with the reason.
 */
import { useState } from 'react';
import { useNavigate, useParams } from 'react-router';
import { useSelfResetPasswordMutation } from '../../api/generated/operations/SelfResetPassword.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { FormRow } from '../../ui/FormRow.tsx';
import { Input } from '../../ui/Input.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { authPaths } from '../base/paths.ts';
import { AccountCard } from './AccountCard.tsx';

/** Where the link of the reset mail leads. */
export function ResetPasswordPage() {
  // A route without a token gives an empty string, which is sent as it is, and the server's answer
  // decides.
  const { token = '' } = useParams();
  const navigate = useNavigate();
  const [newPassword, setNewPassword] = useState('');
  const [confirmation, setConfirmation] = useState('');
  const reset = useWrite({ useMutation: useSelfResetPasswordMutation, failed: null });
  // Two empty fields are equal, so no message greets the person; `required` stops that submit.
  // With "abc" above and "ab" below it is true, so the message already shows while the second
  // entry is being typed.
  const differs = newPassword !== confirmation;
  return (
    <AccountCard
      onSubmit={(event) => {
        event.preventDefault();
        // The button stays enabled while the entries differ, so this check is what holds the
        // request back. The empty rejection handler leaves the failure to `reset.error`, which is
        // shown below.
        if (!differs)
          reset({ token, newPassword }).then(
            () => navigate(authPaths.getLoginPath()),
            () => {},
          );
      }}
    >
      <h1 className="text-lg font-semibold text-strong">Reset Password</h1>
      <FormRow label="New password" required>
        <Input
          type="password"
          required
          autoComplete="new-password"
          autoFocus
          value={newPassword}
          onChange={(event) => setNewPassword(event.target.value)}
        />
      </FormRow>
      <FormRow label="Confirm password" required>
        <Input
          type="password"
          required
          autoComplete="new-password"
          value={confirmation}
          onChange={(event) => setConfirmation(event.target.value)}
        />
      </FormRow>
      <Button type="submit" primary isLoading={reset.isPending} className="h-8">
        Change Password
      </Button>
      {differs && (
        <WarningMessage isFullWidth condensed>
          Passwords do not match!
        </WarningMessage>
      )}
      {reset.error && (
        <WarningMessage isFullWidth condensed>
          {reasonOf(reset.error) || 'The password was not changed.'}
        </WarningMessage>
      )}
    </AccountCard>
  );
}
