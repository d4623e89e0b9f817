/*
 * Checks that time spent waiting for a busy machine doesn't count against a plain filter, while
 * one with 20,000 alternatives is still stopped.
 */
import { expect, test } from 'vitest';
import { filtered } from './list.ts';

/** Stands still, as on a machine that is busy with other things. */
const wait = (milliseconds: number) => void Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, milliseconds);

test('a list without patterns is filtered however long the machine takes, unless its filter has no end', () => {
  const slow = {
    _id: 'a',
    get name() {
      wait(2500);
      return 'Run';
    },
  };
  // No alternative matches 'Run', so none can end the search early.
  const choose = (filter: object) => filtered([slow], filter, [], () => undefined);
  expect(choose({ name: 'Run' })).toEqual([slow]);
  expect(() => choose({ OR: Array(20_000).fill({ name: 'Lap' }) })).toThrow('takes too long');
});
