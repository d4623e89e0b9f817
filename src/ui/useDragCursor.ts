import { useEffect } from 'react';

/** The cursor of the whole page during a drag, over every element's own. */
export function useDragCursor(dragging: boolean, cursor = 'grabbing') {
  useEffect(() => {
    if (!dragging) return;
    document.body.style.setProperty('cursor', cursor, 'important');
    return () => {
      document.body.style.removeProperty('cursor');
    };
  }, [dragging, cursor]);
}
