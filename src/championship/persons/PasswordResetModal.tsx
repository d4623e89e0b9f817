/*
 * Shows a person's new password in a dialog, hidden behind dots until it is asked for, with a
 * button that copies it. The password arrives as a property and is kept by the parent; closing
 * merely tells the parent, which drops it. Whether it is readable is the only state here.
 */
import { useState } from 'react';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { Button, IconButton } from '../../ui/Button.tsx';
import { DialogShell } from '../../ui/dialog/DialogShell.tsx';
import { Copy, Eye, EyeOff } from '../../ui/icons.ts';

type PasswordResetModalProps = {
  open: boolean;
  setOpen: (open: boolean) => void;
  username: string;
  newPassword: string;
};

/** Shows a new password once: when this closes, nobody can read it any more. */
export function PasswordResetModal({ open, setOpen, username, newPassword }: PasswordResetModalProps) {
  // While this is false, twelve dots stand in for the password whatever its length, so they don't
  // tell how long it is.
  const [isShown, setShown] = useState(false);
  const close = () => setOpen(false);
  // Copies the password itself, not the text on show, so it works while the dots are there.
  async function copy() {
    try {
      // Where the browser offers no clipboard, this access throws within the `try`, so that case
      // and a refused write both end in the `catch`.
      await navigator.clipboard.writeText(newPassword);
      // Reached only after the write has succeeded, so the notice never appears for a copy that
      // failed.
      showSuccessNotification('Password copied');
    } catch {
      // Without a secure connection the browser has no clipboard: then it is copied by hand.
      setShown(true);
    }
  }
  // `select-all` makes one click select the whole text. Selecting by hand yields the password only
  // once it is shown, which is why a failed copy reveals it.
  return (
    <DialogShell
      open={open}
      title="Password Reset"
      isQuestion
      onCloseRequest={close}
      closeButton={{ onClick: close, testId: 'close-modal-button' }}
      className="w-100"
      footer={
        <>
          <Button primary icon={Copy} onClick={copy}>
            Copy to clipboard
          </Button>
          <Button onClick={close}>Close</Button>
        </>
      }
    >
      <p className="font-semibold text-strong">Password has been reset.</p>
      <p className="mt-2">
        The password for <code className="font-mono text-strong">{username}</code> is now
      </p>
      <div className="mt-2 flex h-8 items-center justify-between rounded-sm border border-line bg-surface pr-1 pl-2">
        <code className="font-mono text-strong select-all">{isShown ? newPassword : '•'.repeat(12)}</code>
        <IconButton
          icon={isShown ? EyeOff : Eye}
          label={isShown ? 'Hide the password' : 'Show the password'}
          onClick={() => setShown(!isShown)}
        />
      </div>
    </DialogShell>
  );
}
