import { startTransition, useEffect, useState } from 'react';
import { watchNearness } from './useVisibleOnce.ts';

/**
 * Whether an element is near the visible area, and the function that takes it as `ref`. Unlike `useVisibleOnce` it lets
 * go of what has left, for lists in which things are moved: every row that is drawn costs time then.
 */
export function useIsNear(margin: number) {
  const [element, setElement] = useState<Element | null>(null);
  const [isNear, setIsNear] = useState(false);
  useEffect(() => {
    if (!element) return;
    return watchNearness(element, `${margin}px 0px`, (isNear) => startTransition(() => setIsNear(isNear)));
  }, [element, margin]);
  return [isNear, setElement] as const;
}
