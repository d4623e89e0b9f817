/*
 * Runs the dialog in which a person sets a new password. `PasswordPolicy` draws the fields and
 * reports whether the rules are met, which unlocks saving; whether the two new entries agree is
 * checked only on submitting.
 */
import { useState } from 'react';
import { useSetPasswordMutation } from '../api/generated/operations/SetPassword.ts';
import { reasonOf } from '../api/reasonOf.ts';
import { useWrite } from '../api/useWrite.ts';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import { PasswordPolicy } from './PasswordPolicy.tsx';
import type { ProfilePerson } from './profileUpdate.ts';

const empty = { oldPassword: '', newPassword: '', confirmPassword: '' };

type ChangePasswordDialogProps = { open: boolean; setOpen: (open: boolean) => void; person: ProfilePerson };

export function ChangePasswordDialog({ open, setOpen, person }: ChangePasswordDialogProps) {
  const setPassword = useWrite({ useMutation: useSetPasswordMutation, failed: null });
  const { error } = setPassword;
  const [differs, setDiffers] = useState(false);
  // False until `PasswordPolicy` has reported, so saving starts out disabled.
  const [isSound, setIsSound] = useState(false);

  async function save({ oldPassword, newPassword, confirmPassword }: typeof empty) {
    // Set on each attempt, so a message about differing entries goes away with the next matching
    // one. The next line compares again, because the new state is not visible before the next
    // render.
    setDiffers(newPassword !== confirmPassword);
    if (newPassword !== confirmPassword) return false;
    const username = person.username ?? '';
    // If this rejects, the closing below is not reached and the dialog stays open. Its error text
    // is the server's reason where there is one, and differing entries take precedence over it.
    await setPassword({ username, oldPassword, newPassword });
    setOpen(false);
  }
  return (
    <ModalForm
      title="Change password"
      open={open}
      setOpen={setOpen}
      initialValues={empty}
      onSubmit={save}
      disableSave={!isSound}
      modalClassNames="w-120"
    >
      <PasswordPolicy
        person={person}
        error={
          differs
            ? 'New/confirmation passwords do not match.'
            : error && (reasonOf(error) || 'The password was not changed.')
        }
        setIsSound={setIsSound}
      />
    </ModalForm>
  );
}
