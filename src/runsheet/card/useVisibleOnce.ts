import { startTransition, useEffect, useState } from 'react';
import { flushSync } from 'react-dom';

/**
 * Whether an element has come near the visible area, and the function that takes it as `ref`: nothing until that is
 * known, and true for good from then on. `top` and `bottom` are px around the visible area that count as near.
 */
export function useVisibleOnce(top: number, bottom: number) {
  const [element, setElement] = useState<Element | null>(null);
  const [isVisible, setIsVisible] = useState<boolean>();

  useEffect(() => {
    if (isVisible || !element) return;
    // A transition is worked off between frames, so that scrolling and typing go on.
    const set = (isNear: boolean) => startTransition(() => setIsVisible(isNear));
    const margin = `${top}px 0px ${bottom}px`;
    const observer = new IntersectionObserver(([{ isIntersecting }]) => set(isIntersecting), {
      rootMargin: margin,
      // The pages scroll inside elements of their own. Older browsers don't know this and show the card a little later.
      scrollMargin: margin,
    } as IntersectionObserverInit);
    observer.observe(element);

    // Who searches or prints the page means all of it.
    const end = new AbortController();
    const isFind = ({ ctrlKey, metaKey, key }: KeyboardEvent) => (ctrlKey || metaKey) && key === 'f';
    addEventListener('keydown', (event) => isFind(event) && set(true), { signal: end.signal });
    addEventListener('beforeprint', () => flushSync(() => setIsVisible(true)), { signal: end.signal });
    return () => {
      observer.disconnect();
      end.abort();
    };
  }, [element, isVisible, top, bottom]);

  return [isVisible, setElement] as const;
}
