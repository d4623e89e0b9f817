import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { ResetPasswordDocument } from '../../api/generated/operations/ResetPassword.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { PasswordResetModal } from './PasswordResetModal.tsx';

/** Gives a person a new password, which is shown once. */
export function PasswordReset({ username }: { username: string }) {
  const [newPassword, setNewPassword] = useState<string>();
  const reset = useWrite({
    // Answers nothing, since the cache of mutations would keep the password with the answer.
    useMutation: inSteps(async () => {
      const answer = await fetcher(ResetPasswordDocument, { username })();
      setNewPassword(answer.resetPassword?.password ?? undefined);
    }),
    failed: 'Unable to reset the password',
  });

  return (
    <>
      <Button isLoading={reset.isPending} disabled={reset.isPending} onClick={() => reset.start(undefined)}>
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
