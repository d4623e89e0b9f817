/*
 * Checks that a remembered sum is worked out again only after a write that concerns the records
 * read for it. One remembered value lists times from an in-memory store and counts its runs, and a
 * second adds them up. The steps build on each other's records, so their order matters.
 */
import { expect, test } from 'vitest';
import { remembered } from './remembered.ts';
import { Store } from './store.ts';

test('what was worked out holds until a record is written that was read for it', () => {
  const store = new Store(':memory:');
  const put = (_id: string, fields: object) => store.transaction(() => void store.put('Lap', { _id, ...fields }));
  let count = 0;
  const timesOf = remembered((store, by, id) => {
    count++;
    return store.where('Lap', by, id).map(({ time }) => time);
  });
  // Reads no records itself, so a write to a lap has to reach it through the list of times.
  const sumOf = remembered((store, by, id) => timesOf(store, by, id).value.reduce((sum, time) => sum + time, 0));
  const sum = () => sumOf(store, 'run', 'r').value;
  put('a', { run: 'r', time: 1 });
  put('b', { run: 'other', time: 10 });
  const steps: [what: string, write: () => void, sum: number, isWorkedOut: boolean][] = [
    ['the first time', () => {}, 1, true],
    ['nothing written', () => {}, 1, false],
    ['another run', () => put('b', { run: 'other', time: 20 }), 1, false],
    ['a lap of the run', () => put('a', { run: 'r', time: 2 }), 2, true],
    ['a lap that joins it', () => put('b', { run: 'r', time: 20 }), 22, true],
    ['a lap that leaves it', () => put('a', { run: 'other', time: 2 }), 20, true],
    ['a lap deleted', () => store.transaction(() => store.remove('Lap', 'b')), 0, true],
  ];
  for (const [what, write, expected, isWorkedOut] of steps) {
    write();
    const before = count;
    expect([sum(), count > before], what).toEqual([expected, isWorkedOut]);
  }

  const fail = () =>
    store.transaction(() => {
      store.put('Lap', { _id: 'c', run: 'r', time: 5 });
      // The uncommitted lap counts at once, 0 + 5. After the throw the sum must be 0 again.
      expect(sum()).toBe(5);
      throw new Error('taken back');
    });
  expect(fail).toThrow('taken back');
  expect(sum()).toBe(0);
  store.close();
});
