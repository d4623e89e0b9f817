import { memo } from 'react';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { getContrastYIQ } from '../../domain/colours.ts';
import { cn } from '../../ui/cn.ts';
import { useToolTip } from '../../ui/useToolTip.tsx';
import { defaultLapTypeIconMap, type LapTypeEntry } from './lap-type-config.ts';
import { useLapTypeConfig } from './useLapTypeConfig.ts';

const sizes = { base: 'h-4 min-w-6 text-2xs', md: 'h-5 min-w-7 text-xs', lg: 'h-6 min-w-8 text-base' };

interface LapTypeIconProps {
  lapType: EnumLapType;
  /** Takes the place of what the race series says. */
  lapConfig?: { [K in keyof LapTypeEntry]?: string | null };
  raceSeriesID?: string | null;
  /** Stands before the code. */
  count?: number;
  showToolTip?: boolean;
  toolTip?: string;
  size?: keyof typeof sizes;
  /** Of a lap that was driven already */
  isFaded?: boolean;
  classNames?: string;
}

/** Where the ground can't be seen, the text stands on that of the page. */
const isInvisible = (ground: string) => /^#.{6}00$/.test(ground);

export const lapTypeColours = (ground: string) => ({
  backgroundColor: ground,
  color: isInvisible(ground) ? 'var(--color-strong)' : getContrastYIQ(ground),
});

/** Much paler. Hundreds of elements with an opacity of their own would make every keystroke slow to paint. */
const fadedColours = (ground: string) => ({
  backgroundColor: `color-mix(in srgb, ${ground} 35%, transparent)`,
  color: 'inherit',
});

/** The coloured badge of a lap type. */
export const LapTypeIcon = memo(
  ({
    lapType,
    lapConfig,
    raceSeriesID,
    count,
    showToolTip,
    toolTip,
    size = 'base',
    isFaded,
    classNames,
  }: LapTypeIconProps) => {
    const { lapTypeConfig } = useLapTypeConfig(raceSeriesID, false, !lapConfig);
    const standard = defaultLapTypeIconMap[lapType];
    const entry = lapConfig ?? lapTypeConfig.get(lapType) ?? standard;
    const name = toolTip || entry.name || lapType;
    const tip = useToolTip({ content: showToolTip ? name : undefined });
    const coloursOf = isFaded ? fadedColours : lapTypeColours;
    return (
      <>
        <span
          {...tip.anchor}
          style={coloursOf(entry.lapTypeColor || standard.lapTypeColor)}
          className={cn(
            'inline-flex shrink-0 items-center justify-center gap-1 rounded-sm px-1 font-semibold whitespace-nowrap',
            sizes[size],
            classNames,
          )}
        >
          {count !== undefined && <b>{count}</b>}
          {(entry.displayString || standard.displayString).slice(0, 6)}
        </span>
        {tip.toolTip}
      </>
    );
  },
);
