import { useMemo, useState } from 'react';
import { addDays, dayKeyOf, dayKeysOf, mondayOf, presentMonday, utcFrameOf } from './days.ts';
import { useWhileAway } from './useWhileAway.ts';

const dateText = new Intl.DateTimeFormat('en-GB', {
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  timeZone: 'UTC',
});

/** `isPresent`: it was the present week when it was chosen. */
const showWeekOf = (day: string) => {
  const monday = mondayOf(day);
  return { monday, isPresent: monday === presentMonday() };
};

/** The week that a time sheet shows: the present one, also for whoever comes back on Monday, until another is chosen. */
export function useTimesheetNavigation() {
  const [{ monday, isPresent }, setWeek] = useState(() => showWeekOf(presentMonday()));
  useWhileAway((since) => {
    const wasPresent = isPresent || monday === mondayOf(dayKeyOf(since));
    if (!wasPresent || monday === presentMonday()) return;
    // Hours that were left in their field are saved under the day that they were typed for.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    setWeek(showWeekOf(presentMonday()));
  });
  return useMemo(() => {
    const sunday = addDays(monday, 6);
    const goTo = (day: string) => setWeek(showWeekOf(day));
    return {
      timeFrameToRenderUtc: utcFrameOf(monday, sunday),
      /** The seven days as entries are stored under them. */
      days: dayKeysOf(monday, sunday),
      displayedDateRange: `${dateText.format(new Date(monday))} - ${dateText.format(new Date(sunday))}`,
      setToCurrentWeek: () => goTo(presentMonday()),
      setToPrevWeek: () => goTo(addDays(monday, -7)),
      setToNextWeek: () => goTo(addDays(monday, 7)),
    };
  }, [monday]);
}

export type TimesheetNavigation = ReturnType<typeof useTimesheetNavigation>;
