import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { ResetPasswordDocument } from '../../api/generated/operations/ResetPassword.ts';
import type { ResetPasswordMutation } from '../../api/generated/types.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { PasswordResetModal } from './PasswordResetModal.tsx';

/** Gives a person a new password, which is shown once. */
export function PasswordReset({ username }: { username: string }) {
  const [newPassword, setNewPassword] = useState<string>();
  const [isRunning, setRunning] = useState(false);

  async function reset() {
    setRunning(true);
    try {
      // Not by the hook: that would keep the answer, and with it the password, in the cache of mutations.
      const answer = await fetcher<ResetPasswordMutation>(ResetPasswordDocument, { username })();
      setNewPassword(answer.resetPassword?.password ?? undefined);
    } catch {
      showErrorNotification('Unable to reset the password');
    } finally {
      setRunning(false);
    }
  }

  return (
    <>
      <Button isLoading={isRunning} disabled={isRunning} onClick={reset}>
        Reset Password
      </Button>
      {newPassword && (
        <PasswordResetModal
          open
          setOpen={() => setNewPassword(undefined)}
          username={username}
          newPassword={newPassword}
        />
      )}
    </>
  );
}
