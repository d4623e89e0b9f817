/*
 * Checks which names `usernameError` accepts, which it finds too short and which it refuses for
 * their characters.
 */
import { expect, test } from 'vitest';
import { usernameError } from './usernameError.ts';

test('names to sign in with', () => {
  // The second word tells the messages apart: "requires" for the length, "can" for the characters,
  // undefined for no error.
  const errorsOf = (names: string[]) => names.map((name) => usernameError(name)?.split(' ')[1]);
  expect(errorsOf(['a.b', '1ab', '_ab', 'A-b-C', 'abc_'])).toEqual(Array(5).fill(undefined));
  expect(errorsOf(['', 'ab'])).toEqual(['requires', 'requires']);
  const refused = ['a..b', 'a_-b', '.ab', 'ab.', '-ab', 'ab-', 'a b', 'a[b', 'a^b', 'a\\b', 'a`b', 'jürgen', 'abc\n'];
  expect(errorsOf(refused)).toEqual(refused.map(() => 'can'));
});
