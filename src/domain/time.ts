import { isSameUnit, visibleText } from './unit-spelling.ts';
import { convertUtcToLocalTime, type Instant } from './zones.ts';

/** The lap time that stands for a missing one. */
const missingTime = 999;

const pad = (value: number, length = 2) => String(value).padStart(length, '0');

/** The first of several sources that has a lap time. */
export const firstLapTime = (...times: (number | null | undefined)[]) =>
  times.find((time): time is number => isTime(time) && time !== missingTime);

const isTime = (value: number | null | undefined): value is number =>
  typeof value === 'number' && Number.isFinite(value);

/** Sums of lap times carry noise in their last binary digits: 4.9999999999 s are whole 5 s, and x.0005 s rounds up. */
const noise = 1e-9;
const whole = (value: number) => Math.floor(value + noise);
const rounded = (value: number) => Math.floor(value + 0.5 + noise);

/** Lap and stint times: 1:23.456, without milliseconds 1:23, from an hour on hours and minutes. */
export function timeString(
  seconds: number | null | undefined,
  withMillis = true,
  showSecondsAsMinutes = false,
): string {
  if (!isTime(seconds) || seconds === missingTime) return '';
  const magnitude = Math.abs(seconds);
  const showsMillis = withMillis && !(showSecondsAsMinutes && magnitude < 60);
  // Rounded before it is cut into minutes and seconds, or 119.6 s would read 1:60.
  const millis = showsMillis ? rounded(magnitude * 1000) : rounded(magnitude) * 1000;
  const sign = seconds < 0 && millis > 0 ? '-' : '';
  if (millis >= 3_600_000) {
    const minutes = Math.max(60, whole(magnitude / 60));
    return `${sign}${pad(Math.floor(minutes / 60))}:${pad(minutes % 60)}`;
  }
  const minutes = Math.floor(millis / 60_000);
  const rest = Math.floor((millis % 60_000) / 1000);
  const fraction = showsMillis ? `.${pad(millis % 1000, 3)}` : '';
  if (minutes > 0) return `${sign}${minutes}:${pad(rest)}${fraction}`;
  if (showSecondsAsMinutes) return `${sign}00:${pad(rest)}`;
  return `${sign}${showsMillis ? rest : pad(rest)}${fraction}`;
}

/** Durations: 05.250, 12:05, 01:02:05. */
export function timeStringFromSeconds(
  seconds: number | null | undefined,
  withMillis = false,
  withSeconds = true,
): string {
  if (!isTime(seconds)) return '';
  if (seconds === 0) return withMillis ? '00:00:00.000' : withSeconds ? '00:00:00' : '00:00';
  const magnitude = Math.abs(seconds);
  const allMillis = rounded(magnitude * 1000);
  const sign = seconds < 0 && allMillis > 0 ? '-' : '';
  if (allMillis < 1000) return `${sign}0.${pad(allMillis, 3)}`;
  const millis = withMillis || magnitude < 1 ? allMillis : whole(magnitude) * 1000;
  const fraction = withMillis ? `.${pad(millis % 1000, 3)}` : '';
  const all = Math.floor(millis / 1000);
  if (all < 60) return `${sign}${pad(all)}${fraction}`;
  const hours = all >= 3600 ? `${pad(Math.floor(all / 3600))}:` : '';
  const rest = withMillis || withSeconds ? `:${pad(all % 60)}${fraction}` : '';
  return `${sign}${hours}${pad(Math.floor(all / 60) % 60)}${rest}`;
}

/** Waits and remaining times: 12, 03:12, 01:03:12, at most >99:00:00. */
export function millisecondsToHMSString(milliseconds: number | null | undefined, withMillis = false): string {
  if (!isTime(milliseconds)) return '';
  const magnitude = rounded(Math.abs(milliseconds));
  const seconds = withMillis ? Math.floor(magnitude / 1000) : rounded(magnitude / 1000);
  const hours = Math.floor(seconds / 3600);
  if (hours > 99) return '>99:00:00';
  const sign = milliseconds < 0 && (withMillis ? magnitude : seconds) > 0 ? '-' : '';
  const parts = [hours, Math.floor(seconds / 60) % 60, seconds % 60].slice(hours > 0 ? 0 : seconds >= 60 ? 1 : 2);
  return sign + parts.map((part) => pad(part)).join(':') + (withMillis ? `.${pad(magnitude % 1000, 3)}` : '');
}

export function timeHMSString(seconds: number | null | undefined): string {
  if (!isTime(seconds) || seconds === missingTime) return '';
  const all = rounded(Math.abs(seconds));
  const sign = seconds < 0 && all > 0 ? '-' : '';
  return `${sign}${pad(Math.floor(all / 3600))}h ${pad(Math.floor(all / 60) % 60)}m ${pad(all % 60)}s`;
}

/** This machine's clock at an instant: HH:MM:SS. */
export const tDayString = (instant: Instant) => convertUtcToLocalTime(instant).slice(11, 19);

/** DD.MM.YYYY, HH:MM on this machine's clock. */
export const readableDayCommaTime = (instant: Instant) =>
  convertUtcToLocalTime(instant).replace(/^(\d+)-(\d\d)-(\d\d)T(\d\d:\d\d).*$/, '$3.$2.$1, $4');

/** Date and time as this machine's language writes them. */
export const formatLocalDateTime = (instant: Instant) =>
  convertUtcToLocalTime(instant) === '' ? '' : new Date(instant as string | number | Date).toLocaleString();

/** What may stand behind a time with so many colons. */
const unitsOfTime = [['s'], ['s', 'min'], ['s', 'h']];

/**
 * One time, perhaps with its unit: "1:23:456" and "10-20" are none that anybody meant, "15 min" are no 15 seconds, and
 * none lasts less than nothing.
 */
export function isTypedTime(text: string): boolean {
  const [, time, unit] = /^\s*\+?\s*(\d*(?::\d{0,2}){0,2}(?:[.,]\d*)?)([^\d:.,]*)$/.exec(visibleText(text)) ?? [];
  if (time === undefined) return false;
  return !unit.trim() || unitsOfTime[time.split(':').length - 1].some((own) => isSameUnit(unit, own));
}

/** A lap time or duration as typed (1:23.456, 1:23,456, 83.456) in seconds; null for what is none. */
export function parseTime(text: string | number | null | undefined): number | null {
  if (typeof text === 'number') return Number.isFinite(text) ? Math.abs(text) : null;
  const digits = (text ?? '').replace(/[^\d:,.]/g, '').replaceAll(',', '.');
  const parts = digits.split(':');
  if (!/\d/.test(digits) || parts.length > 3) return null;
  const seconds = parts.reduce((sum, part) => sum * 60 + (Number.parseFloat(part) || 0), 0);
  // 60 + 23.456 can differ from 83.456 in the last binary digit.
  return parts.length === 1 ? seconds : Number(seconds.toFixed(9));
}
