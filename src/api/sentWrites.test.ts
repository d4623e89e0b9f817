/*
 * Checks which presses count as the same write, by the id and date that reach a stubbed `fetch`.
 * The stub records each body with variables and fails on demand, while `fetcher` and `pressable`
 * run for real.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fetcher } from './fetcher.ts';
import type { AnyOperation } from './operation.ts';
import { pressable } from './sentWrites.ts';

let sent: { date: string; note: string; writeID: string }[];
let isLost: boolean;

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  sent = [];
  isLost = false;
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { variables, extensions } = JSON.parse(body);
    if (variables) sent.push({ ...variables, ...extensions });
    if (isLost) throw new TypeError('Failed to fetch');
    return Response.json({ data: { a: 1 }, extensions: { takesWriteIDs: true } });
  });
  // Until an answer has offered `takesWriteIDs`, bodies go out without a `writeID` and there would
  // be nothing to compare.
  await fetcher('query A { a }' as AnyOperation)();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('after a lost answer the same once more is the same write, and all else is another one', async () => {
  const press = pressable();
  const send = async (note: string, answerIsLost = false) => {
    isLost = answerIsLost;
    // Each press gets a date a minute later, so equal dates below show that the first variables
    // were sent again.
    vi.advanceTimersByTime(60_000);
    // As dialogs do it that have no date.
    const values = { date: new Date().toISOString(), note };
    await press(values, (variables) => fetcher('mutation A { a }' as AnyOperation, variables)()).catch(() => {});
    return sent.at(-1);
  };
  const first = await send('new disc', true);
  expect(await send('new disc', true)).toEqual(first);
  expect(await send('new disc')).toEqual(first);
  const second = await send('new disc');
  expect(second?.writeID).not.toBe(first?.writeID);
  expect(second?.date).not.toBe(first?.date);

  // The press with another text makes `pressable` forget the lost one, so even the same text is
  // then a new write.
  const third = await send('new pads', true);
  expect((await send('new pads, too'))?.writeID).not.toBe(third?.writeID);
  expect((await send('new pads'))?.writeID).not.toBe(third?.writeID);
});
