import { useEffect, useEffectEvent, useRef } from 'react';
import { useConnection } from './connection.ts';

/** Calls `readAgain` when the socket is back: nobody has told of changes while it was away. */
export function useAfterReconnect(readAgain: () => void) {
  const connection = useConnection();
  const wasLost = useRef(false);
  const isBack = useEffectEvent(readAgain);
  useEffect(() => {
    if (connection === 'lost') wasLost.current = true;
    if (connection !== 'open' || !wasLost.current) return;
    wasLost.current = false;
    // After the subscriptions have begun anew
    setTimeout(() => isBack());
  }, [connection]);
}
