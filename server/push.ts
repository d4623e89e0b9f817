import { createSourceEventStream, type ExecutionArgs } from 'graphql';
import type { ServerOptions } from 'graphql-ws';
import type { Extra } from 'graphql-ws/use/ws';
import { sharedAnswer } from './shared-answers.ts';

type Hooks = ServerOptions<Record<string, unknown>, Extra>;

/**
 * Sends what subscribers wait for. The library would work out each event anew for each of them, and make it into text
 * anew; here only the id in front of the text differs.
 */
export const push: Pick<Hooks, 'subscribe' | 'onOperation'> = {
  subscribe: createSourceEventStream as Hooks['subscribe'],
  onOperation({ extra: { socket } }, id, _, args, events) {
    if (!(Symbol.asyncIterator in events)) return;
    return sendEach(events, async (rootValue) => {
      const { text } = await sharedAnswer({ ...(args as ExecutionArgs), rootValue });
      // In three pieces, so that the text in the middle is the same bytes for everybody.
      socket.send(`{"id":${JSON.stringify(id)},"type":"next","payload":`, { fin: false });
      socket.send(text, { fin: false, binary: false });
      await new Promise((sent) => socket.send('}', sent));
    });
  },
};

/** Leaves nothing to iterate over but the end. A generator could not be ended while it waits. */
function sendEach(
  events: AsyncIterable<unknown>,
  send: (event: unknown) => Promise<void>,
): AsyncIterableIterator<never> {
  const iterator = events[Symbol.asyncIterator]();
  const end = { value: undefined, done: true } as const;
  let isOver = false;
  return {
    async next() {
      for (;;) {
        const { value, done } = await iterator.next();
        if (done || isOver) return end;
        await send(value);
      }
    },
    async return() {
      isOver = true;
      await iterator.return?.();
      return end;
    },
    [Symbol.asyncIterator]() {
      return this;
    },
  };
}
