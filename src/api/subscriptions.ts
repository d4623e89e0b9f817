import type { Query } from '@tanstack/react-query';
import { type Client, createClient } from 'graphql-ws';
import { useEffect, useRef, useState } from 'react';
import { logger } from '../frame/base/log.ts';
import { setConnection } from './connection.ts';
import { getAccess, isTakenOver } from './endpoints.ts';
import { giveUpHangingRequests } from './hangingRequests.ts';
import type { Given, Operation, WithVariables } from './operation.ts';
import { queryClient } from './queryClient.ts';

/** Milliseconds in which the server has to answer a ping. */
const PATIENCE = 5_000;
/** Milliseconds that a new connection may take, until the server has said yes. Where packets vanish, nobody says no. */
const OPENING = 10_000;

/** Milliseconds for which the server counts as in reach after it was heard. */
const JUST_NOW = 1_000;

const waitBefore = (retries: number) => Math.min((retries + 1) ** 2 * 1000, 60_000);

interface Message<Data> {
  data?: Data;
  error?: unknown;
}

interface Subscriber {
  query: string;
  variables?: Record<string, unknown>;
  next: (message: Message<never>) => void;
  /** Leaves the current socket. */
  leave: () => void;
}

const subscribers = new Set<Subscriber>();
let wasClosed = false;
let endWait = () => {};
/** The open connection of the socket. */
let line: WebSocket | undefined;
let heardAt = Number.NEGATIVE_INFINITY;
/** Who waits until the server is heard. */
const waiting = new Set<() => void>();
let isLeaving = false;
/** None once somebody else has signed in in another window. */
let socket: Client | undefined = buildSocketClient();

/**
 * Asks again for all that was asked so far. What is still on its way comes first, or a slow line would begin anew with it;
 * after a break it may be lost, and waits only for those who have nothing else to show.
 */
function readAgain() {
  const isOnItsWay = ({ state }: Query) => !wasClosed || state.data === undefined;
  const late = queryClient.getQueryCache().findAll({ fetchStatus: 'fetching', predicate: isOnItsWay });
  void queryClient.invalidateQueries(undefined, { cancelRefetch: wasClosed });
  for (const query of late) {
    const askAgain = () => queryClient.invalidateQueries({ queryKey: query.queryKey, exact: true });
    query.fetch().then(askAgain, askAgain);
  }
}

/** While somebody is signed in, the socket stands, whether a screen listens or not. */
export function buildSocketClient(): Client {
  let silence: ReturnType<typeof setTimeout> | undefined;
  let opening: ReturnType<typeof setTimeout> | undefined;
  const { server, token } = getAccess();
  setConnection(token ? 'opening' : 'closed');

  const client = createClient({
    url: server.ws,
    connectionParams: { authorization: token ?? null },
    lazy: !token,
    onNonLazyError(error) {
      logger.error('subscription connection refused', error);
      setTimeout(() => client === socket && reinitializeSubscriptionClient(), waitBefore(Number.POSITIVE_INFINITY));
    },
    keepAlive: 10_000,
    shouldRetry: () => true,
    retryAttempts: Number.POSITIVE_INFINITY,
    async retryWait(retries) {
      if (client !== socket) return;
      const wait = waitBefore(retries);
      logger.log(`subscription connection failed, retrying in ${wait / 1000} seconds`);
      await new Promise<void>((resolve) => {
        endWait = resolve;
        setTimeout(resolve, wait);
      });
    },
    on: {
      connecting() {
        clearTimeout(opening);
        opening = setTimeout(() => client.terminate(), OPENING);
      },
      message: hear,
      connected(connection) {
        clearTimeout(opening);
        if (client !== socket) return;
        line = connection as WebSocket;
        logger.log('subscription connected successfully');
        setConnection('open');
        if (wasClosed) giveUpHangingRequests();
        // Subscriptions begin in this turn. What changed before one of them stands must be in the answers.
        setTimeout(readAgain);
      },
      closed() {
        clearTimeout(silence);
        clearTimeout(opening);
        // One that was given up on purpose has missed nothing.
        if (client !== socket) return;
        line = undefined;
        logger.log('subscription disconnected');
        setConnection('lost');
        wasClosed = true;
      },
      // A cable that was pulled closes nothing.
      ping(isReceived) {
        if (!isReceived) silence = setTimeout(() => client.terminate(), PATIENCE);
      },
      pong(isReceived) {
        if (isReceived) clearTimeout(silence);
      },
    },
  });
  return client;
}

