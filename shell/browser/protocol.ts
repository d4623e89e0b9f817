/*
 * Turns a pair of byte streams into calls that can be awaited and events that can be listened to.
 * Each call gets a number and waits in a map until the answer with that number settles it; a
 * message without a number goes to the listeners of its method. Calls whose session crashes or
 * detaches, and all that are open when the output closes, are rejected.
 */
import type { Readable, Writable } from 'node:stream';

// biome-ignore lint/suspicious/noExplicitAny: the protocol's own documentation has the types
export type Message = Record<string, any>;
type Listener = (parameters: Message, session?: string) => void;

export type Protocol = ReturnType<typeof speakProtocol>;

/** The DevTools protocol over two pipes: texts that end with a zero byte. */
export function speakProtocol(input: Writable, output: Readable) {
  const waiting = new Map<number, { session?: string; resolve(result: Message): void; reject(error: Error): void }>();
  const listeners = new Map<string, Set<Listener>>();
  let lastId = 0;
  let isOpen = true;
  // The pieces of a message whose zero byte hasn't come yet.
  let unfinished: Buffer[] = [];

  /** Nobody else would tell those who wait. */
  function giveUp(reason: string, isLost: (session?: string) => boolean) {
    for (const [id, { session, reject }] of waiting) {
      if (!isLost(session)) continue;
      waiting.delete(id);
      reject(new Error(reason));
    }
  }

  function receive({ id, method, params, result, error, sessionId }: Message) {
    if (method === 'Inspector.targetCrashed') giveUp('It has crashed.', (session) => session === sessionId);
    if (method === 'Target.detachedFromTarget') giveUp('It has gone.', (session) => session === params.sessionId);
    // Numbers start at 1, so a message without one is an event.
    if (!id) {
      // Goes over a copy, since a listener may remove itself or add others meanwhile.
      for (const listener of [...(listeners.get(method) ?? [])]) listener(params, sessionId);
      return;
    }
    // An answer to a call that was given up finds no entry and is dropped.
    const request = waiting.get(id);
    waiting.delete(id);
    if (error) request?.reject(new Error(error.message));
    else request?.resolve(result);
  }

  output.on('data', (data: Buffer) => {
    let start = 0;
    for (let end = data.indexOf(0); end >= 0; end = data.indexOf(0, start)) {
      unfinished.push(data.subarray(start, end));
      // Joined before decoding, as a character of several bytes may be split between two chunks.
      // From `{"id":1}` with its zero byte and `{"id"`, the first 8 bytes are received and the
      // last 5 kept.
      receive(JSON.parse(Buffer.concat(unfinished).toString()));
      unfinished = [];
      start = end + 1;
    }
    if (start < data.length) unfinished.push(data.subarray(start));
  });
  output.on('close', () => {
    isOpen = false;
    giveUp('The browser has ended.', () => true);
  });
  // A browser that ends while it is written to is noticed by the end of its output.
  input.on('error', () => {});
  output.on('error', () => {});

  return {
    send(method: string, params: Message = {}, sessionId?: string): Promise<Message> {
      if (!isOpen) return Promise.reject(new Error('The browser has ended.'));
      const id = ++lastId;
      // Without a session, JSON leaves the field out. It also escapes zero characters, so the only
      // zero byte is the one at the end.
      input.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
      // Registered in the same turn as the write, before any answer can be read.
      return new Promise((resolve, reject) => waiting.set(id, { session: sessionId, resolve, reject }));
    },
    on(method: string, listener: Listener) {
      const all = listeners.get(method) ?? new Set();
      listeners.set(method, all.add(listener));
      return () => all.delete(listener);
    },
  };
}
