import { useSyncExternalStore } from 'react';

/** `closed` while nobody is signed in, `opening` until the first try has ended, `lost` while tries go on. */
type Connection = 'closed' | 'opening' | 'open' | 'lost';

let connection: Connection = 'closed';
const listeners = new Set<() => void>();

export function setConnection(next: Connection) {
  if (next === connection) return;
  connection = next;
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const isConnected = () => connection === 'open';

/** Does the connection stand over which the server sends changes? */
export const useConnection = () => useSyncExternalStore(subscribe, () => connection);
