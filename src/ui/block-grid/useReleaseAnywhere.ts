import { useEffect } from 'react';

/**
 * Where a disabled control is under the pointer, browsers keep the "mouseup" to themselves, and the grid would go on
 * dragging: it gets one all the same.
 */
export function useReleaseAnywhere() {
  useEffect(() => {
    const release = ({ target, clientX, clientY }: PointerEvent) => {
      if (!(target instanceof Element) || !target.closest(':disabled')) return;
      document.dispatchEvent(new MouseEvent('mouseup', { clientX, clientY }));
    };
    window.addEventListener('pointerup', release);
    return () => window.removeEventListener('pointerup', release);
  }, []);
}
