/*
 * Checks on a faked clock when a request is given up, asked again or left alone. A request here is
 * a promise that settles by a timer or by its abort signal; the tests move the clock and then look
 * at what became of it. The requests under way stand in one map of the module, which the tests
 * share, so each test lets its own end before it is over.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { freeConnection, giveUpHangingRequests, givingUp, NoAnswer } from './hangingRequests.ts';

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
      // A fetch rejects when its signal aborts. Without this line giving up would show nowhere,
      // for the promise would hang on.
      signal.addEventListener('abort', () => reject(signal.reason));
      if (Number.isFinite(seconds)) setTimeout(() => resolve('saved'), seconds * 1000);
    });
  const state = { now: 'under way' };
  // Both outcomes are taken at once, so that a rejection while the clock moves is not an unhandled
  // one.
  givingUp(answer, isWrite).then(
    (text) => Object.assign(state, { now: text }),
    ({ message }: Error) => Object.assign(state, { now: message }),
  );
  return state;
}

test('after a hole in the network a lost read ends at once, and a lost write when nothing can come any more', async () => {
  const [read, write, slow] = [ask(false), ask(true), ask(true, 45)];
  // The read is sent anew after 20 seconds, so its second try is 10 seconds old here, beyond the 5
  // after which an answer is late.
  await vi.advanceTimersByTimeAsync(30_000);
  const young = ask(false, 3);
  giveUpHangingRequests();
  await vi.advanceTimersByTimeAsync(10_000);
  expect([read, write, young].map(({ now }) => now)).toEqual(['The server has not answered.', 'under way', 'saved']);
  // The write has 20 seconds from the call, until second 50. The slow one answers at 45, before
  // its turn comes.
  await vi.advanceTimersByTimeAsync(20_000);
  expect(slow.now).toBe('saved');
  expect(write.now).toBe('The server has not answered. It may have saved this.');
});

test('a read whose answer does not begin is asked again, ever more patiently, and one that has begun is left alone', async () => {
  const sent: number[] = [];
  const start = performance.now();
  const dead = givingUp((signal) => {
    sent.push((performance.now() - start) / 1000);
    return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
  }, false);
  const failed = dead.catch((error) => error);
  const long = givingUp(async (signal, begins) => {
    begins();
    await new Promise((resolve) => setTimeout(resolve, 100_000));
    return signal.aborted;
  }, false);
  await vi.advanceTimersByTimeAsync(300_000);
  // The patience doubles from 20 to 40, 80 and 160 seconds, so the fourth and last try ends at
  // 300, just where the clock stops.
  expect(sent).toEqual([0, 20, 60, 140]);
  expect(await failed).toBeInstanceOf(NoAnswer);
  expect(await long).toBe(false);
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
  // The wait looks again every 50 milliseconds, so 100 are enough to notice the free places. By
  // then it has lasted over the one second allowed.
  await vi.advanceTimersByTimeAsync(100);
  expect(state.now).toBe('too late');
  await freeConnection();
});
