/*
 * Lets the user drag items into a new order with dnd-kit and reports the result; the order itself
 * stays with the parent, which has to pass the new `items` back. The list sets up the sensors, the
 * limits of movement and the spoken announcements, and each `Row` joins in under its id. A
 * vertical row draws its own grip, while a horizontal one leaves the handle to what `renderItem`
 * draws.
 */
import {
  closestCenter,
  DndContext,
  type KeyboardCodes,
  KeyboardSensor,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { restrictToHorizontalAxis, restrictToParentElement, restrictToVerticalAxis } from '@dnd-kit/modifiers';
import {
  arrayMove,
  horizontalListSortingStrategy,
  rectSortingStrategy,
  SortableContext,
  sortableKeyboardCoordinates,
  useSortable,
  verticalListSortingStrategy,
} from '@dnd-kit/sortable';
import { CSS } from '@dnd-kit/utilities';
import { type ComponentProps, type CSSProperties, type ReactNode, useState } from 'react';
import { besideField } from './besideField.ts';
import { cn } from './cn.ts';
import { GripVertical } from './icons.ts';
import { placeIn, sayMoves } from './sayMoves.ts';
import { useDragCursor } from './useDragCursor.ts';

/** Makes a button the handle of its item. */
export type SortableHandle = Pick<ComponentProps<'button'>, 'ref' | 'aria-describedby' | 'onKeyDown' | 'onPointerDown'>;

type SortableListProps<Item> = {
  items: readonly Item[];
  /**
   * Must be unique within the list: ids are the keys and are looked up again by `indexOf`, which
   * would find only the first of two.
   */
  getId: (item: Item) => string;
  /** What the item is called, for its handle. */
  getName?: (item: Item, index: number) => string;
  /** Also told which item went where. */
  onReorder: (items: Item[], from: number, to: number) => void;
  /**
   * In a horizontal list the handle has to be spread onto a button, or the item can't be dragged.
   */
  renderItem: (item: Item, index: number, handle: SortableHandle) => ReactNode;
  /** Its items stand side by side, and each draws a button that is also its handle. */
  horizontal?: boolean;
  /** Those take several lines. */
  wraps?: boolean;
  /** The others stay where they are: the item that one is dropped on gives way to nobody but it. */
  swaps?: boolean;
  /**
   * Can't set `transform` or `transition`, which the drag overwrites.
   */
  styleOf?: (item: Item) => CSSProperties;
  /** Its items are fields: Tab passes the handles between them. */
  hasFields?: boolean;
  /**
   * Stops the sorting and disables the grips; a button drawn by `renderItem` has to be disabled
   * there.
   */
  disabled?: boolean;
  className?: string;
  /**
   * Goes to each `li`, while `className` goes to the `ul`.
   */
  itemClassName?: string;
};

/** Enter presses the button that a handle may be. */
export const keysOfButton: KeyboardCodes = { start: ['Space'], cancel: ['Escape'], end: ['Space', 'Enter', 'Tab'] };

/**
 * As a sorting strategy, null means no shift, so the other items keep their places during a drag.
 */
const standStill = () => null;

/** A list whose rows are put in order by their handle: with the pointer, or with Space and the arrow keys. */
export function SortableList<Item>({
  items,
  getId,
  getName = (_, index) => `item ${index + 1}`,
  onReorder,
  renderItem,
  horizontal = false,
  wraps = false,
  swaps = false,
  styleOf,
  hasFields,
  disabled,
  className,
  itemClassName,
}: SortableListProps<Item>) {
  // A pointer has to travel 6 px before a drag begins, so a plain press still clicks the button.
  // Horizontal items need their own keys since Enter, which starts a drag by default, should press
  // them.
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 6 } }),
    useSensor(KeyboardSensor, {
      coordinateGetter: sortableKeyboardCoordinates,
      keyboardCodes: horizontal ? keysOfButton : undefined,
    }),
  );
  // `wraps` sets both aside further down: items in several lines move along both axes and use the
  // strategy for rectangles.
  const [strategy, restrictToAxis] = horizontal
    ? [horizontalListSortingStrategy, restrictToHorizontalAxis]
    : [verticalListSortingStrategy, restrictToVerticalAxis];
  // In the order of `items`, so an index found here is also the index of the item.
  const ids = items.map(getId);
  const [isDragging, setDragging] = useState(false);
  useDragCursor(isDragging);
  // For the announcements, which know only ids. An id that has left the list is called 'It'.
  const nameOf = (id: string) => {
    const index = ids.indexOf(id);
    return index < 0 ? 'It' : getName(items[index], index);
  };
  return (
    <DndContext
      sensors={sensors}
      collisionDetection={closestCenter}
      accessibility={{ announcements: sayMoves(nameOf, placeIn(ids)) }}
      modifiers={[...(wraps ? [] : [restrictToAxis]), restrictToParentElement]}
      onDragStart={() => setDragging(true)}
      onDragCancel={() => setDragging(false)}
      onDragEnd={({ active, over }) => {
        setDragging(false);
        // The library's ids may be numbers, the ones here are strings.
        const from = ids.indexOf(String(active.id));
        // Dropped over nothing, `over` is null, which ends up as -1 and reports nothing.
        const to = ids.indexOf(String(over?.id));
        // Dragging a onto c in [a, b, c] gives from 0, to 2 and [b, c, a]. With `swaps` the array
        // is moved in the same way, so a caller that exchanges two items goes by the indexes. The
        // copy is there because `items` is readonly.
        if (from !== to && from >= 0 && to >= 0) onReorder(arrayMove([...items], from, to), from, to);
      }}
    >
      <SortableContext
        items={ids}
        strategy={swaps ? standStill : wraps ? rectSortingStrategy : strategy}
        disabled={disabled}
      >
        <ul
          data-sorting={isDragging || undefined}
          className={cn('flex', !horizontal && 'flex-col', wraps && 'flex-wrap', className)}
        >
          {items.map((item, index) => (
            <Row
              key={ids[index]}
              id={ids[index]}
              name={getName(item, index)}
              isOwnHandle={horizontal}
              style={styleOf?.(item)}
              hasFields={hasFields}
              disabled={disabled}
              className={itemClassName}
            >
              {(handle) => renderItem(item, index, handle)}
            </Row>
          ))}
        </ul>
      </SortableContext>
    </DndContext>
  );
}

