/*
 * Draws sessions as a column of buttons and passes the clicked session to `open`. Rows keep the
 * order of `sessions`, so sorting and grouping are up to the caller. One `isPast` covers the whole
 * list: it picks the icon, its colour, and whether the time shown counts from the end or to the
 * start. No clock runs in here, so the relative times move on when the caller renders with a new
 * `now`.
 */
import { cn } from '../../ui/cn.ts';
import { CalendarClock, CalendarDays, History } from '../../ui/icons.ts';
import { type Session, sessionNames, sessionTimes, sinceEnd, untilStart } from './sessionGroups.ts';

/**
 * `now` is in epoch milliseconds, as the functions of sessionGroups expect it.
 */
type SessionTimelineProps = { sessions: Session[]; isPast: boolean; now: number; open: (session: Session) => void };

/** Sessions one below the other, joined by a line. */
export function SessionTimeline({ sessions, isPast, now, open }: SessionTimelineProps) {
  if (sessions.length === 0) return <NoSessions text="No sessions" />;
  const Icon = isPast ? History : CalendarClock;
  return (
    <ol className="py-1">
      {sessions.map((session, i) => {
        // `title` is the uncut text for the tooltip; the row builds the same text from two parts
        // because they are shortened at different widths.
        const { title, series } = sessionNames(session);
        return (
          <li key={session._id} className="relative">
            {i < sessions.length - 1 && <span className="absolute top-9 left-6 h-5 border-l border-line" />}
            <button
              type="button"
              onClick={() => open(session)}
              className="flex w-full items-center gap-3 px-3 py-1.5 text-left outline-offset-[-2px] hover:bg-hover"
            >
              <span
                className={cn(
                  'grid size-6 shrink-0 place-items-center rounded-full text-white',
                  isPast ? 'bg-off' : 'bg-accent-fill',
                )}
              >
                <Icon size={14} aria-hidden />
              </span>
              <span className="min-w-0 flex-1">
                {/* The event's name is shortened sooner than that of the session. */}
                <span className="flex font-medium text-strong" title={title}>
                  <span className="min-w-0 truncate">{session.event?.name}</span>
                  <span className="max-w-3/4 shrink-0 truncate whitespace-pre">{` - ${session.name ?? ''}`}</span>
                </span>
                <span className="block truncate text-xs text-muted">{series}</span>
              </span>
              <span className="shrink-0 text-right">
                <span className="block">{isPast ? sinceEnd(session, now) : untilStart(session, now)}</span>
                <span className="block text-xs text-muted">{sessionTimes(session)}</span>
              </span>
            </button>
          </li>
        );
      })}
    </ol>
  );
}

/**
 * Exported so that other lists can show the same empty state with their own text.
 */
export const NoSessions = ({ text }: { text: string }) => (
  <p className="flex items-center justify-center gap-2 p-4 text-muted">
    <CalendarDays size={16} aria-hidden />
    {text}
  </p>
);
