/*
 * Draws one lap as a draggable button with its number and type icon, and opens a menu on it for
 * inserting and removing. It keeps no list of its own: each menu action becomes a function from
 * old laps to new ones, which goes to the parent through onChange. Dragging works by the lap's
 * identity, which has to be among the ids that the surrounding sortable list was given.
 */
import { useSortable } from '@dnd-kit/sortable';
import { CSS } from '@dnd-kit/utilities';
import { memo, useRef, useState } from 'react';
import { LapTypeIcon } from '../../../runs/lap-types/LapTypeIcon.tsx';
import { cn } from '../../../ui/cn.ts';
import { FloatingPopup } from '../../../ui/FloatingPopup.tsx';
import { LapSequenceItemMenu } from '../../lap-sequence/LapSequenceItemMenu.tsx';
import { type EditorLap, getLapIdentity, insertLapAt, withoutLap } from '../../lap-sequence/lap-sequence.ts';

interface RunPlanLapChipProps {
  lap: EditorLap & { showAsCompleted?: boolean };
  /** The place that it would have, from 0 */
  displayIndex: number;
  /**
   * The place in the sequence as it stands, from 0, used for the spoken label and the menu. During
   * a drag it can differ from displayIndex: the lap at index 2 held over the first place is still
   * "Lap 3" but shows 1.
   */
  lapIndex: number;
  raceSeriesID: string | null;
  /**
   * Takes a function instead of a finished list, so the change can be applied to newer laps than
   * those drawn. It should stay the same function between renders, or memo can't skip any.
   */
  onChange: (change: (laps: readonly EditorLap[]) => readonly EditorLap[]) => void;
}

/** One lap of the strip: dragged as a whole, with a menu behind the right button. Redrawn only when something of it changes. */
export const RunPlanLapChip = memo(({ lap, displayIndex, lapIndex, raceSeriesID, onChange }: RunPlanLapChipProps) => {
  // Menu actions find the lap by this identity and not by its index, so they still hit the right
  // one after others have moved.
  const id = getLapIdentity(lap);
  const { setNodeRef, listeners, attributes, transform, transition, isDragging } = useSortable({ id });
  const [isOpen, setOpen] = useState(false);
  const chip = useRef<HTMLButtonElement>(null);
  // A lap without a type is drawn and announced as OUT. The menu still gets the unset value.
  const type = lap.lapType ?? 'OUT';
  return (
    <>
      <button
        type="button"
        ref={(element) => {
          // One element serves two purposes: the popup is placed by it and the sortable list
          // measures and moves it.
          chip.current = element;
          setNodeRef(element);
        }}
        aria-label={`Lap ${lapIndex + 1}, ${type}`}
        aria-describedby={attributes['aria-describedby']}
        {...listeners}
        onContextMenu={(event) => {
          // Keeps the browser's own context menu from opening over this one. A second right click
          // closes the popup again.
          event.preventDefault();
          setOpen(!isOpen);
        }}
        style={{ transform: CSS.Translate.toString(transform), transition }}
        className={cn('flex shrink-0 cursor-grab touch-none flex-col items-center', isDragging && 'opacity-0')}
      >
        <span className="text-2xs leading-3 text-current/70">{displayIndex + 1}</span>
        <LapTypeIcon
          lapType={type}
          raceSeriesID={raceSeriesID}
          showToolTip
          isFaded={lap.showAsCompleted}
          classNames={isOpen ? 'ring-2 ring-accent' : undefined}
        />
      </button>
      {isOpen && (
        <FloatingPopup
          open
          floatingPositionRef={chip}
          placement="top-start"
          label={`Lap ${lapIndex + 1}`}
          onClickOutside={() => setOpen(false)}
        >
          <LapSequenceItemMenu
            variant="compact"
            lapType={lap.lapType}
            lapIndex={lapIndex}
            raceSeriesID={raceSeriesID}
            onInsert={(position, lapType) => onChange((laps) => insertLapAt(laps, id, position, lapType))}
            onRemove={() => {
              // Removing closes the menu, since the lap that it belongs to goes away. Inserting
              // leaves it open.
              setOpen(false);
              onChange((laps) => withoutLap(laps, id));
            }}
          />
        </FloatingPopup>
      )}
    </>
  );
});
