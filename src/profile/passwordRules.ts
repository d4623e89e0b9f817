/**
 * Lists the rules for a new password as data, each with its text and a check, so that a form can
 * show and test them one by one. The checks are pure and see the old password and the email as
 * well.
 */
type Passwords = { oldPassword: string; newPassword: string; email?: string | null };
type PasswordRule = {
  text: string;
  /** The client insists on it; on the others the server decides. */
  isRequired?: boolean;
  holds: (passwords: Passwords) => boolean;
};

/**
 * `Abcdef1!` has exactly eight characters and meets all five required rules. With no email given,
 * the email rule holds for any password.
 */
export const passwordRules: PasswordRule[] = [
  { text: 'Must have at least 8 characters', isRequired: true, holds: ({ newPassword }) => newPassword.length >= 8 },
  {
    text: 'Must have at least one uppercase letter',
    isRequired: true,
    holds: ({ newPassword }) => /[A-Z]/.test(newPassword),
  },
  {
    text: 'Must have at least one lowercase letter',
    isRequired: true,
    holds: ({ newPassword }) => /[a-z]/.test(newPassword),
  },
  { text: 'Must have at least one number', isRequired: true, holds: ({ newPassword }) => /[0-9]/.test(newPassword) },
  {
    text: "Must have at least one nonalphanumeric character eg (! @ # $ % ^ & * ( ) _ + - = [ ] | ')",
    isRequired: true,
    // Anything outside ASCII letters and digits counts, so a space or an accented letter passes
    // too.
    holds: ({ newPassword }) => /[^A-Za-z0-9]/.test(newPassword),
  },
  {
    text: "Can't be the same as previous password",
    holds: ({ newPassword, oldPassword }) => newPassword !== oldPassword,
  },
  { text: "Can't be your email address", holds: ({ newPassword, email }) => newPassword !== email },
];
