import type { Socket } from 'node:net';
import type { Context } from './context.ts';
import { Refusal } from './exchange.ts';

/** Bytes of answers that one person may leave lying here, and of changes that one subscription may. */
export const MOST_UNREAD = 200e6;

const socketsOf = new Map<string, Set<Socket>>();

/** Whoever asks on and on and takes no answer would fill the memory with them. */
export function checkUnread({ claims }: Context, socket: Socket) {
  // Others are answered next to nothing. A socket may hand over questions that it had read before it closed.
  if (!claims || socket.destroyed) return;
  const sockets = socketsOf.get(claims.sub) ?? new Set<Socket>();
  socketsOf.set(claims.sub, sockets);
  if (!sockets.has(socket)) {
    sockets.add(socket);
    socket.once('close', () => {
      sockets.delete(socket);
      if (!sockets.size) socketsOf.delete(claims.sub);
    });
  }
  let unread = 0;
  for (const { writableLength } of sockets) unread += writableLength;
  if (unread > MOST_UNREAD) throw new Refusal(429, 'Your earlier questions are still being answered.');
}
