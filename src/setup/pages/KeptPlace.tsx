import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react';
import { onPaper } from '../../ui/onPaper.ts';

/**
 * Stays as high as it was until the sheet of another setup is there: the person goes on where they had scrolled to. A
 * `:has` in the styles would do it too, but would look through the whole sheet at each change of it.
 */
export function KeptPlace({ setupID, children }: { setupID: string; children: ReactNode }) {
  const place = useRef<HTMLElement>(null);
  const sheet = useRef<HTMLDivElement>(null);
  const height = useRef(0);
  useLayoutEffect(() => {
    if (place.current && setupID) place.current.style.minHeight = `${height.current}px`;
  }, [setupID]);
  useEffect(() => {
    const { current: element } = sheet;
    if (!element || !window.ResizeObserver) return;
    const observer = new ResizeObserver(() => {
      if (element.querySelector('[data-loading]')) return;
      height.current = element.offsetHeight;
      place.current?.style.removeProperty('min-height');
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, []);
  return (
    <article ref={place} className={onPaper}>
      <div ref={sheet}>{children}</div>
    </article>
  );
}
