type Time = string | number | Date | null | undefined;
type Direction = 'asc' | 'desc';

/** A missing time counts as now: what has no start yet stands after everything that has begun. */
const instant = (time: Time, now = Date.now()) =>
  time === null || time === undefined || time === '' ? now : new Date(time).getTime();

/** One "now" for both, or two missing times would differ whenever a millisecond passes between them. */
export function sortTimeArray(a: Time, b: Time) {
  const now = Date.now();
  return instant(a, now) - instant(b, now);
}

const byTime =
  <T>(read: (record: T) => Time) =>
  (direction: Direction | (string & {}) = 'asc') =>
  (a: T, b: T) =>
    direction === 'asc' ? sortTimeArray(read(a), read(b)) : sortTimeArray(read(b), read(a));

export const sortByStartTime = byTime((record: { startTime?: Time }) => record.startTime);
export const sortByRunSheetStartTime = byTime(
  (record: { runSheet?: { startTime?: Time } | null }) => record.runSheet?.startTime,
);
export const sortByEventStartTime = byTime((record: { tEventStart?: Time }) => record.tEventStart);
export const sortBySessionStartTime = byTime((record: { tSessionStart?: Time }) => record.tSessionStart);
export const sortByCreatedAt = byTime((record: { createdAt?: Time }) => record.createdAt);

export const sortByTime = byTime((record: { time?: Time }) => record.time)('asc');

const byUpdate = byTime((record: { updatedAt?: Time }) => record.updatedAt);
export const sortByUpdatedAt = (ascending: boolean) => byUpdate(ascending ? 'asc' : 'desc');

type SeasonWithEvents = { events?: readonly ({ tEventStart?: Time } | null)[] | null };

const firstEvent = (season: SeasonWithEvents) => {
  const starts = season.events?.map((event) => instant(event?.tEventStart));
  return starts?.length ? Math.min(...starts) : Number.NaN;
};

/** Seasons without events compare as not-a-number, which a sort takes for equal. */
export const sortSeasonByEventStartTime = (a: SeasonWithEvents, b: SeasonWithEvents) => firstEvent(a) - firstEvent(b);

type Name = string | number | null | undefined;

const compareTexts = (a: Name, b: Name) => {
  if (a === null || a === undefined || a === '' || b === null || b === undefined || b === '') return 0;
  const first = String(a).toLowerCase().trim();
  const second = String(b).toLowerCase().trim();
  return first < second ? -1 : first > second ? 1 : 0;
};

export const sortByName = (a: { name?: Name }, b: { name?: Name }) => compareTexts(a.name, b.name);
export const sortByUsername = (a: { username?: Name }, b: { username?: Name }) => compareTexts(a.username, b.username);
export const sortByIssueNumber = (a: { number?: Name }, b: { number?: Name }) => compareTexts(a.number, b.number);
export const sortByLabel = (a: { label?: Name }, b: { label?: Name }) => compareTexts(a.label, b.label);

type EventMember = { name?: Name; isInEvent?: boolean | null };

export const sortByIsInEventAndName = (a: EventMember, b: EventMember) =>
  a.name && b.name ? Number(b.isInEvent ?? false) - Number(a.isInEvent ?? false) || compareTexts(a.name, b.name) : 0;

type SessionRun = { session?: { tSessionStart?: Time } | null; NRunTiming?: number | null };

export const sortBySessionTimeAndRunNumber = (a: SessionRun, b: SessionRun) => {
  const bySession = sortTimeArray(a.session?.tSessionStart, b.session?.tSessionStart);
  if (bySession) return bySession;
  // Infinity - Infinity is not a number, so two runs without a number need the last term.
  return (a.NRunTiming || Number.POSITIVE_INFINITY) - (b.NRunTiming || Number.POSITIVE_INFINITY) || 0;
};

const naturally = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** The order of a column: "Run 2" stands before "Run 10", and what is missing first. */
export function compareNaturally(a: unknown, b: unknown): number {
  const isMissing = (value: unknown) => value === null || value === undefined || value === '';
  if (isMissing(a) || isMissing(b)) return Number(isMissing(b)) - Number(isMissing(a));
  return typeof a === 'string' || typeof b === 'string'
    ? naturally.compare(String(a), String(b))
    : Number(a) - Number(b) || 0;
}
