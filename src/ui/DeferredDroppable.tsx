import { type UseDroppableArguments, useDroppable } from '@dnd-kit/core';
import { type ReactNode, useEffect, useState } from 'react';

export { DndContext, useDraggable } from '@dnd-kit/core';

type DropArea = Pick<ReturnType<typeof useDroppable>, 'setNodeRef' | 'isOver' | 'active'>;
type DeferredDroppableProps = UseDroppableArguments & { children: (area: DropArea) => ReactNode };

/**
 * A drop area that appears one frame after it was mounted, when its surroundings have their size. For a list that is
 * only put in order, see `SortableList`.
 */
export function DeferredDroppable(props: DeferredDroppableProps) {
  const [ready, setReady] = useState(false);
  useEffect(() => {
    const frame = requestAnimationFrame(() => setReady(true));
    return () => {
      cancelAnimationFrame(frame);
      setReady(false);
    };
  }, []);
  return ready && <DropAreaOf {...props} />;
}

function DropAreaOf({ children, ...options }: DeferredDroppableProps) {
  return children(useDroppable(options));
}
