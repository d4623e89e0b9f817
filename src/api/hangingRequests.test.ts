import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { freeConnection, giveUpHangingRequests, givingUp } from './hangingRequests.ts';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

/** A request whose answer comes after so many seconds, or never. */
function ask(isWrite: boolean, seconds = Number.POSITIVE_INFINITY) {
  const answer = (signal: AbortSignal) =>
    new Promise<string>((resolve, reject) => {
      signal.addEventListener('abort', () => reject(signal.reason));
      if (Number.isFinite(seconds)) setTimeout(() => resolve('saved'), seconds * 1000);
    });
  const state = { now: 'under way' };
  givingUp(answer, isWrite).then(
    (text) => Object.assign(state, { now: text }),
    ({ message }: Error) => Object.assign(state, { now: message }),
  );
  return state;
}

test('after a hole in the network a lost read ends at once, and a lost write when nothing can come any more', async () => {
  const [read, write, slow] = [ask(false), ask(true), ask(true, 45)];
  await vi.advanceTimersByTimeAsync(30_000);
  const young = ask(false, 3);
  giveUpHangingRequests();
  await vi.advanceTimersByTimeAsync(10_000);
  expect([read, write, young].map(({ now }) => now)).toEqual(['The server has not answered.', 'under way', 'saved']);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(slow.now).toBe('saved');
  expect(write.now).toBe('The server has not answered. It may have saved this.');
});

test('what the browser would hold back behind lost requests is not written later without another look', async () => {
  await freeConnection();
  for (let count = 0; count < 6; count++) ask(false);
  const state = { now: 'waits' };
  freeConnection().then(
    () => Object.assign(state, { now: 'free' }),
    () => Object.assign(state, { now: 'too late' }),
  );
  await vi.advanceTimersByTimeAsync(10_000);
  expect(state.now).toBe('waits');
  giveUpHangingRequests();
  await vi.advanceTimersByTimeAsync(100);
  expect(state.now).toBe('too late');
  await freeConnection();
});
