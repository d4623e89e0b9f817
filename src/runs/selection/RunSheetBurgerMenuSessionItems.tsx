/*
 * Offers the sessions around the present time as menu items under up to three headings: live, next
 * and past. A single query result is split by `pickedSessions`, and all parts together decide
 * whether the race series has to be named. A click hands the session and everything above it to
 * the caller.
 */
import type { ReactNode } from 'react';
import { useGetSessionsInDateTimeRangeForRunSheetBurgerMenuQuery } from '../../api/generated/operations/GetSessionsInDateTimeRangeForRunSheetBurgerMenu.ts';
import { useSessionsAround } from '../../frame/home/useSessionsAround.ts';
import type { Selection } from '../../frame/SelectionContext.tsx';
import { useNow } from '../../frame/useNow.ts';
import { LiveDot } from '../../ui/LiveDot.tsx';
import { RunSheetsBurgerMenuItem } from './RunSheetsBurgerMenuItem.tsx';
import { pickedSessions } from './session-options.ts';

/** Leads to the sessions around now, of every race series. */
export function RunSheetBurgerMenuSessionItems({
  updateSelection,
}: {
  updateSelection: (fields: Partial<Selection>) => void;
}) {
  const now = useNow();
  const { sessions } = useSessionsAround(
    'GetSessionsInDateTimeRangeForRunSheetBurgerMenu',
    useGetSessionsInDateTimeRangeForRunSheetBurgerMenuQuery,
    now,
  );
  const { live, next, past } = pickedSessions(sessions, now);
  const seriesOf = ({ event }: (typeof sessions)[number]) => event?.season?.raceSeries;
  // Sessions without a race series share the ID undefined and count as one series. An empty list
  // has none and gives false, which doesn't matter where there are no items to draw.
  const isOneSeries = (list: typeof sessions) => new Set(list.map((session) => seriesOf(session)?._id)).size === 1;
  const needsNote = !isOneSeries([...live, ...next, ...past]);

  // With `withSeries` the series leads the title, so series "A" and session "Q" give "A Q", and
  // the note is left out in order not to say it twice.
  const items = (list: typeof sessions, withSeries = false) =>
    list.map((session) => {
      const { _id, name, event } = session;
      const series = seriesOf(session)?.name;
      const title = [withSeries && series, name].filter(Boolean).join(' ');
      // All four levels go out together, as the session may lie in another race series than the
      // present selection. A missing one is sent as null, because a field left out would keep its
      // old value.
      const onClick = () =>
        updateSelection({
          sessionID: _id,
          eventID: event?._id ?? null,
          seasonID: event?.season?._id ?? null,
          raceSeriesID: seriesOf(session)?._id ?? null,
        });
      return (
        <RunSheetsBurgerMenuItem
          key={_id}
          action={{ title, onClick }}
          note={needsNote && !withSeries ? series : null}
        />
      );
    });
  return (
    <>
      {live.length > 0 && <Heading mark={<LiveDot />}>Live Sessions</Heading>}
      {items(live, !isOneSeries(live))}
      {next.length > 0 && <Heading>Next Session</Heading>}
      {items(next)}
      {past.length > 0 && <Heading mark={<span className="size-2 rounded-full bg-off" />}>Past Sessions</Heading>}
      {items(past)}
    </>
  );
}

const Heading = ({ mark, children }: { mark?: ReactNode; children: ReactNode }) => (
  <div className="mt-1 flex items-center gap-2 border-t border-line-soft px-3 pt-2 pb-0.5 text-xs font-semibold text-muted">
    {mark}
    {children}
  </div>
);