/** With the address and the token of this moment. Whoever listens goes on listening, now there. */
export function reinitializeSubscriptionClient() {
  logger.log('reinitialising subscription client');
  const before = socket;
  line = undefined;
  socket = isTakenOver() ? undefined : buildSocketClient();
  if (!socket) setConnection('closed');
  for (const subscriber of subscribers) {
    subscriber.leave();
    listen(subscriber);
  }
  void before?.dispose();
}

function hear() {
  heardAt = performance.now();
  for (const goOn of waiting) goOn();
  waiting.clear();
}

/** Ends the wait for the next try, since the server was just heard. */
export function reconnectNow() {
  hear();
  endWait();
}
addEventListener('online', () => endWait());

// There is no time left to ask.
addEventListener(
  'beforeunload',
  () => {
    isLeaving = true;
    setTimeout(() => {
      isLeaving = false;
    }, JUST_NOW);
  },
  { capture: true },
);

/**
 * Does the server hear what is sent now? In a dead spot it would arrive some time later, over what others have typed
 * meanwhile.
 */
export async function isInReach(): Promise<boolean> {
  const asked = performance.now();
  if (isLeaving || asked - heardAt < JUST_NOW) return true;
  if (!line) return !wasClosed;
  line.send(JSON.stringify({ type: 'ping' }));
  await new Promise<void>((resolve) => {
    waiting.add(resolve);
    setTimeout(resolve, PATIENCE);
  });
  return heardAt >= asked;
}

/** A subscription that the server ends is begun anew, at first soon, then ever more seldom. */
function listen(subscriber: Subscriber, ends = 0) {
  if (!socket) return;
  const { query, variables } = subscriber;
  let isLeft = false;
  let pause: ReturnType<typeof setTimeout> | undefined;
  const begun = Date.now();
  const again = () => {
    if (isLeft) return;
    const isSteady = Date.now() - begun > 60_000;
    pause = setTimeout(() => listen(subscriber, isSteady ? 0 : ends + 1), waitBefore(ends));
  };
  const end = socket.subscribe<never>(
    { query, variables },
    {
      next: ({ data, errors }) => subscriber.next({ data: data ?? undefined, error: errors }),
      error(error) {
        if (!isLeft) subscriber.next({ error });
        again();
      },
      complete: again,
    },
  );
  subscriber.leave = () => {
    isLeft = true;
    clearTimeout(pause);
    end();
  };
}

/** For code that draws nothing. Components use `useSubscription`. */
export const subscriptionClient = {
  subscription: <Data, Variables>(query: Operation<Data, Variables>, ...[variables]: Given<Variables>) => ({
    subscribe(next: (message: Message<Data>) => void) {
      const subscriber: Subscriber = { query, variables: variables as Subscriber['variables'], next, leave() {} };
      subscribers.add(subscriber);
      listen(subscriber);
      return {
        unsubscribe() {
          subscribers.delete(subscriber);
          subscriber.leave();
        },
      };
    },
  }),
};

type Request<Data, Variables> = WithVariables<Variables> & { query: Operation<Data, Variables>; pause?: boolean };

/**
 * Follows a subscription while its component shows. `handler` gets each payload once, with what it gave back for the
 * last one; a handler that gives nothing back redraws nothing.
 */
export function useSubscription<Data, Variables, Value = Data>(
  { query, variables, pause }: Request<Data, Variables>,
  handler?: (before: Value | undefined, data: Data) => Value | undefined,
) {
  const [result, setResult] = useState<{ data?: Value; error?: unknown }>({});
  const newest = useRef(handler);
  useEffect(() => {
    newest.current = handler;
  });
  const key = JSON.stringify(variables);
  useEffect(() => {
    if (pause) return;
    let value: Value | undefined;
    const { unsubscribe } = subscriptionClient
      .subscription(query, ...([key && JSON.parse(key)] as unknown as Given<Variables>))
      .subscribe((message) => {
        if (message.data)
          value = newest.current ? newest.current(value, message.data) : (message.data as unknown as Value);
        const { error } = message;
        setResult((now) => (now.data === value && now.error === error ? now : { data: value, error }));
      });
    return unsubscribe;
  }, [query, key, pause]);
  return [result] as const;
}
