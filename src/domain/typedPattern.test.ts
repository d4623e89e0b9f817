/*
 * Checks which texts typedPattern accepts, that costly patterns finish, and that its answers agree
 * with the built-in RegExp.
 */
import { expect, test } from 'vitest';
import { tryCases } from '../../tools/random.ts';
import { typedPattern } from './typedPattern.ts';

// The anchors bind to the outer choices: "front|rear" becomes "^front|rear$", so "frontLeft" and
// "x-rear" both match.
test.each([
  ['aCamber', ['aCamber'], ['aCamberFL', 'xaCamber', '']],
  ['front.*', ['front', 'frontLeft'], ['rear']],
  ['front|rear', ['frontLeft', 'x-rear'], ['Xfront']],
  ['(?!rear).*', ['front', ''], ['rearLeft']],
  ['a{2,3}', ['aa', 'aaa'], ['a', 'aaaa']],
  ['mBallast[1-3]\\d?', ['mBallast2', 'mBallast35'], ['mBallast4']],
  // What can't be read means itself.
  ['Brake duct (left', ['Brake duct (left'], ['Brake duct']],
  ['(a)\\1', ['(a)\\1'], ['aa']],
])('%s', (pattern, matching, others) => {
  expect(matching.filter(typedPattern(pattern))).toEqual(matching);
  expect(others.filter(typedPattern(pattern))).toEqual([]);
});

test('no pattern hangs the page', () => {
  // The final "!" makes the repeated groups fail only at the end, where a backtracking matcher
  // would retry every way of splitting the 80 letters.
  const text = `${'a'.repeat(80)}!`;
  for (const pattern of [
    '(a+)+',
    '(a|a)*',
    '(.*)*(.*)*(.*)*x',
    '(a?){90}a{90}',
    '((a*)*)*b',
    '(?=(a+)+b).*',
    'a{999999999}',
  ])
    expect(typedPattern(pattern)(text), pattern).toBe(false);
});

test('it decides as the language itself does', () =>
  tryCases(2000, ({ text }) => {
    const pieces = [
      'a',
      'b',
      '.',
      '*',
      '+',
      '?',
      '|',
      '(',
      ')',
      '(?:',
      '(?!',
      '(?=',
      '[ab]',
      '[^a]',
      '^',
      '$',
      '{2}',
      '{0,2}',
      '\\b',
      '\\w',
    ];
    const source = text(pieces, 8);
    const tested = text(['a', 'b', ' '], 5);
    // Random pieces often form no valid expression. RegExp then throws and this comparison stays,
    // which is also what typedPattern falls back to.
    let expected = tested === source;
    try {
      expected = new RegExp(`^${source}$`).test(tested);
    } catch {}
    expect(typedPattern(source)(tested), `${source} on "${tested}"`).toBe(expected);
  }));
