import {
  type DragEndEvent,
  type DragOverEvent,
  type DragStartEvent,
  KeyboardSensor,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { arrayMove, sortableKeyboardCoordinates } from '@dnd-kit/sortable';
import { useState } from 'react';
import { keysOfButton } from '../../../ui/SortableList.tsx';

const moved = (ids: readonly string[], id: string, overId: string | undefined) => {
  const [from, to] = [ids.indexOf(id), ids.indexOf(overId ?? '')];
  return from < 0 || to < 0 || from === to ? undefined : arrayMove([...ids], from, to);
};

/**
 * Puts runs or laps in order, with the pointer or by keyboard. While one is dragged, `projected` is the order that it
 * would give; what is saved shows at once, since unsaved changes lie over the plan.
 */
export function useDragOrder(ids: readonly string[], save: (ids: string[], movedID: string) => void) {
  const [drag, setDrag] = useState<{ id: string; overId?: string }>();
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 6 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates, keyboardCodes: keysOfButton }),
  );
  return {
    draggedID: drag?.id,
    projected: (drag && moved(ids, drag.id, drag.overId)) ?? ids,
    sensors,
    handlers: {
      onDragStart: ({ active }: DragStartEvent) => setDrag({ id: String(active.id) }),
      onDragOver: ({ active, over }: DragOverEvent) =>
        setDrag({ id: String(active.id), overId: over ? String(over.id) : undefined }),
      onDragCancel: () => setDrag(undefined),
      onDragEnd({ active, over }: DragEndEvent) {
        setDrag(undefined);
        const order = over && moved(ids, String(active.id), String(over.id));
        if (order) save(order, String(active.id));
      },
    },
  };
}
