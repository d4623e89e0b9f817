import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef } from 'react';

/** Calls back on a press outside the element, and when the focus goes into an embedded frame outside it. */
export function useClickOutside(element: RefObject<Element | null> | Element | null | undefined, callback: () => void) {
  const call = useEffectEvent(callback);
  useEffect(() => {
    const inside = (target: EventTarget | null) => {
      const owner = element && 'current' in element ? element.current : element;
      return !owner || owner.contains(target as Node);
    };
    const press = ({ target }: Event) => inside(target) || call();
    // A press in an embedded frame never reaches this page; one turn later the frame has the focus.
    const leave = () =>
      setTimeout(() => {
        const focused = document.activeElement;
        if (focused instanceof HTMLIFrameElement && !inside(focused)) call();
      });
    const listeners = new AbortController();
    const options = { passive: true, signal: listeners.signal };
    document.addEventListener('mousedown', press, options);
    document.addEventListener('touchstart', press, options);
    window.addEventListener('blur', leave, { capture: true, signal: listeners.signal });
    return () => listeners.abort();
  }, [element]);
}

export function OutsideDetector({ children, callback }: { children?: ReactNode; callback: () => void }) {
  const element = useRef<HTMLDivElement>(null);
  useClickOutside(element, callback);
  return <div ref={element}>{children}</div>;
}
