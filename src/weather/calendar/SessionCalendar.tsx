import FullCalendar from '@fullcalendar/react';
import dayGrid from '@fullcalendar/react/daygrid';
import theme from '@fullcalendar/react/themes/classic';
import timeGrid from '@fullcalendar/react/timegrid';
import '@fullcalendar/react/skeleton.css';
import '@fullcalendar/react/themes/classic/theme.css';
import './calendar.css';
import { type ComponentProps, useCallback } from 'react';
import { useClock } from '../../ui/domain/useClock.ts';
import { useIsForPaper } from '../../ui/drawEverything.ts';
import { CalendarEventLabel } from './CalendarEventLabel.tsx';
import { sessionsBetween, type TimedSession } from './calendar-sessions.ts';

type Calendar = ComponentProps<typeof FullCalendar>;
type Dates = Parameters<NonNullable<Calendar['datesSet']>>[0];

const plugins = [dayGrid, timeGrid, theme];
const toolbar = { start: 'prev,today,next', center: 'title', end: 'dayGridMonth,timeGridWeek,weekend,timeGridDay' };
const views = { weekend: { type: 'timeGrid', duration: { days: 3 }, buttonTextKey: 'weekend' } };
const hours = { hour: '2-digit', minute: '2-digit', hour12: false } as const;

const drawEntry: Calendar['eventContent'] = ({ event, view }) => (
  <CalendarEventLabel session={event.extendedProps.session} view={view.type} />
);

const usualStart = 8;

/** To the first session of the day, where that is earlier: on a clock far from the track's it may be at night. */
const scrollToSessions = (sessions: readonly TimedSession[], { end, start, view }: Dates) => {
  const hours = sessionsBetween(sessions, start.getTime(), end.getTime()).map(({ start }) =>
    new Date(start).getHours(),
  );
  view.calendar.scrollToTime({ hours: Math.min(usualStart, ...hours) });
};

/** Else the keys can't reach the hours out of sight. */
const openToKeys: Calendar['viewDidMount'] = ({ el }) => {
  for (const part of el.querySelectorAll<HTMLElement>('div'))
    if (/auto|scroll/.test(part.style.overflowY || part.style.overflow)) part.tabIndex = 0;
};

/** When sessions take place, on this machine's clock */
export function SessionCalendar({ sessions }: { sessions: readonly TimedSession[] }) {
  const isForPaper = useIsForPaper();
  const { laptopZone } = useClock();
  // Only those in sight: the calendar would go through all of them at each step. Given anew, they stand on the new clock.
  const entries = useCallback(
    async ({ start, end }: { start: Date; end: Date }) =>
      sessionsBetween(sessions, start.getTime(), end.getTime()).map(({ end, session, start }) => ({
        start,
        end: Number.isNaN(end) ? undefined : end,
        extendedProps: { session },
      })),
    [sessions, laptopZone],
  );
  return (
    <div className="session-calendar h-full text-base">
      <FullCalendar
        plugins={plugins}
        initialView="timeGridWeek"
        firstDay={1}
        nowIndicator
        // Paper has no height to fill, and nobody scrolls there.
        height={isForPaper ? 'auto' : '100%'}
        eventMinHeight={25}
        slotEventOverlap={false}
        // A race into the night is no race of two days.
        nextDayThreshold="09:00"
        headerToolbar={toolbar}
        views={views}
        slotHeaderFormat={hours}
        allDaySlot={false}
        toolbarTitleClass="text-xl!"
        scrollTimeReset={false}
        datesSet={(dates) => scrollToSessions(sessions, dates)}
        viewDidMount={openToKeys}
        todayHint="Today"
        events={entries}
        eventContent={drawEntry}
      />
    </div>
  );
}
