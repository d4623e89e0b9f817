/*
 * Tests the subscription client against a fake WebSocket and fake time. Each `FakeSocket` adds
 * itself to `sockets`, where a test reads what the client has sent and speaks as the server;
 * `isUp` and `hole` decide how new connections fail. The client module and its state are shared by
 * the tests, so `beforeEach` signs in again to start each from a fresh connection. Calls of
 * `invalidateQueries` are counted to see when answers are asked for anew.
 */
import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { logger } from '../frame/base/log.ts';
import { config_default } from '../frame/base/settings.ts';
import type { Operation } from './operation.ts';
import { queryClient } from './queryClient.ts';

interface Sent {
  type: string;
  id?: string;
  payload?: Record<string, unknown>;
}

/** The server's end of each socket that the client has opened. */
const sockets: FakeSocket[] = [];
/**
 * While false, new sockets close with 1006 instead of opening.
 */
let isUp = true;
/** Packets vanish from this step of a connection on. */
let hole: 'opening' | 'acknowledgement' | undefined;

class FakeSocket {
  static OPEN = 1;
  static CLOSING = 2;
  readyState = 0;
  sent: Sent[] = [];
  onopen = () => {};
  onclose = (_: object) => {};
  onerror = (_: object) => {};
  onmessage = (_: { data: string }) => {};
  readonly url: string;

  constructor(url: string) {
    this.url = url;
    sockets.push(this);
    // Waits for a microtask, so that the client can set its handlers on the new socket first.
    queueMicrotask(() => {
      if (!isUp) return this.close(1006);
      if (hole === 'opening') return;
      this.readyState = 1;
      this.onopen();
    });
  }
  send(text: string) {
    const message: Sent = JSON.parse(text);
    this.sent.push(message);
    // Only `connection_init` gets an answer, and none while there is a hole. A ping is recorded
    // but never answered, which the last test relies on.
    if (message.type === 'connection_init' && !hole) queueMicrotask(() => this.say({ type: 'connection_ack' }));
  }
  say = (message: object) => this.onmessage({ data: JSON.stringify(message) });
  /**
   * Tells the client at once, whichever side closes. 1006 stands for a connection that broke
   * without a closing handshake.
   */
  close(code = 1000) {
    this.readyState = 3;
    this.onclose({ code, reason: '' });
  }
  get subscribed() {
    return this.sent.filter(({ type }) => type === 'subscribe');
  }
}

/**
 * Runs what is due and pending microtasks without moving the clock on.
 */
const tick = () => vi.advanceTimersByTimeAsync(0);
const query = 'subscription { lap }' as Operation<{ lap: number }, Record<string, never>>;
vi.spyOn(logger, 'log').mockReturnValue();
const refetch = vi.spyOn(queryClient, 'invalidateQueries').mockResolvedValue();
let client: typeof import('./subscriptions.ts');

beforeAll(async () => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', FakeSocket);
  config_default.set('api.address', 'http://team.com');
  // Imported only now, so that the module finds the fake timers, the fake socket and the address
  // when it loads.
  client = await import('./subscriptions.ts');
});
beforeEach(async () => {
  isUp = true;
  config_default.set('security.jwt', 'ann');
  client.reinitializeSubscriptionClient();
  await tick();
  // Comes last, so that requests caused by this fresh connection don't count in the test.
  refetch.mockClear();
});
afterAll(() => vi.useRealTimers());

// Before any connection was lost
test('on a slow line the first answers show, and are asked for once more when the first connection stands', async () => {
  // Lets the real method run for this test. It is taken from the prototype because the spy has
  // replaced the one on `queryClient`.
  refetch.mockImplementation((...given) => QueryClient.prototype.invalidateQueries.apply(queryClient, given));
  client.reinitializeSubscriptionClient();
  let value = 0;
  const shown: unknown[] = [];
  const stop = new QueryObserver(queryClient, {
    queryKey: ['slow'],
    queryFn: async () => {
      const now = ++value;
      await new Promise((resolve) => setTimeout(resolve, 3000));
      return now;
    },
  }).subscribe(({ data }) => shown.at(-1) !== data && shown.push(data));
  // An answer takes 3 s, so 12 s would leave room for four in a row. [1, 2] means that the first
  // was shown and just one more followed.
  await vi.advanceTimersByTimeAsync(12_000);
  expect(shown).toEqual([1, 2]);
  stop();
  refetch.mockResolvedValue();
});

