/*
 * Asks for confirmation, requests a new password and hands it to a dialog that shows it. The
 * password passes from the request into local state, not through the result of the write, and that
 * state decides whether the second dialog is there.
 */
import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { ResetPasswordDocument } from '../../api/generated/operations/ResetPassword.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { PasswordResetModal } from './PasswordResetModal.tsx';

/** Gives a person a new password, which is shown once. */
export function PasswordReset({ username }: { username: string }) {
  // Undefined means that there is nothing to show; closing the dialog sets it back to that.
  const [newPassword, setNewPassword] = useState<string>();
  const reset = useWrite({
    // Answers nothing, since the cache of mutations would keep the password with the answer.
    useMutation: inSteps(async () => {
      const answer = await fetcher(ResetPasswordDocument, { username })();
      // An answer without a password becomes undefined, so no dialog opens for it.
      setNewPassword(answer.resetPassword?.password ?? undefined);
    }),
    failed: 'Unable to reset the password',
  });

  // The question closes only when the write succeeds. On failure it stays open for another try,
  // and the empty handler keeps the rejection from going unhandled.
  const asking = useDialog(({ open, setOpen }) => (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Reset Password"
      onConfirm={() =>
        reset(undefined).then(
          () => setOpen(false),
          () => {},
        )
      }
    >
      <b>Are you sure you want to reset the password of {username}?</b>
      <p>The old one ends at once, and with it the work on all devices that are signed in with it.</p>
    </ModalConfirm>
  ));

  // The dialog is mounted only while there is a password, so each new one starts with fresh state
  // and is hidden at first.
  return (
    <>
      <Button onClick={asking.open}>Reset Password</Button>
      {asking.dialog}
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
