import { useEffect, useState } from 'react';

/** Whether an element is so wide (px), and the function that takes it as `ref`. */
export function useIsAtLeast(width: number) {
  const [element, setElement] = useState<HTMLElement | null>(null);
  const [isWide, setIsWide] = useState(true);
  useEffect(() => {
    if (!element || !window.ResizeObserver) return;
    const observer = new ResizeObserver(([{ contentRect }]) => setIsWide(contentRect.width >= width));
    observer.observe(element);
    return () => observer.disconnect();
  }, [element, width]);
  return [isWide, setElement] as const;
}