test('signed in, one socket stands with the token of the moment, and listeners move along', async () => {
  const { result, unmount } = renderHook(() =>
    client.useSubscription({ query }, (before: number | undefined, { lap }) => (before ?? 0) + lap),
  );
  await tick();
  const first = sockets.at(-1) as FakeSocket;
  expect(first.sent[0].payload).toEqual({ authorization: 'ann' });
  const say = (socket: FakeSocket, lap: number) =>
    socket.say({ type: 'next', id: socket.subscribed[0].id, payload: { data: { lap } } });
  act(() => {
    say(first, 2);
    say(first, 3);
  });
  // The reducer adds up the laps: 0 + 2 + 3.
  expect(result.current[0].data).toBe(5);

  config_default.set('security.jwt', 'ben');
  client.reinitializeSubscriptionClient();
  await tick();
  const second = sockets.at(-1) as FakeSocket;
  // The old socket is closed (3), the new one carries the new token, and the hook's subscription
  // was made there once.
  expect([first.readyState, second.sent[0].payload, second.subscribed.length]).toEqual([
    3,
    { authorization: 'ben' },
    1,
  ]);

  unmount();
  await tick();
  // Unmounting ends the subscription, but the socket stays open (1).
  expect([second.sent.at(-1)?.type, second.readyState]).toEqual(['complete', 1]);
});

test('after a break the wait grows, an answer of the server ends it, and all answers are asked for anew', async () => {
  const count = () => sockets.length;
  isUp = false;
  sockets.at(-1)?.close(1006);
  const before = count();
  // The waits are 1, 4 and 9 s. Each is checked 10 ms before its end, when no new socket may exist
  // yet, and at its end.
  for (const [i, seconds] of [1, 4, 9].entries()) {
    await vi.advanceTimersByTimeAsync(seconds * 1000 - 10);
    expect(count()).toBe(before + i);
    await vi.advanceTimersByTimeAsync(10);
    expect(count()).toBe(before + i + 1);
  }
  isUp = true;
  client.reconnectNow();
  await tick();
  // Three failed tries and the one by `reconnectNow`, which doesn't sit out the next wait. Only
  // the successful one asks for the answers anew.
  expect([count(), refetch.mock.calls.length]).toEqual([before + 4, 1]);
});

test('a subscription that the server ends begins anew', async () => {
  const next = vi.fn();
  const { unsubscribe } = client.subscriptionClient.subscription(query).subscribe(next);
  await tick();
  const socket = sockets.at(-1) as FakeSocket;
  socket.say({ type: 'complete', id: socket.subscribed[0].id });
  await vi.advanceTimersByTimeAsync(1000);
  // The second subscribe goes over the same socket, which has stayed open.
  expect(socket.subscribed).toHaveLength(2);
  unsubscribe();
  // Long enough for any further attempt to show: after `unsubscribe` there is none.
  await vi.advanceTimersByTimeAsync(100_000);
  expect(socket.subscribed).toHaveLength(2);
});

test.each(['opening', 'acknowledgement'] as const)(
  'a connection begun in a network hole is given up (%s)',
  async (step) => {
    hole = step;
    sockets.at(-1)?.close(1006);
    // The first wait after a break is 1 s, so the socket that falls into the hole exists now.
    await vi.advanceTimersByTimeAsync(1000);
    const lost = sockets.at(-1) as FakeSocket;
    await vi.advanceTimersByTimeAsync(10_000);
    expect(lost.readyState).toBe(3);
    hole = undefined;
    // The second wait is 4 s, here with 100 ms to spare.
    await vi.advanceTimersByTimeAsync(4100);
    expect(sockets.at(-1)?.sent[0].type).toBe('connection_init');
    expect(refetch).toHaveBeenCalledTimes(1);
  },
);

test('a connection that has fallen silent is given up', async () => {
  const socket = sockets.at(-1) as FakeSocket;
  // Nothing arrives in these 15 s, not even a reply to the ping, so the client closes the socket
  // itself.
  await vi.advanceTimersByTimeAsync(15_000);
  expect([socket.sent.at(-1)?.type, socket.readyState]).toEqual(['ping', 3]);
});
