/*
 * Tells its owner when the user turns to something outside an element. Presses are heard on the
 * document and frame focus through watchFrameFocus; both pass the same inside test before the
 * callback runs.
 */
import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { watchFrameFocus } from '../frameFocus.ts';

/** Calls back on a press outside the element, and when the focus goes into an embedded frame outside it. */
export function useClickOutside(element: RefObject<Element | null> | Element | null | undefined, callback: () => void) {
  // Calls the latest callback without subscribing again when it changes.
  const call = useEffectEvent(callback);
  useEffect(() => {
    const inside = (target: EventTarget | null) => {
      const owner = element && 'current' in element ? element.current : element;
      // Without an element, as before a ref is filled, everything counts as inside and nothing is
      // called.
      return !owner || owner.contains(target as Node);
    };
    const press = ({ target }: Event) => inside(target) || call();
    const presses = new AbortController();
    const options = { passive: true, signal: presses.signal };
    document.addEventListener('mousedown', press, options);
    document.addEventListener('touchstart', press, options);
    const stopWatching = watchFrameFocus((frame) => inside(frame) || call());
    return () => {
      // One abort removes both document listeners.
      presses.abort();
      stopWatching();
    };
  }, [element]);
}

export function OutsideDetector({ children, callback }: { children?: ReactNode; callback: () => void }) {
  const element = useRef<HTMLDivElement>(null);
  useClickOutside(element, callback);
  return <div ref={element}>{children}</div>;
}
