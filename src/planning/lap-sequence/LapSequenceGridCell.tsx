/*
 * Draws one lap with its number, badge and type name, and opens the menu for inserting and
 * removing. Edits are sent as functions of the current laps and find their lap by identity, so
 * they don't depend on the index or on a list that was current at an earlier render. The ghost
 * that keeps a place during a drag from the palette is drawn by the same component, but invisibly.
 */
import { useSortable } from '@dnd-kit/sortable';
import { CSS } from '@dnd-kit/utilities';
import { memo, useRef, useState } from 'react';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import { useLapTypeConfig } from '../../runs/lap-types/useLapTypeConfig.ts';
import { cn } from '../../ui/cn.ts';
import { FloatingPopup } from '../../ui/FloatingPopup.tsx';
import { LapSequenceItemMenu } from './LapSequenceItemMenu.tsx';
import { type EditorLap, getLapIdentity, insertLapAt, withoutLap } from './lap-sequence.ts';
import { isGhost } from './palette-drag.ts';

interface LapSequenceGridCellProps {
  lap: EditorLap;
  index: number;
  onChange: (change: (laps: readonly EditorLap[]) => readonly EditorLap[]) => void;
}

/** One lap of the editor: dragged by its badge, with a menu behind the right button. */
export const LapSequenceGridCell = memo(({ lap, index, onChange }: LapSequenceGridCellProps) => {
  // Has to match this lap's entry in the items of the SortableContext around it.
  const id = getLapIdentity(lap);
  const isPlace = isGhost(lap);
  // A ghost can't be picked up, but it stays a drop target, because the pointer lies over it when
  // the lap type is dropped.
  const { setNodeRef, setActivatorNodeRef, listeners, attributes, transform, transition, isDragging } = useSortable({
    id,
    disabled: isPlace && { draggable: true },
  });
  const [isOpen, setOpen] = useState(false);
  const badge = useRef<HTMLButtonElement>(null);
  const type = lap.lapType ?? 'OUT';
  const { lapTypeConfig } = useLapTypeConfig();
  // Translate leaves out the scaling, so cells move without being stretched. Opacity hides the
  // dragged cell but keeps its room in the grid.
  return (
    <div
      ref={setNodeRef}
      style={{ transform: CSS.Translate.toString(transform), transition }}
      className={cn('flex min-w-0 flex-col items-center', (isDragging || isPlace) && 'opacity-0')}
    >
      <span className="text-2xs text-muted">{isPlace ? '·' : index + 1}</span>
      <button
        type="button"
        ref={(element) => {
          // The button is both the drag handle and the anchor of the popup, so two refs need it.
          badge.current = element;
          setActivatorNodeRef(element);
        }}
        aria-label={`Lap ${index + 1}, ${type}`}
        aria-describedby={attributes['aria-describedby']}
        {...listeners}
        onContextMenu={(event) => {
          // Keeps the browser's own menu away; a second right-click closes this one.
          event.preventDefault();
          setOpen(!isOpen);
        }}
        className={cn('inline-flex cursor-grab touch-none rounded-sm', isOpen && 'ring-2 ring-accent')}
      >
        <LapTypeIcon lapType={type} showToolTip size="md" />
      </button>
      <span className="max-w-full truncate text-2xs text-muted">{lapTypeConfig.get(type)?.name || type}</span>
      <FloatingPopup
        open={isOpen}
        floatingPositionRef={badge}
        placement="top-start"
        label={`Lap ${index + 1}`}
        onClickOutside={() => setOpen(false)}
      >
        <LapSequenceItemMenu
          lapType={lap.lapType}
          lapIndex={index}
          onInsert={(position, lapType) => onChange((laps) => insertLapAt(laps, id, position, lapType))}
          onRemove={() => {
            // Only removing closes the menu. After an insert it stays open for further laps.
            setOpen(false);
            onChange((laps) => withoutLap(laps, id));
          }}
        />
      </FloatingPopup>
    </div>
  );
});
