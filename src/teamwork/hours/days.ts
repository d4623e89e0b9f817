import { memoize } from 'es-toolkit';

// A calendar date is the key under which its entries are stored: eight o'clock of that date, UTC. It stays the same date
// when the laptop comes into another time zone, and no day of it is shorter than others.

/** The calendar date that this machine has at an instant. */
export const dayKeyOf = (date: Date) =>
  new Date(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate(), 8)).toISOString();

export function addDays(day: string, days: number): string {
  const later = new Date(day);
  later.setUTCDate(later.getUTCDate() + days);
  return later.toISOString();
}

/** The Monday at or before a date. */
export const mondayOf = (day: string) => addDays(day, -((new Date(day).getUTCDay() + 6) % 7));

/** The Monday of the week that this machine has now. */
export const presentMonday = () => mondayOf(dayKeyOf(new Date()));

/** All calendar dates from one to the other, both included. */
export function dayKeysOf(first: string, last: string): string[] {
  const days: string[] = [];
  for (let day = first; day <= last; day = addDays(day, 1)) days.push(day);
  return days;
}

/** The first and the last instant of calendar dates, in UTC, where the entries of a period are read. */
export const utcFrameOf = (firstDay: string, lastDay: string) => ({
  firstDay: `${firstDay.slice(0, 10)}T00:00:00.000Z`,
  lastDay: `${lastDay.slice(0, 10)}T23:59:59.999Z`,
});

const heading = new Intl.DateTimeFormat('en-US', { weekday: 'short', month: 'short', day: 'numeric', timeZone: 'UTC' });

/** "Mo, Dec 14" */
export const dayHeading = memoize((dayKey: string): string => {
  const parts = Object.fromEntries(heading.formatToParts(new Date(dayKey)).map(({ type, value }) => [type, value]));
  return `${parts.weekday.slice(0, 2)}, ${parts.month} ${parts.day}`;
});
