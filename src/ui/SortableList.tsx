import { closestCenter, DndContext, KeyboardSensor, PointerSensor, useSensor, useSensors } from '@dnd-kit/core';
import { restrictToParentElement, restrictToVerticalAxis } from '@dnd-kit/modifiers';
import {
  arrayMove,
  SortableContext,
  sortableKeyboardCoordinates,
  useSortable,
  verticalListSortingStrategy,
} from '@dnd-kit/sortable';
import { CSS } from '@dnd-kit/utilities';
import { type ReactNode, useState } from 'react';
import { cn } from './cn.ts';
import { GripVertical } from './icons.ts';
import { useDragCursor } from './useDragCursor.ts';

type SortableListProps<Item> = {
  items: readonly Item[];
  getId: (item: Item) => string;
  /** What the item is called, for its handle. */
  getName?: (item: Item, index: number) => string;
  onReorder: (items: Item[]) => void;
  renderItem: (item: Item, index: number) => ReactNode;
  disabled?: boolean;
  className?: string;
  itemClassName?: string;
};

/** A list whose rows are put in order by their handle: with the pointer, or with Space and the arrow keys. */
export function SortableList<Item>({
  items,
  getId,
  getName = (_, index) => `item ${index + 1}`,
  onReorder,
  renderItem,
  disabled,
  className,
  itemClassName,
}: SortableListProps<Item>) {
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 6 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  );
  const ids = items.map(getId);
  const [isDragging, setDragging] = useState(false);
  useDragCursor(isDragging);
  return (
    <DndContext
      sensors={sensors}
      collisionDetection={closestCenter}
      modifiers={[restrictToVerticalAxis, restrictToParentElement]}
      onDragStart={() => setDragging(true)}
      onDragCancel={() => setDragging(false)}
      onDragEnd={({ active, over }) => {
        setDragging(false);
        const from = ids.indexOf(String(active.id));
        const to = ids.indexOf(String(over?.id));
        if (from !== to && from >= 0 && to >= 0) onReorder(arrayMove([...items], from, to));
      }}
    >
      <SortableContext items={ids} strategy={verticalListSortingStrategy} disabled={disabled}>
        <ul className={cn('flex flex-col', className)}>
          {items.map((item, index) => (
            <Row
              key={ids[index]}
              id={ids[index]}
              name={getName(item, index)}
              disabled={disabled}
              className={itemClassName}
            >
              {renderItem(item, index)}
            </Row>
          ))}
        </ul>
      </SortableContext>
    </DndContext>
  );
}

type RowProps = { id: string; name: string; disabled?: boolean; className?: string; children: ReactNode };

function Row({ id, name, disabled, className, children }: RowProps) {
  const { setNodeRef, setActivatorNodeRef, listeners, attributes, transform, transition, isDragging } = useSortable({
    id,
  });
  return (
    <li
      ref={setNodeRef}
      style={{ transform: CSS.Translate.toString(transform), transition }}
      className={cn('flex min-h-7 items-center gap-1 bg-page', isDragging && 'relative z-10 shadow-float', className)}
    >
      <button
        ref={setActivatorNodeRef}
        type="button"
        {...attributes}
        {...listeners}
        disabled={disabled}
        aria-label={`Move ${name}`}
        className="grid size-6 shrink-0 cursor-grab touch-none place-items-center rounded-sm text-muted enabled:hover:bg-hover enabled:hover:text-strong disabled:cursor-default disabled:opacity-40"
      >
        <GripVertical size={14} aria-hidden />
      </button>
      <div className="min-w-0 flex-1">{children}</div>
    </li>
  );
}
