import { zoneOffset } from './zones.ts';

type ClockText = {
  locale: string;
  zone?: string | null;
  showSeconds?: boolean;
  /** "05.01.2026, 09:30" in any language: for a column that is read from top to bottom. */
  isAligned?: boolean;
};

const formatters = new Map<string, Intl.DateTimeFormat | null>();

const day = { year: 'numeric', month: 'numeric', day: 'numeric' } as const;
const aligned: Intl.DateTimeFormatOptions = {
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
};
const fieldsOf = (showSeconds?: boolean) => ({
  date: day,
  time: { hour: '2-digit', minute: '2-digit', second: showSeconds ? '2-digit' : undefined } as const,
  both: { ...day, hour: 'numeric', minute: 'numeric', second: showSeconds ? 'numeric' : undefined } as const,
});

/** Tables show thousands of times, and building a formatter takes longer than a thousand uses of it. */
function formatter(part: 'date' | 'time' | 'both', { locale, zone, showSeconds, isAligned }: ClockText) {
  const key = `${part} ${locale} ${zone} ${showSeconds} ${isAligned}`;
  let found = formatters.get(key);
  if (found === undefined) {
    try {
      const fields = isAligned ? aligned : fieldsOf(showSeconds)[part];
      found = new Intl.DateTimeFormat(locale, { ...fields, timeZone: zone || 'UTC' });
    } catch {
      found = null;
    }
    formatters.set(key, found);
  }
  return found;
}

/** A formatter would keep the zone that this machine had when it was built, and laptops travel. */
const onClock = (milliseconds: number, zone: ClockText['zone']) =>
  zone ? milliseconds : milliseconds + zoneOffset(milliseconds);

/** An instant on a zone's clock (without a zone, this machine's); empty where the zone or locale is none. */
export const dateText = (milliseconds: number, options: ClockText) =>
  formatter('date', options)?.format(onClock(milliseconds, options.zone)) ?? '';
export const clockText = (milliseconds: number, options: ClockText) =>
  formatter('time', options)?.format(onClock(milliseconds, options.zone)) ?? '';
export const dateClockText = (milliseconds: number, options: ClockText) =>
  formatter('both', options)?.format(onClock(milliseconds, options.zone)) ?? '';
