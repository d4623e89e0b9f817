/*
 * Checks the order in which ownRound lets callers go on, with the first letter of each name
 * standing for the person who asks.
 */
import { expect, test } from 'vitest';
import type { Context } from './context.ts';
import { ownRound } from './in-turn.ts';

test('who asks many things at once is answered in that order, and lets others in between', async () => {
  const answered: string[] = [];
  const ask = async (name: string) => {
    await ownRound({ claims: { sub: name[0] } } as Context);
    answered.push(name);
  };
  // a1 and b1 have nothing before them and go first; a2 waits for the round of a1, and a3 for that
  // of a2.
  await Promise.all(['a1', 'a2', 'a3', 'b1'].map(ask));
  expect(answered).toEqual(['a1', 'b1', 'a2', 'a3']);
});
