import { sortBy } from 'es-toolkit';
import { type Instant, millisecondsOf, zoneOffset } from '../../domain/zones.ts';

// All instants and lengths are in milliseconds.
const HOUR = 3_600_000;
const TICK = 900_000;
/** The bar begins and ends on half an hour. */
const ROUNDING = 1_800_000;
/** Part of the bar beside the present that the labels of hours leave free */
const CLEARANCE = 0.02;

export interface TimelineRun {
  NRun: number;
  startTime?: Instant;
  endTime?: Instant;
  lapCount: number;
  runDescription?: string | null;
}

export interface TimelineSession {
  name?: string | null;
  tSessionStart?: Instant;
  tSessionEnd?: Instant;
}

export interface Span {
  start: number;
  end: number;
}

/** Where an instant lies on the bar, in percent. */
export const positionOf = (time: number, { start, end }: Span) =>
  end > start ? (100 * (time - start)) / (end - start) : 0;

/** What is drawn of a session, on the clock of a zone, and when it ends, if that is known. */
export function spanOfSession(
  { tSessionStart, tSessionEnd }: TimelineSession,
  runs: readonly TimelineRun[],
  zone: string,
) {
  const [begin, close] = [millisecondsOf(tSessionStart), millisecondsOf(tSessionEnd)];
  if (Number.isNaN(begin) || Number.isNaN(close)) return undefined;
  const lastEnd = millisecondsOf(sortBy([...runs], ['NRun']).at(-1)?.endTime);
  const end = close > begin ? close : Number.isNaN(lastEnd) ? begin : lastEnd;
  // Whole half hours of that clock, as it goes when the session begins.
  const offset = zoneOffset(begin, zone);
  return {
    session: { start: begin, end: close > begin ? close : undefined },
    start: Math.floor((begin + offset) / ROUNDING) * ROUNDING - offset,
    end: Math.ceil((end + offset) / ROUNDING) * ROUNDING - offset,
  };
}

/**
 * Quarters of an hour. `now` is given while the session runs. The room of a label is how far away the next one is, in
 * percent: on a bar too short for every hour, every second one stays, or every fourth.
 */
export function ticksOf({ start, end }: Span, zone: string, now = Number.POSITIVE_INFINITY) {
  const count = Math.floor((end - start) / TICK) + 1;
  return Array.from({ length: Math.max(0, count) }, (_, index) => {
    const time = start + index * TICK;
    const hour = (time + zoneOffset(time, zone)) / HOUR;
    const isHour = Number.isInteger(hour);
    const fromNow = Math.abs(time - now);
    // The greatest power of two that divides it: one hour for 11:00, two for 10:00, four for 12:00.
    const toNext = (hour & -hour) * HOUR;
    return {
      time,
      isHour,
      hasLabel: isHour && fromNow >= CLEARANCE * (end - start),
      room: (100 * Math.min(toNext, fromNow)) / (end - start),
    };
  });
}

/** The part of the bar that a run covers, in percent; nothing for one that isn't on it. */
export function barOf({ startTime, endTime }: TimelineRun, span: Span) {
  const left = Math.max(0, positionOf(millisecondsOf(startTime), span));
  const right = Math.min(100, positionOf(millisecondsOf(endTime), span));
  return right > left ? { left, width: right - left } : undefined;
}

/** 1h 05m, or 1h 05m 09s. */
export function durationText(milliseconds: number, withSeconds = false) {
  const seconds = Math.max(0, Math.floor(milliseconds / 1000));
  const pad = (value: number) => String(value).padStart(2, '0');
  const text = `${Math.floor(seconds / 3600)}h ${pad(Math.floor(seconds / 60) % 60)}m`;
  return withSeconds ? `${text} ${pad(seconds % 60)}s` : text;
}
