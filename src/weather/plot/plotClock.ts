import { convertUtcToLocalTime, type Instant, millisecondsOf, zoneOffset } from '../../domain/zones.ts';
import { earliestOf, latestOf, type WeatherDocument } from './weather-documents.ts';

/** In milliseconds. What lies further apart is of another event, perhaps of another season. */
const WEEK = 7 * 24 * 3_600_000;

/** Of each event, from the first reading to the last */
function spansOf(documents: readonly WeatherDocument[]) {
  const spans = documents
    .map((document) => ({ start: earliestOf(document), end: latestOf(document) }))
    .filter(({ start }) => Number.isFinite(start))
    .sort((a, b) => a.start - b.start);
  const joined: typeof spans = [];
  for (const span of spans) {
    const last = joined.at(-1);
    if (last && span.start - last.end < WEEK) last.end = Math.max(last.end, span.end);
    else joined.push(span);
  }
  return joined;
}

/**
 * How far the clock of a plot is ahead of UTC at a time, in milliseconds. It is the same for a whole event, or lines
 * would run back over themselves when clocks go back: as it is now, or was at its end.
 */
export function plotOffset(documents: readonly WeatherDocument[], timeZone: string): (time: number) => number {
  const spans = spansOf(documents).map(({ start, end }) => ({
    from: start - WEEK,
    offset: zoneOffset(Math.min(Math.max(Date.now(), start), end), timeZone),
  }));
  return (time) => (spans.findLast(({ from }) => from < time) ?? spans[0])?.offset ?? zoneOffset(time, timeZone);
}

/** An instant as a wall-clock text of the plot */
export function plotClock(documents: readonly WeatherDocument[], timeZone: string): (instant: Instant) => string {
  const offsetAt = plotOffset(documents, timeZone);
  return (instant) => {
    const time = millisecondsOf(instant);
    return convertUtcToLocalTime(time + offsetAt(time), 'UTC');
  };
}
