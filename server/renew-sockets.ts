import type { ServerOptions } from 'graphql-ws';
import type { Extra } from 'graphql-ws/use/ws';
import type { WebSocket, WebSocketServer } from 'ws';
import type { Change, Store } from './store.ts';
import { readToken } from './token.ts';

type Hooks = ServerOptions<Record<string, unknown>, Extra>;

/** By this code the page tries again, which it doesn't when its token is refused for good. */
const TRY_AGAIN = 4403;

/**
 * A subscription keeps the rights that it began with. When those of its person change, the socket is closed: the page
 * opens another one and subscribes with what holds now, if anything does.
 */
export function renewSockets(store: Store, { clients }: WebSocketServer) {
  const isOutdated = new WeakMap<WebSocket, () => boolean>();
  const listener = ({ collection }: Change) => {
    if (collection !== 'Person' && collection !== 'Password') return;
    for (const socket of clients) if (isOutdated.get(socket)?.()) socket.close(TRY_AGAIN, 'Your rights have changed');
  };
  store.events.on('change', listener);
  const onConnect: Hooks['onConnect'] = ({ connectionParams, extra: { socket } }) => {
    const rights = () => JSON.stringify(readToken(store, connectionParams?.authorization));
    const before = rights();
    isOutdated.set(socket, () => rights() !== before);
  };
  return { onConnect, end: () => void store.events.off('change', listener) };
}
