import { useMemo, useState } from 'react';
import { addDays, dayKeysOf, mondayOf, utcFrameOf } from './days.ts';

const dateText = new Intl.DateTimeFormat('en-GB', { day: '2-digit', month: '2-digit', year: 'numeric' });

/** The week that a time sheet shows: at first the present one. */
export function useTimesheetNavigation() {
  const [monday, setMonday] = useState(() => mondayOf(new Date()));
  return useMemo(() => {
    const lastDay = addDays(monday, 6);
    lastDay.setHours(23, 59, 59, 999);
    return {
      timeFrameToRender: { firstDay: monday, lastDay },
      timeFrameToRenderUtc: utcFrameOf(monday, lastDay),
      /** The seven days as entries are stored under them. */
      days: dayKeysOf(monday, lastDay),
      displayedDateRange: `${dateText.format(monday)} - ${dateText.format(lastDay)}`,
      setToCurrentWeek: () => setMonday(mondayOf(new Date())),
      setToPrevWeek: () => setMonday(addDays(monday, -7)),
      setToNextWeek: () => setMonday(addDays(monday, 7)),
    };
  }, [monday]);
}

export type TimesheetNavigation = ReturnType<typeof useTimesheetNavigation>;
