/*
 * Reads all sessions once for the whole calendar and hands on those that have a start. A list that
 * is here wins over an error, so a later failed read leaves the calendar in place, and the failure
 * text shows only where there is nothing to draw.
 */
import { useGetAllSessionsForCalendarViewQuery } from '../../api/generated/operations/GetAllSessionsForCalendarView.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { LoadingText } from '../../frame/LoadingText.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { lazily } from '../../ui/lazily.tsx';
import { timedSessions } from './calendar-sessions.ts';

/**
 * One element for both waits, first for the sessions and then for the calendar's code.
 */
const loading = <LoadingText classNames="p-4 text-xl" />;
const SessionCalendar = lazily(() => import('./SessionCalendar.tsx'), 'SessionCalendar', loading);

/** All sessions of all events */
export function CalendarPage() {
  const { data, isError } = useGetAllSessionsForCalendarViewQuery(undefined, {
    select: timedSessions,
    // Read anew, thousands of sessions are here sooner than this machine could store them.
    meta: { isNotStored: true },
    gcTime: 5 * 60_000,
  });
  return (
    <div className="h-full">
      <HiddenHeading />
      {data ? (
        <SessionCalendar sessions={data} />
      ) : isError ? (
        <DataState data={undefined} isError failed="The sessions could not be read." />
      ) : (
        loading
      )}
    </div>
  );
}
