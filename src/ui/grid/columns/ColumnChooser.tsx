/*
 * Shows a button with the count of shown columns and a popup in which they can be ticked, dragged
 * and pinned. The component holds no layout of its own, only whether the popup is open: each
 * action builds a complete new list from `columns` and hands it to `onChange`, and the screen
 * changes once the parent passes that list back. Drags and pins both go through
 * `moveLayoutColumn`, which keeps the pinned columns together at their edge. The ticks change
 * `hide` in place and leave the order alone.
 */
import { useRef, useState } from 'react';
import { Button, IconButton } from '../../Button.tsx';
import { cn } from '../../cn.ts';
import { FloatingPopup } from '../../FloatingPopup.tsx';
import { Columns3, Pin } from '../../icons.ts';
import { SortableList } from '../../SortableList.tsx';
import { type ColumnLayoutEntry, moveLayoutColumn } from './column-layout.ts';

export interface ChooserColumn extends ColumnLayoutEntry {
  label: string;
  /** It can't be hidden. */
  lockVisible?: boolean;
}

interface ColumnChooserProps {
  columns: readonly ChooserColumn[];
  /**
   * Gets the whole list in its new order, not just the column that changed, so a caller can store
   * it as it is.
   */
  onChange: (columns: ChooserColumn[]) => void;
  /**
   * Without it there is no "Defaults" button. It is handed to `onChange` as a copy, since the prop
   * is readonly.
   */
  defaultLayout?: readonly ChooserColumn[];
  /**
   * False takes away the pin button alone. A drag in between pinned columns still pins, as
   * `moveLayoutColumn` decides that from the neighbours.
   */
  pinnable?: boolean;
  label?: string;
}

/** Which columns of a grid show, in which order, and which stay at the left. */
export function ColumnChooser({
  columns,
  onChange,
  defaultLayout,
  pinnable = true,
  label = 'Columns',
}: ColumnChooserProps) {
  const [isOpen, setOpen] = useState(false);
  const button = useRef<HTMLDivElement>(null);
  // Finds the column by identity, so `changed` must be an object out of the current `columns`; an
  // equal copy would match nothing and the list would come back unchanged.
  const change = (changed: ChooserColumn, values: Partial<ChooserColumn>) =>
    columns.map((column) => (column === changed ? { ...column, ...values } : column));

  function pin(column: ChooserColumn) {
    // The column itself is left out of the count because `moveLayoutColumn` takes an index among
    // the other columns. The result is the border behind the left-pinned ones, which fits both
    // ways: with "name" and "set" pinned, pinning "type" gives place 2, right after them, and
    // unpinning "name" gives place 1, first of the loose ones after "set".
    const place = columns.filter((one) => one !== column && one.pinned === 'left').length;
    // A column pinned at the right is released by the first click too, and only the next one pins
    // it left.
    const pinned = column.pinned ? null : 'left';
    // The new pin has to be set before the move. At this border `moveLayoutColumn` keeps the pin
    // it is given, whereas the old one would simply be kept as well.
    onChange(moveLayoutColumn(change(column, { pinned }), column.colId, place));
  }

  return (
    <>
      <div ref={button}>
        <Button addsOne icon={Columns3} aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {label} {columns.filter(({ hide }) => !hide).length}/{columns.length}
        </Button>
      </div>
      <FloatingPopup
        open={isOpen}
        floatingPositionRef={button}
        placement="bottom-end"
        label={label}
        className="flex max-h-[70vh] w-64 flex-col"
        onClickOutside={() => setOpen(false)}
      >
        <SortableList
          items={columns}
          getId={({ colId }) => colId}
          getName={(column) => column.label}
          onReorder={(_, from, to) => onChange(moveLayoutColumn(columns, columns[from].colId, to))}
          className="min-h-0 overflow-y-auto"
          renderItem={(column) => (
            <div className="flex h-7 min-w-0 flex-1 items-center gap-1.5 bg-raised pr-2">
              <label className="flex min-w-0 flex-1 items-center gap-2">
                <input
                  type="checkbox"
                  className="size-4 shrink-0 accent-accent-fill"
                  checked={!column.hide}
                  disabled={column.lockVisible}
                  onChange={() => onChange(change(column, { hide: !column.hide }))}
                />
                <span className="truncate">{column.label}</span>
              </label>
              {pinnable && (
                <IconButton
                  icon={Pin}
                  label={`${column.pinned ? 'Unpin' : 'Pin'} ${column.label}`}
                  toolTip={column.pinned ? 'Unpin' : 'Pin to the left'}
                  aria-pressed={!!column.pinned}
                  className={cn(column.pinned ? 'text-accent' : '[&>svg]:rotate-45')}
                  onClick={() => pin(column)}
                />
              )}
            </div>
          )}
        />
        <div className="flex gap-2 border-t border-line-soft px-2 pt-2 pb-1">
          <Button condensed onClick={() => onChange(columns.map((column) => ({ ...column, hide: false })))}>
            All
          </Button>
          <Button
            condensed
            onClick={() => onChange(columns.map((column) => ({ ...column, hide: !column.lockVisible })))}
          >
            None
          </Button>
          {defaultLayout && (
            <Button condensed onClick={() => onChange([...defaultLayout])}>
              Defaults
            </Button>
          )}
        </div>
      </FloatingPopup>
    </>
  );
}
