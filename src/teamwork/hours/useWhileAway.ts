import { useEffect, useEffectEvent } from 'react';

/** ms without a key or the pointer. Whoever enters hours around midnight only looks something up in between. */
const AWAY = 30 * 60_000;
/** ms */
const PACE = 60_000;

const signs = ['keydown', 'pointerdown', 'pointermove', 'wheel'];

/**
 * Calls now and then while nobody is at the page, and before whoever comes back has done anything there. `since` is when
 * somebody was there last.
 */
export function useWhileAway(renew: (since: Date) => void) {
  const call = useEffectEvent(renew);
  useEffect(() => {
    let seenAt = Date.now();
    const look = () => {
      if (Date.now() - seenAt >= AWAY) call(new Date(seenAt));
    };
    const see = () => {
      look();
      seenAt = Date.now();
    };
    for (const sign of signs) window.addEventListener(sign, see, true);
    const timer = setInterval(look, PACE);
    return () => {
      for (const sign of signs) window.removeEventListener(sign, see, true);
      clearInterval(timer);
    };
  }, []);
}
