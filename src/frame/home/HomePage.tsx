/*
 * Shows the sessions that are on now, those just past and those to come, and opens the run sheets
 * of the one that is clicked. `useSessionsAround` delivers the sessions together with `until`, the
 * time up to which they are known, and `groupSessions` sorts them by the current time. Each part
 * of the page waits, fails or shows its list by how far `until` reaches. A click runs through
 * `open` and `select`, which set the selection and then change the page.
 */
import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';
import { useGetSessionsInDateTimeRangeQuery } from '../../api/generated/operations/GetSessionsInDateTimeRange.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Flag } from '../../ui/icons.ts';
import { LiveDot } from '../../ui/LiveDot.tsx';
import { SkeletonLoader } from '../../ui/LoadingIndicator.tsx';
import { useAuth } from '../AuthContext.tsx';
import { isDev } from '../base/log.ts';
import { runsheetsPaths } from '../base/paths.ts';
import { type Selection, useSelection } from '../SelectionContext.tsx';
import { TarnholmLogo } from '../TarnholmLogo.tsx';
import { useNow } from '../useNow.ts';
import { VelmoraLogo } from '../VelmoraLogo.tsx';
import { DevScenarioButton } from './DevScenarioButton.tsx';
import { NoSessions, SessionTimeline } from './SessionTimeline.tsx';
import { aheadText, groupSessions, type Session, sessionNames, timeLeft } from './sessionGroups.ts';
import { useSessionsAround } from './useSessionsAround.ts';

/** The sessions around today. One click leads into the run sheets of a session. */
export function HomePage() {
  // One time for the whole render, so that the grouping, the time left and the timelines agree
  // with each other.
  const now = useNow();
  const { isLoggedIn } = useAuth();
  const { updateSelection } = useSelection();
  const navigate = useNavigate();
  const { sessions, until, isError } = useSessionsAround(
    'GetSessionsInDateTimeRange',
    useGetSessionsInDateTimeRangeQuery,
    now,
    isLoggedIn,
  );
  // Sessions may be loaded only up to a time before now. The past ones can be shown then, but "No
  // active sessions" would be a guess, so the current and upcoming parts wait until this holds.
  const isNowKnown = until !== undefined && until > now;
  const { active, past, upcoming } = groupSessions(sessions, now);

  // Also called by `DevScenarioButton` with the selection it has generated, so both ways end on
  // the run sheets.
  function select(selection: Partial<Selection>) {
    updateSelection(selection);
    navigate(runsheetsPaths.getIndexPath());
  }
  // The levels above the session are set along with it, so that they belong together. One that the
  // session does not have is given as null, not left out.
  const open = ({ _id, event }: Session) =>
    select({
      raceSeriesID: event?.season?.raceSeries?._id ?? null,
      seasonID: event?.season?._id ?? null,
      eventID: event?._id ?? null,
      sessionID: _id,
    });

  // The caller says what "known" means for its list: for past sessions any `until` will do, for
  // upcoming ones it has to lie after now.
  const timeline = (list: Session[], isKnown: boolean, isPast: boolean) =>
    isKnown ? <SessionTimeline sessions={list} isPast={isPast} now={now} open={open} /> : <Waiting />;
  // After an error, what is known stays. With no `until` at all, only the message is left and both
  // groups go. With an `until` before now, the message stands above the past sessions, and the
  // upcoming group is gone. Active sessions that were found are shown in any case.
  return (
    <div className="@container flex min-h-full flex-col gap-6 p-4">
      <div className="flex items-center gap-4">
        <VelmoraLogo classNames="h-8" />
        {isDev() && <DevScenarioButton onReady={select} />}
      </div>
      <div className="grid max-w-300 grid-cols-1 items-start gap-4 @3xl:grid-cols-2">
        <h1 className="col-span-full text-md font-semibold text-strong">Current Active Sessions</h1>
        {!isNowKnown && !isError && <Waiting />}
        {!isNowKnown && isError && (
          <DataState
            data={undefined}
            isError
            failed="The sessions could not be loaded."
            className="col-span-full m-0 w-full"
          />
        )}
        {isNowKnown && active.length === 0 && (
          <div className="col-span-full border border-line">
            <NoSessions text="No active sessions" />
          </div>
        )}
        {active.map((session) => (
          <ActiveSession key={session._id} session={session} now={now} open={open} />
        ))}
        <div className="col-span-full grid grid-cols-1 items-start gap-4 @3xl:grid-cols-2">
          {(!isError || until !== undefined) && (
            <Group title="Past Sessions" note="(incl. last two days)">
              {timeline(past, until !== undefined, true)}
            </Group>
          )}
          {(!isError || isNowKnown) && (
            <Group title="Upcoming Sessions" note={`(${isNowKnown ? aheadText(until, now) : 'today and tomorrow'})`}>
              {timeline(upcoming, isNowKnown, false)}
            </Group>
          )}
        </div>
      </div>
      <TarnholmLogo classNames="mt-auto h-6 self-start" />
    </div>
  );
}

/**
 * Holds the place of a list that is not known yet, so that it is not taken for an empty one.
 */
const Waiting = () => (
  <div className="p-4">
    <SkeletonLoader />
  </div>
);

type ActiveSessionProps = { session: Session; now: number; open: (session: Session) => void };

/**
 * The whole card is one button, so a click anywhere on it opens the session. Its content is built
 * of spans made into blocks, since a button may not contain block elements such as div. The title
 * wraps and is shown in full, while the series is cut off at one line.
 */
function ActiveSession({ session, now, open }: ActiveSessionProps) {
  const { title, series } = sessionNames(session);
  return (
    <button
      type="button"
      onClick={() => open(session)}
      className="flex items-center gap-4 self-stretch border border-l-4 border-line border-l-success p-4 text-left hover:bg-hover"
    >
      <Flag size={20} className="shrink-0 text-muted" aria-hidden />
      <span className="min-w-0 flex-1">
        <span className="block text-lg font-semibold wrap-anywhere text-strong">{title}</span>
        <span className="block truncate text-muted">{series}</span>
      </span>
      <span className="flex shrink-0 items-center gap-2 text-md font-medium text-strong">
        <LiveDot isSaid />
        {timeLeft(session, now)}
      </span>
    </button>
  );
}

/**
 * `min-w-0` lets the section become narrower than its content. Without it a long line inside could
 * widen the grid column.
 */
const Group = ({ title, note, children }: { title: string; note: string; children: ReactNode }) => (
  <section className="min-w-0 border border-line">
    <h2 className="flex h-8 items-center gap-2 border-b border-line-soft bg-surface px-3 font-semibold text-strong">
      {title}
      <span className="text-xs font-normal text-muted">{note}</span>
    </h2>
    {children}
  </section>
);
