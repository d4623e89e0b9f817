import { useState } from 'react';
import { useSetPasswordMutation } from '../api/generated/operations/SetPassword.ts';
import { ModalForm } from '../ui/older-form/ModalForm.tsx';
import { PasswordPolicy } from './PasswordPolicy.tsx';
import type { ProfilePerson } from './profileUpdate.ts';

const empty = { oldPassword: '', newPassword: '', confirmPassword: '' };

type ChangePasswordDialogProps = { open: boolean; setOpen: (open: boolean) => void; person: ProfilePerson };

export function ChangePasswordDialog({ open, setOpen, person }: ChangePasswordDialogProps) {
  const setPassword = useSetPasswordMutation();
  const [differs, setDiffers] = useState(false);
  const [isSound, setIsSound] = useState(false);

  async function save({ oldPassword, newPassword, confirmPassword }: typeof empty) {
    setDiffers(newPassword !== confirmPassword);
    if (newPassword !== confirmPassword) return false;
    const username = person.username ?? '';
    const answer = await setPassword.mutateAsync({ username, oldPassword, newPassword });
    if (!answer.setPassword?.success) return false;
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
        error={differs ? 'New/confirmation passwords do not match.' : setPassword.error?.message}
        setIsSound={setIsSound}
      />
    </ModalForm>
  );
}
