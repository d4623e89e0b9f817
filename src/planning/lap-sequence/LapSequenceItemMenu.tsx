/*
 * Shows the menu of one lap: its number and type, two entries that unfold a lap type picker, and
 * the removal. The only state kept here is which picker is unfolded. Changes go out through
 * onInsert and onRemove, and it is up to the owner to apply them and to close the menu.
 */
import { useState } from 'react';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import { cn } from '../../ui/cn.ts';
import { popupItem } from '../../ui/FloatingPopup.tsx';
import { ArrowLeft, ArrowRight, ChevronDown, ChevronRight, Trash2 } from '../../ui/icons.ts';
import { LapTypePickerGrid } from './LapTypePickerGrid.tsx';

interface LapSequenceItemMenuProps {
  /**
   * Without a type the lap is shown as OUT.
   */
  lapType?: EnumLapType | null;
  /**
   * Counts from 0; the heading adds 1.
   */
  lapIndex: number;
  onInsert: (position: 'before' | 'after', lapType: EnumLapType) => void;
  onRemove: () => void;
  variant?: 'default' | 'compact';
  raceSeriesID?: string | null;
}

/**
 * The const assertion keeps 'before' and 'after' as literal types; as plain strings they wouldn't
 * fit setOpen and onInsert.
 */
const positions = [
  { position: 'before', text: 'Insert before', Glyph: ArrowLeft },
  { position: 'after', text: 'Insert after', Glyph: ArrowRight },
] as const;

/** What can be done with one lap of a sequence. */
export function LapSequenceItemMenu({
  lapType,
  lapIndex,
  onInsert,
  onRemove,
  variant = 'default',
  raceSeriesID,
}: LapSequenceItemMenuProps) {
  // One value for both entries, so unfolding one folds the other, and a click on the unfolded one
  // sets undefined. Picking a type doesn't fold it. As the grid cell inserts right behind its own
  // lap, choosing PUSH and then COOL after lap 2 makes COOL lap 3 and PUSH lap 4.
  const [open, setOpen] = useState<'before' | 'after'>();
  const type = lapType ?? 'OUT';
  return (
    <div className={variant === 'compact' ? 'min-w-52' : 'min-w-64'}>
      <div className="flex items-center gap-2 border-b border-line-soft px-3 pb-1 font-semibold text-strong">
        <LapTypeIcon lapType={type} raceSeriesID={raceSeriesID} size={variant === 'compact' ? 'base' : 'md'} />
        Lap {lapIndex + 1} - {type}
      </div>
      {positions.map(({ position, text, Glyph }) => (
        <div key={position}>
          <button
            type="button"
            aria-expanded={open === position}
            className={cn(popupItem, 'hover:bg-hover')}
            onClick={() => setOpen(open === position ? undefined : position)}
          >
            <Glyph size={14} aria-hidden />
            <span className="flex-1">{text}</span>
            {open === position ? <ChevronDown size={14} aria-hidden /> : <ChevronRight size={14} aria-hidden />}
          </button>
          {open === position && (
            <LapTypePickerGrid
              variant={variant}
              raceSeriesID={raceSeriesID}
              onSelectLapType={(lapType) => onInsert(position, lapType)}
            />
          )}
        </div>
      ))}
      <button type="button" className={cn(popupItem, 'text-error hover:bg-error-soft')} onClick={onRemove}>
        <Trash2 size={14} aria-hidden />
        Remove lap
      </button>
    </div>
  );
}
