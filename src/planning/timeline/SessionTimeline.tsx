/*
 * Turns a session and its runs into a bar with a title, or a warning if the times don't allow one.
 * It settles the zone and the drawn span once and hands the same two to the track and the run
 * bars, so that ticks, bars and clock texts agree.
 */
import { sortBy } from 'es-toolkit';
import { resolveTimeZone } from '../../ui/domain/resolveTimeZone.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { SessionTimelineRunBar } from './SessionTimelineRunBar.tsx';
import { SessionTimelineTrack } from './SessionTimelineTrack.tsx';
import { spanOfSession, type TimelineRun, type TimelineSession } from './timeline.ts';

interface SessionTimelineProps {
  session: TimelineSession;
  primaryRuns: readonly TimelineRun[];
  secondaryRuns?: readonly TimelineRun[];
  showPrimary?: boolean;
  showSecondary?: boolean;
  trackTimeZone?: string | null;
}

/**
 * The day depends on the zone: 23:00 on Friday in UTC is already Saturday in Kolkata.
 */
const dateText = (time: number, locale: string, timeZone: string) =>
  new Intl.DateTimeFormat(locale, { weekday: 'short', day: 'numeric', month: 'short', timeZone }).format(time);

/** A session as a bar of time with its runs. */
export function SessionTimeline({
  session,
  primaryRuns,
  secondaryRuns = [],
  showPrimary = true,
  showSecondary = false,
  trackTimeZone,
}: SessionTimelineProps) {
  const clock = useClock();
  const zone = resolveTimeZone(trackTimeZone, clock);
  // The span is reckoned from the primary runs even while they are hidden, so switching a row on
  // or off doesn't change the scale. Secondary runs that reach beyond it are cut off at its edge.
  const drawn = spanOfSession(session, primaryRuns, zone);
  // Comes up if either time is missing or unreadable. An end that isn't after the start is no
  // obstacle: the bar then runs to the end of the primary run with the highest number.
  if (!drawn) return <WarningMessage condensed isFixed text="Session doesn't have a start or end time" />;
  return (
    <div className="px-5 pb-1">
      <div className="flex gap-2 text-xs">
        <strong className="text-strong">{session.name}</strong>
        <span className="text-muted">{dateText(drawn.start, clock.locale, zone)}</span>
      </div>
      <SessionTimelineTrack span={drawn} session={drawn.session} hasTwoRows={showPrimary && showSecondary} zone={zone}>
        {showPrimary &&
          sortBy([...primaryRuns], ['NRun']).map((run, index) => (
            <SessionTimelineRunBar key={index} run={run} isPrimary zone={zone} span={drawn} />
          ))}
        {showSecondary &&
          secondaryRuns.map((run, index) => (
            <SessionTimelineRunBar key={index} run={run} isPrimary={false} zone={zone} span={drawn} />
          ))}
      </SessionTimelineTrack>
    </div>
  );
}
