export type Instant = string | number | Date | null | undefined;

/** Milliseconds since 1970; not-a-number for nothing and for what names no instant. */
export function millisecondsOf(instant: Instant): number {
  if (instant === null || instant === undefined || instant === '') return Number.NaN;
  return typeof instant === 'number' ? instant : new Date(instant).getTime();
}

const clocks = new Map<string, Intl.DateTimeFormat | null>();

/** Building a formatter takes longer than a thousand uses of it. */
function clockOf(zone: string): Intl.DateTimeFormat | null {
  let clock = clocks.get(zone);
  if (clock === undefined) {
    try {
      clock = new Intl.DateTimeFormat('en-US', {
        timeZone: zone,
        hourCycle: 'h23',
        year: 'numeric',
        month: 'numeric',
        day: 'numeric',
        hour: 'numeric',
        minute: 'numeric',
        second: 'numeric',
      });
    } catch {
      clock = null;
    }
    clocks.set(zone, clock);
  }
  return clock;
}

export const isKnownZone = (zone: string) => clockOf(zone) !== null;

export const laptopZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone;

function readOffset(milliseconds: number, clock: Intl.DateTimeFormat): number {
  const field: Record<string, number> = {};
  for (const { type, value } of clock.formatToParts(milliseconds)) field[type] = Number(value);
  // Not Date.UTC, which reads the year 20, on the way to a typed 2025, as 1920.
  const wall = new Date(0);
  wall.setUTCFullYear(field.year, field.month - 1, field.day);
  return wall.setUTCHours(field.hour, field.minute, field.second) - Math.floor(milliseconds / 1000) * 1000;
}

const quarter = 900_000;
/** A quarter of an hour before the last instant that a date can hold */
const lastQuarter = 8.64e15 - quarter;
/** By zone and quarter of an hour, so that all laps of a quarter share one look-up; not-a-number where clocks change. */
const offsets = new Map<string, number>();

/** How far a zone's clock is ahead of UTC at an instant, in milliseconds; without a zone, that of this machine. */
export function zoneOffset(milliseconds: number, zone?: string | null): number {
  if (!zone) return -new Date(milliseconds).getTimezoneOffset() * 60_000;
  const clock = clockOf(zone);
  if (!clock || !(Math.abs(milliseconds) <= lastQuarter)) return Number.NaN;
  const start = Math.floor(milliseconds / quarter) * quarter;
  const key = `${zone} ${start}`;
  let offset = offsets.get(key);
  if (offset === undefined) {
    offset = readOffset(start, clock);
    // Most clocks change on a quarter, but St. John's has done so a minute after midnight.
    if (offset !== readOffset(start + quarter - 1000, clock)) offset = Number.NaN;
    if (offsets.size > 20_000) offsets.clear();
    offsets.set(key, offset);
  }
  return Number.isNaN(offset) ? readOffset(milliseconds, clock) : offset;
}

const isoText = (milliseconds: number) =>
  Number.isNaN(new Date(milliseconds).getTime()) ? '' : new Date(milliseconds).toISOString();

/** What a clock in the zone shows, as YYYY-MM-DDTHH:MM:SS.mmm; empty for an unreadable instant or an unknown zone. */
export function convertUtcToLocalTime(instant: Instant, zone?: string | null): string {
  const milliseconds = millisecondsOf(instant);
  // ISO text writes years after 9999 as "+010000".
  return isoText(milliseconds + zoneOffset(milliseconds, zone))
    .slice(0, -1)
    .replace(/^\+0*/, '');
}

/** This machine's clock at an instant, as YYYY-MM-DDTHH:MM:SS. */
export const convertToLocalTime = (instant: Instant) => convertUtcToLocalTime(instant).replace(/\.\d+$/, '');

const wallClockText = /^(\d{4,6})-(\d\d)(?:-(\d\d)(?:[T ](\d\d)(?::?(\d\d)(?::?(\d\d)(?:[.,](\d{1,9}))?)?)?)?)?$/;

function readWallClock(text: string): number {
  const match = wallClockText.exec(text.trim());
  if (!match) return Number.NaN;
  const [year, month, day, hour, minute, second] = match.slice(1, 7).map((part) => Number(part ?? 0));
  const fraction = Math.floor(Number(`0.${match[7] ?? 0}`) * 1000 + 1e-6);
  const date = new Date(0);
  date.setUTCFullYear(year, month - 1, match[3] ? day : 1);
  const isDate = date.getUTCMonth() === month - 1 && (!match[3] || date.getUTCDate() === day);
  const isTime = hour < 24 && minute < 60 && second < 60;
  return isDate && isTime ? date.setUTCHours(hour, minute, second, fraction) : Number.NaN;
}

const day = 86_400_000;

/**
 * The instant at which a clock in the zone shows the given time. When clocks go back, a time comes twice: it is the one
 * nearer to `near`, else the first. When they go forward, a time left out is read as if they hadn't yet (02:30 is 03:30).
 */
export function convertLocalTimeToUtc(
  wallClock: string | null | undefined,
  zone?: string | null,
  near?: Instant,
): string {
  if (!wallClock || (zone && !isKnownZone(zone))) return '';
  const wall = readWallClock(wallClock);
  if (Number.isNaN(wall)) return /[Zz]$|[+-]\d\d:?\d\d$/.test(wallClock) ? isoText(Date.parse(wallClock)) : '';
  const before = zoneOffset(wall - day, zone);
  const after = zoneOffset(wall + day, zone);
  const [first, second] = [wall - before, wall - after];
  const known = millisecondsOf(near);
  const isBefore = zoneOffset(first, zone) === before && !(Math.abs(second - known) < Math.abs(first - known));
  return isoText(!isBefore && zoneOffset(second, zone) === after ? second : first);
}
