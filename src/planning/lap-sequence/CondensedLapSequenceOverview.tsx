/*
 * Draws a lap sequence as one row of icons with the lap numbers above them. Null laps are dropped,
 * condensedLaps joins long rows of equal laps into single items, and the row is then cut to
 * maxIcons items. What lies behind the cut is summed up in one badge with a tooltip.
 */
import { type ComponentProps, memo, type ReactNode } from 'react';
import { notNullish } from '../../domain/guards.ts';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { condensedLaps, type StripLap } from './condensed-laps.ts';

interface CondensedLapSequenceOverviewProps {
  laps: readonly (StripLap | null)[];
  /** Without it all are drawn. */
  maxIcons?: number;
  raceSeriesID?: string | null;
  emptyState?: ReactNode;
  size?: ComponentProps<typeof LapTypeIcon>['size'];
  lapIconClassNames?: string;
  rowClassNames?: string;
  wrapWithScroll?: boolean;
}

const numbers = (first: number, last: number) => (first === last ? `${first}` : `${first}-${last}`);

/** A lap sequence on one line, to read. */
export const CondensedLapSequenceOverview = memo(
  ({
    laps,
    maxIcons = Number.POSITIVE_INFINITY,
    raceSeriesID,
    emptyState = '-',
    size = 'base',
    lapIconClassNames,
    rowClassNames,
    wrapWithScroll = true,
  }: CondensedLapSequenceOverviewProps) => {
    // Nulls go before the numbering, so they take no number: [null, PUSH] shows PUSH as lap 1.
    const items = condensedLaps(laps.filter(notNullish));
    if (!items.length) return emptyState;
    // The limit counts items, not laps. A negative one becomes 0, since slice would otherwise cut
    // from the end.
    const shown = items.slice(0, Math.max(maxIcons, 0));
    // The first hidden item is enough, because the hidden laps reach from its first number to the
    // last lap. Items 1, 2-5 and 6 with maxIcons 1 give "2-6" above "+5". It is undefined when
    // nothing is cut off.
    const [hidden] = items.slice(shown.length);
    const last = items[items.length - 1].last;
    const row = (
      <div className={cn('flex w-max items-end gap-0.5', rowClassNames)}>
        {shown.map(({ lapType, isCompleted, first, last }) => (
          <div key={first} className="flex flex-col items-center">
            <span className="text-2xs text-current/70">{numbers(first, last)}</span>
            <LapTypeIcon
              lapType={lapType}
              raceSeriesID={raceSeriesID}
              count={last > first ? last - first + 1 : undefined}
              showToolTip
              isFaded={isCompleted}
              size={size}
              classNames={lapIconClassNames}
            />
          </div>
        ))}
        {hidden && (
          <div className="flex flex-col items-center">
            <span className="text-2xs text-current/70">{numbers(hidden.first, last)}</span>
            <CustomTooltipWrapper
              content={`Hidden ${hidden.first === last ? 'lap' : 'laps'} ${numbers(hidden.first, last)}`}
              className="inline-flex h-4 min-w-6 items-center justify-center rounded-sm bg-strip px-1 text-2xs font-semibold text-text"
            >
              +{last - hidden.first + 1}
            </CustomTooltipWrapper>
          </div>
        )}
      </div>
    );
    // The row is as wide as its content, so without this wrapper the caller has to deal with the
    // overflow.
    return wrapWithScroll ? <div className="overflow-x-auto">{row}</div> : row;
  },
);
