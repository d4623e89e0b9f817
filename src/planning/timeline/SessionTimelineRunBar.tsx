/*
 * Draws one run as a bar placed in percent of the timeline, with a tooltip for its details. The
 * outer component works out whether any of the run lies in the span, and the inner one is mounted
 * only if so. Primary runs sit at the top of the track and the others at the bottom.
 */
import { clockText } from '../../domain/clock-text.ts';
import { millisecondsOf } from '../../domain/zones.ts';
import { cn } from '../../ui/cn.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { useToolTip } from '../../ui/useToolTip.tsx';
import { lapsText } from '../lapsText.ts';
import { barOf, durationText, type Span, type TimelineRun } from './timeline.ts';

interface SessionTimelineRunBarProps {
  run: TimelineRun;
  isPrimary: boolean;
  zone: string;
  span: Span;
}

/** Nothing for a run that hasn't begun. */
export function SessionTimelineRunBar(props: SessionTimelineRunBarProps) {
  // There is no bar for a run without a readable start or end, without a length, or wholly outside
  // the span.
  const bar = barOf(props.run, props.span);
  // Split in two because Bar calls hooks, which may not follow a condition within one component.
  return bar && <Bar {...props} {...bar} />;
}

type BarProps = SessionTimelineRunBarProps & NonNullable<ReturnType<typeof barOf>>;

function Bar({ run, isPrimary, zone, left, width }: BarProps) {
  const { NRun, startTime, endTime, lapCount, runDescription } = run;
  // The texts use the run's own times, not the visible part. On a bar from 09:00 to 11:00, a run
  // from 08:00 to 09:30 covers the first quarter but is still described as 1h 30m long.
  const [start, end] = [millisecondsOf(startTime), millisecondsOf(endTime)];
  const { locale } = useClock();
  const clock = (time: number) => clockText(time, { locale, zone });
  const tip = useToolTip({
    contentElement: (
      <>
        <div>
          Run {NRun} · {lapsText(lapCount)}
        </div>
        <div>Total · {durationText(end - start, true)}</div>
        <div>
          {clock(start)} - {clock(end)}
        </div>
        <div className="max-w-80">{runDescription}</div>
      </>
    ),
  });
  // The widths are those of the bar itself, as it is the container: below 48px it has the number
  // alone, from 48px the word Run too, and from 72px also the length.
  return (
    <>
      <div
        {...tip.anchor}
        role="img"
        aria-label={`${isPrimary ? 'Run' : 'Driven run'} ${NRun}, ${clock(start)} - ${clock(end)}`}
        style={{ left: `${left}%`, width: `${width}%` }}
        className={cn(
          'absolute h-6 overflow-hidden rounded-sm text-2xs whitespace-nowrap text-white @container',
          isPrimary ? 'top-0 bg-accent-fill' : 'bottom-0 border border-dashed border-accent bg-runbar',
        )}
      >
        {/* As much as the bar has room for. A number that is too wide goes to a second line, out of sight, and not in half. */}
        <div className="flex flex-wrap px-0.5 leading-6 before:h-6 before:w-0 before:content-[''] @min-[24px]:px-1">
          <span className="hidden @min-[48px]:inline">Run&nbsp;</span>
          <span>{NRun}</span>
          <span className="hidden @min-[72px]:inline">&nbsp;- {durationText(end - start)}</span>
        </div>
      </div>
      {tip.toolTip}
    </>
  );
}
