import { memoize } from 'es-toolkit';

/** A calendar date of this machine, as entries are stored under it: eight o'clock of that date, UTC. */
export const dayKeyOf = (date: Date) =>
  new Date(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate(), 8)).toISOString();

/** The same time of day some calendar days later. */
export function addDays(date: Date, days: number): Date {
  const later = new Date(date);
  later.setDate(later.getDate() + days);
  return later;
}

/** Midnight of the Monday at or before the date, by the clock of this machine. */
export function mondayOf(date: Date): Date {
  const monday = addDays(date, -((date.getDay() + 6) % 7));
  monday.setHours(0, 0, 0, 0);
  return monday;
}

/** The keys of all calendar dates from one to the other, both included. */
export function dayKeysOf(first: Date, last: Date): string[] {
  const days: string[] = [];
  const end = dayKeyOf(last);
  for (let day = first; dayKeyOf(day) <= end; day = addDays(day, 1)) days.push(dayKeyOf(day));
  return days;
}

/** The first and the last instant of calendar dates, in UTC, where the entries of a period are read. */
export const utcFrameOf = (firstDay: Date, lastDay: Date) => ({
  firstDay: `${dayKeyOf(firstDay).slice(0, 10)}T00:00:00.000Z`,
  lastDay: `${dayKeyOf(lastDay).slice(0, 10)}T23:59:59.999Z`,
});

const heading = new Intl.DateTimeFormat('en-US', { weekday: 'short', month: 'short', day: 'numeric', timeZone: 'UTC' });

/** "Mo, Dec 14" */
export const dayHeading = memoize((dayKey: string): string => {
  const parts = Object.fromEntries(heading.formatToParts(new Date(dayKey)).map(({ type, value }) => [type, value]));
  return `${parts.weekday.slice(0, 2)}, ${parts.month} ${parts.day}`;
});
