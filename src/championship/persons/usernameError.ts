/** Letters, digits and "_", which single signs ". _ -" may join; no sign beside another one. */
const allowed = /^(?!.*[._-]{2})\w[\w.-]*(?<![.-])$/;

/** What is wrong with a name to sign in with, if anything. */
export function usernameError(name: unknown): string | undefined {
  if (typeof name !== 'string' || name.length < 3) return 'Username requires 3 or more characters';
  if (!allowed.test(name)) return 'Username can only consist of alpha-numerical characters and . _ - ';
}
