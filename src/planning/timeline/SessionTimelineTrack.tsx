/*
 * Draws the scale behind the run bars: ticks, hour labels, marks for the session's start and end,
 * and a line for the present while the session runs. Everything is placed in percent of the span,
 * so the track needs no measured width. Whether a label fits is left to CSS, which compares the
 * room that ticksOf reckons with the length of the text.
 */
import type { ReactNode } from 'react';
import { clockText } from '../../domain/clock-text.ts';
import { useNow } from '../../frame/useNow.ts';
import { cn } from '../../ui/cn.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { useToolTip } from '../../ui/useToolTip.tsx';
import { durationText, positionOf, type Span, ticksOf } from './timeline.ts';

interface SessionTimelineTrackProps {
  span: Span;
  /** In milliseconds */
  session: { start: number; end?: number };
  /** Planned and driven runs need two rows. */
  hasTwoRows: boolean;
  /**
   * Should be the zone in which the span was rounded, so that the bar begins on a half hour of the
   * clock that the labels show.
   */
  zone: string;
  /** The bars of the runs */
  children: ReactNode;
}

/** The hours of a session from left to right, and while it runs the present. */
export function SessionTimelineTrack({ span, session, hasTwoRows, zone, children }: SessionTimelineTrackProps) {
  // The live check, the ticks, the line and its tooltip share this one value, so they agree within
  // a render.
  const now = useNow(60_000);
  // Both ends count as live. Without a known end the drawn one takes its place: if the bar was
  // rounded up to 10:30, the session counts as running until then.
  const isLive = session.start <= now && now <= (session.end ?? span.end);
  const at = (time: number) => ({ left: `${positionOf(time, span)}%` });
  const { locale } = useClock();
  const clock = (time: number, showSeconds = false) => clockText(time, { locale, zone, showSeconds });
  // Room is in percent of this container. For a text of five characters, room 25 on a track 16
  // characters wide gives 4 - 5, which is clamped to no width; on one 40 wide it gives 10 - 5, and
  // the factor of 1000 lifts that to the full 6rem.
  return (
    <div className={cn('relative mt-5 border-b border-line @container', hasTwoRows ? 'h-15' : 'h-7.5')}>
      {ticksOf(span, zone, isLive ? now : undefined).map(({ time, isHour, hasLabel, room }) => (
        <div key={time} style={at(time)} className={cn('absolute inset-y-0 w-px', isHour ? 'bg-line' : 'bg-line-soft')}>
          {hasLabel && <TimeLabel text={clock(time)} room={room} />}
        </div>
      ))}
      {[session.start, session.end].map(
        (time) =>
          time !== undefined && <div key={time} style={at(time)} className="absolute inset-y-0 -ml-px w-0.75 bg-off" />,
      )}
      {children}
      {isLive && (
        <Present
          style={at(now)}
          label={clock(now)}
          lines={[
            `TDay: ${clock(now, true)}`,
            `Elapsed: ${durationText(now - session.start, true)}`,
            `Remaining: ${session.end === undefined ? '–' : durationText(session.end - now, true)}`,
          ]}
        />
      )}
    </div>
  );
}

/** With less room than its text needs, in percent of the bar, it is left out. Only the browser knows the bar's width. */
const TimeLabel = ({ text, room = 100, className }: { text: string; room?: number; className?: string }) => (
  <span
    style={{ maxWidth: `clamp(0px, (${room}cqw - ${text.length}ch) * 1000, 6rem)` }}
    className={cn(
      'absolute bottom-full left-0 -translate-x-1/2 overflow-hidden text-2xs whitespace-nowrap text-muted',
      className,
    )}
  >
    {text}
  </span>
);

interface PresentProps {
  style: { left: string };
  label: string;
  lines: string[];
}

/**
 * Its label is given no room of its own and so counts on the whole track; the hour labels nearby
 * are the ones that give way.
 */
function Present({ style, label, lines }: PresentProps) {
  // The lines serve as their own keys, so no two may be the same; their leading words see to that.
  const tip = useToolTip({ contentElement: lines.map((line) => <div key={line}>{line}</div>) });
  return (
    <>
      <div
        {...tip.anchor}
        style={style}
        className="absolute inset-y-0 -ml-0.5 w-1 border-l-2 border-dotted border-error"
      >
        <TimeLabel text={label} className="font-semibold text-error" />
      </div>
      {tip.toolTip}
    </>
  );
}
