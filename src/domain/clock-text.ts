type ClockText = { locale: string; zone?: string | null; showSeconds?: boolean };

const formatters = new Map<string, Intl.DateTimeFormat | null>();

/** Tables show thousands of times, and building a formatter takes longer than a thousand uses of it. */
function formatter(part: 'date' | 'time', { locale, zone, showSeconds }: ClockText) {
  const key = `${part} ${locale} ${zone} ${showSeconds}`;
  let found = formatters.get(key);
  if (found === undefined) {
    const fields: Intl.DateTimeFormatOptions =
      part === 'date' ? {} : { hour: '2-digit', minute: '2-digit', second: showSeconds ? '2-digit' : undefined };
    try {
      found = new Intl.DateTimeFormat(locale, { ...fields, timeZone: zone || undefined });
    } catch {
      found = null;
    }
    formatters.set(key, found);
  }
  return found;
}

/** An instant on a zone's clock (without a zone, this machine's); empty where the zone or locale is none. */
export const dateText = (milliseconds: number, options: ClockText) =>
  formatter('date', options)?.format(milliseconds) ?? '';
export const clockText = (milliseconds: number, options: ClockText) =>
  formatter('time', options)?.format(milliseconds) ?? '';
