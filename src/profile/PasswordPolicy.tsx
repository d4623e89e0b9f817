/*
 * Draws the password fields together with a list of rules that is checked anew as the person
 * types. The outcome goes up to the dialog through `setIsSound`, while the error text comes down
 * from it.
 */
import { useEffect } from 'react';
import { cn } from '../ui/cn.ts';
import { Check, X } from '../ui/icons.ts';
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../ui/stateful-form/StatefulForm.tsx';
import { passwordRules } from './passwordRules.ts';
import type { ProfilePerson } from './profileUpdate.ts';

type PasswordPolicyProps = { person: ProfilePerson; error?: string; setIsSound: (isSound: boolean) => void };

/** The three fields, and beside them what a good password needs. */
export function PasswordPolicy({ person, error, setIsSound }: PasswordPolicyProps) {
  const { value: oldPassword } = useStatefulField('oldPassword');
  const { value: newPassword } = useStatefulField('newPassword');
  // Each rule is given the old password and the email as well as the new password, so it can
  // compare them. The confirmation is not among them.
  const lines = passwordRules.map((rule) => ({
    ...rule,
    isMet: rule.holds({ oldPassword, newPassword, email: person.email }),
  }));
  // An optional rule that is not met shows its cross but does not keep the person from saving.
  const isSound = lines.every(({ isRequired, isMet }) => !isRequired || isMet);
  // Reported in an effect, since a component must not set its parent's state while it renders.
  // `setIsSound` should stay the same function between renders, or the effect would run after each
  // of them.
  useEffect(() => setIsSound(isSound), [isSound, setIsSound]);
  return (
    <>
      <InputFormField as="password" name="oldPassword" label="Old Password" required />
      <h3 className="mt-2 font-semibold text-strong">Password Policy</h3>
      <ul className="mb-2 text-xs">
        {lines.map(({ text, isMet }) => {
          // Icon and colour alone would tell a screen reader nothing, so the icon's label says
          // whether the rule is met.
          const Icon = isMet ? Check : X;
          return (
            <li key={text} className={cn('flex items-center gap-1.5 py-0.5', isMet ? 'text-success' : 'text-error')}>
              <Icon size={12} className="shrink-0" aria-label={isMet ? 'Met:' : 'Not met:'} />
              {text}
            </li>
          );
        })}
      </ul>
      <InputFormField as="password" name="newPassword" label="New Password" required />
      <InputFormField as="password" name="confirmPassword" label="Confirm New Password" required />
      {error && (
        <p role="alert" className="text-error">
          {error}
        </p>
      )}
    </>
  );
}
