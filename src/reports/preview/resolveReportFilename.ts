/** What the words in braces of a file name stand for, in the order in which they are offered. */
export const filenamePatternTokens = [
  'series',
  'season',
  'event',
  'date',
  'time',
  'title',
  'track',
  'eventType',
] as const;

type Token = (typeof filenamePatternTokens)[number];
export type FilenameValues = Partial<Record<Exclude<Token, 'date' | 'time'>, string | null>>;

const joined = (text: string) => text.replace(/\s+/g, '_');
const pad = (value: number) => String(value).padStart(2, '0');

/** The name of a download, without an extension; nothing where nothing is known of the event. */
export function resolveReportFilename(pattern: string | null | undefined, values: FilenameValues): string | undefined {
  const now = new Date();
  const known: Partial<Record<string, string | null>> = {
    ...values,
    date: [now.getDate(), now.getMonth() + 1, now.getFullYear() % 100].map(pad).join('/'),
    time: `${pad(now.getHours())}:${pad(now.getMinutes())}`,
  };
  const wordFor = (token: string) => joined((Object.hasOwn(known, token) && known[token]) || '');
  const name = pattern?.replace(/\{(\w+)\}/g, (_, token: string) => wordFor(token));
  if (name) return name;
  const { series, season, event } = values;
  return [series, season, event].flatMap((text) => (text ? [joined(text)] : [])).join('-') || undefined;
}

/** The name on the disk, where a "/" would begin a folder. */
export function downloadName(name: string | undefined, extension: '.pdf' | '.html'): string {
  if (!name) return '';
  const safe = name.replaceAll('/', '-');
  return safe.toLowerCase().endsWith(extension) ? safe : safe + extension;
}
