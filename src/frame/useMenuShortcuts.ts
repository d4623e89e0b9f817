/*
 * Listens for key presses on the window and opens the page whose letter is pressed together with
 * Ctrl and Shift.
 */
import { useEffect } from 'react';
import { usePageOpener } from './usePageOpener.ts';

/** With Ctrl and Shift. */
const menuShortcuts: Record<string, string> = {
  C: '/analysis/car-overview',
  J: '/jobs/my-jobs',
  K: '/analysis/kpi-overview',
  R: '/protocol/runsheets',
  S: '/simulation',
  Y: '/tyres/tyresheet/event-tyres',
  W: '/weather',
};

export function useMenuShortcuts() {
  const openPage = usePageOpener();
  useEffect(() => {
    function open({ ctrlKey, shiftKey, key }: KeyboardEvent) {
      const path = ctrlKey && shiftKey && menuShortcuts[key];
      // The opener gives nothing for a page that the person may not open, so the shortcut then
      // does nothing.
      if (path) openPage(path)?.();
    }
    window.addEventListener('keydown', open);
    return () => window.removeEventListener('keydown', open);
  }, [openPage]);
}
