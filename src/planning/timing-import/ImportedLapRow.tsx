/*
 * Draws one imported lap as a sortable row, and the same lap as the piece that follows the pointer
 * during a drag. Both share their text and basic look, so the dragged piece resembles the row it
 * came from. The row keeps no state: selection and movement come in as flags, and clicks and
 * removals go out with the lap's id.
 */
import { useSortable } from '@dnd-kit/sortable';
import { CSS } from '@dnd-kit/utilities';
import { memo } from 'react';
import { timeString } from '../../domain/time.ts';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { GripVertical, Trash2 } from '../../ui/icons.ts';
import { type ImportedLap, importedLapId } from './imported-cars.ts';

interface ImportedLapRowProps {
  lap: ImportedLap;
  isSelected: boolean;
  /** One of several laps that are being moved: they stay where they are until they are dropped. */
  isMoving: boolean;
  /**
   * Passes on the modifier keys as they were pressed. What they mean for the selection is decided
   * by the editor, because a range needs the order of all laps and a row knows only its own.
   */
  onClick: (id: string, event: { ctrlKey: boolean; metaKey: boolean; shiftKey: boolean }) => void;
  onRemove: (id: string) => void;
}

/**
 * The row's height of h-6 has to match the 24 pixels per lap that LapGroup reserves. If only one
 * of the two is changed, the page jumps when a group of laps is drawn.
 */
const look = 'flex h-6 min-w-0 flex-1 items-center gap-1.5 px-1 text-left whitespace-nowrap';

/** Redrawn only when something of this lap has changed. */
export const ImportedLapRow = memo(({ lap, isSelected, isMoving, onClick, onRemove }: ImportedLapRowProps) => {
  // Has to be the same id that the column lists in its SortableContext, or the row can't be sorted
  // there.
  const id = importedLapId(lap);
  // The row is what moves, but only the button inside it gets the listeners and the activator ref,
  // so pressing the remove button doesn't begin a drag. Of the attributes only the description is
  // used: the button brings its own role and focus, and its aria-pressed tells whether the lap is
  // selected.
  const { setNodeRef, setActivatorNodeRef, listeners, attributes, transform, transition, isDragging } = useSortable({
    id,
  });
  return (
    // biome-ignore lint/a11y/useSemanticElements: the laps are drawn in groups, between which no list may end
    <div
      role="listitem"
      ref={setNodeRef}
      style={{ transform: CSS.Translate.toString(transform), transition }}
      className={cn(
        'flex h-6 items-center border-b border-line-soft bg-page',
        isSelected && 'bg-accent-soft',
        (isDragging || isMoving) && 'opacity-40',
      )}
    >
      <button
        type="button"
        ref={setActivatorNodeRef}
        aria-describedby={attributes['aria-describedby']}
        {...listeners}
        aria-pressed={isSelected}
        onClick={(event) => onClick(id, event)}
        className={cn(look, 'touch-none hover:bg-hover', isSelected && 'hover:bg-accent-soft')}
      >
        <LapText lap={lap} />
      </button>
      <IconButton small icon={Trash2} label="Remove the lap from the import" onClick={() => onRemove(id)} />
    </div>
  );
});

/**
 * Missing values keep their place as a dash. A lap number that is NaN gives "L-", and if the
 * second of three sectors has no time, a dash stands between the two bars, so the third sector
 * isn't mistaken for the second.
 */
const LapText = ({ lap }: { lap: ImportedLap }) => (
  <>
    <GripVertical size={12} aria-hidden className="shrink-0 text-muted" />
    <span className="w-5 text-right text-muted">{lap.NLapRun}</span>
    <span className="w-9">L{Number.isNaN(lap.NLapSession) ? '-' : lap.NLapSession}</span>
    <span className="w-14 text-right font-medium text-strong">{timeString(lap.tLapMax) || '-'}</span>
    <span className="min-w-0 flex-1 truncate text-2xs text-muted">
      {lap.tSectorsTiming.map((sector) => timeString(sector) || '-').join(' | ')}
    </span>
    {lap.BPitOut && <PitMark text="OUT" />}
    {lap.BPitIn && <PitMark text="IN" />}
  </>
);

const PitMark = ({ text }: { text: string }) => (
  <span className="rounded-sm bg-strip px-1 text-2xs font-semibold text-text">{text}</span>
);

/** What follows the pointer. */
export const DraggedLap = ({ lap }: { lap: ImportedLap }) => (
  <div className={cn(look, 'border border-accent bg-raised shadow-float')}>
    <LapText lap={lap} />
  </div>
);
