import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useIsForPaper } from './drawEverything.ts';
import { waiting } from './useVisibleOnce.ts';

/** What the screen doesn't show, such as a closed tab. It is drawn in time for paper, and forgotten afterwards. */
export function OnlyOnPaper({ children }: { children: () => ReactNode }) {
  const place = useRef<HTMLDivElement>(null);
  const [isDrawn, setDrawn] = useState(false);
  useEffect(() => {
    const { current: element } = place;
    if (!element || isDrawn) return;
    waiting.set(element, () => setDrawn(true));
    return () => {
      waiting.delete(element);
    };
  }, [isDrawn]);
  useEffect(() => useIsForPaper.subscribe((isForPaper) => isForPaper || setDrawn(false)), []);
  return (
    <div ref={place} className="hidden print:block">
      {isDrawn && children()}
    </div>
  );
}
