import { expect, test } from 'vitest';
import { filtered } from './list.ts';

/** Stands still, as on a machine that is busy with other things. */
const wait = (milliseconds: number) => void Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, milliseconds);

test('a list without patterns is filtered however long the machine takes', () => {
  const slow = {
    _id: 'a',
    get name() {
      wait(2500);
      return 'Run';
    },
  };
  expect(filtered([slow], { name: 'Run' }, [], () => undefined)).toEqual([slow]);
});