type RowProps = {
  id: string;
  name: string;
  /**
   * Then no grip is drawn, and the handle passed to `children` is the only one.
   */
  isOwnHandle: boolean;
  style?: CSSProperties;
  hasFields?: boolean;
  disabled?: boolean;
  className?: string;
  children: (handle: SortableHandle) => ReactNode;
};

/**
 * A component of its own because `useSortable` is a hook and has to be called once per item,
 * inside the `SortableContext`.
 */
function Row({ id, name, isOwnHandle, style, hasFields, disabled, className, children }: RowProps) {
  const { setNodeRef, setActivatorNodeRef, listeners, attributes, transform, transition, isDragging } = useSortable({
    id,
  });
  // `CSS.Translate` writes the shift without the scale, so an item isn't stretched to the size of
  // the one it passes. The grip takes all of `attributes`; a handle in `children` gets only the
  // description, as it is a button already.
  return (
    <li
      ref={setNodeRef}
      style={{ ...style, transform: CSS.Translate.toString(transform), transition }}
      className={cn('flex min-h-7 items-center gap-1 bg-page', isDragging && 'relative z-10 shadow-float', className)}
    >
      {!isOwnHandle && (
        <button
          ref={setActivatorNodeRef}
          type="button"
          {...attributes}
          {...listeners}
          {...(hasFields && besideField)}
          disabled={disabled}
          aria-label={`Move ${name}`}
          className="grid size-6 shrink-0 cursor-grab touch-none place-items-center rounded-sm text-muted enabled:hover:bg-hover enabled:hover:text-strong disabled:cursor-default disabled:opacity-40"
        >
          <GripVertical size={14} aria-hidden />
        </button>
      )}
      <div className="min-w-0 flex-1">
        {children({ ref: setActivatorNodeRef, 'aria-describedby': attributes['aria-describedby'], ...listeners })}
      </div>
    </li>
  );
}
