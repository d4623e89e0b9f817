/*
 * Lays out the configured lap types as icon buttons, six to a row, and reports the clicked one
 * through onSelectLapType. It keeps no selection, so the same type can be picked repeatedly.
 */
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import { useLapTypeConfig } from '../../runs/lap-types/useLapTypeConfig.ts';
import { cn } from '../../ui/cn.ts';

interface LapTypePickerGridProps {
  onSelectLapType: (lapType: EnumLapType) => void;
  /**
   * Compact takes smaller icons and tighter gaps.
   */
  variant?: 'default' | 'compact';
  raceSeriesID?: string | null;
}

/** One button for each lap type in use. */
export function LapTypePickerGrid({ onSelectLapType, variant = 'default', raceSeriesID }: LapTypePickerGridProps) {
  // Buttons follow the order of the config, and an empty config leaves the grid empty. The type
  // itself is the label where an entry has no name.
  const { lapTypeConfig } = useLapTypeConfig(raceSeriesID);
  const isCompact = variant === 'compact';
  return (
    <div className={cn('grid w-fit grid-cols-[repeat(6,auto)] gap-1 p-2', isCompact && 'gap-0.5 p-1')}>
      {[...lapTypeConfig].map(([lapType, entry]) => (
        <button
          key={lapType}
          type="button"
          aria-label={entry.name || lapType}
          onClick={() => onSelectLapType(lapType)}
          className="grid min-h-6 place-items-center rounded-sm px-0.5 hover:bg-hover"
        >
          <LapTypeIcon lapType={lapType} lapConfig={entry} showToolTip size={isCompact ? 'base' : 'md'} />
        </button>
      ))}
    </div>
  );
}
