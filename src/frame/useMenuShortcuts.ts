import { useEffect } from 'react';
import { useNavigate } from 'react-router';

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
  const navigate = useNavigate();
  useEffect(() => {
    function open({ ctrlKey, shiftKey, key }: KeyboardEvent) {
      const path = ctrlKey && shiftKey && menuShortcuts[key];
      if (path) navigate(path);
    }
    window.addEventListener('keydown', open);
    return () => window.removeEventListener('keydown', open);
  }, [navigate]);
}
