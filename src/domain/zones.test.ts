/*
 * Checks the conversions between instants and wall clocks against a fixed table and against times
 * that a clock change repeats or leaves out. The rows of the table run with a named zone, which
 * goes through Intl, and with the machine's zone, which goes through the offset of Date. For the
 * latter TZ of the process is set, and put back after each test.
 */
import { afterEach, expect, test } from 'vitest';
import { readableDayCommaTime, tDayString } from './time.ts';
import { convertServerValueToDisplayString, parseInputStringToServerValue } from './values.ts';
import { convertLocalTimeToUtc, convertToLocalTime, convertUtcToLocalTime } from './zones.ts';

const machineZone = process.env.TZ;
afterEach(() => {
  process.env.TZ = machineZone;
});

// Offsets as the public time-zone database has them: both clock changes of a year, and zones of half and quarter hours.
const clocks = [
  ['Europe/Paris', '2024-03-31T00:59:59.999Z', '2024-03-31T01:59:59.999'],
  ['Europe/Paris', '2024-03-31T01:00:00.000Z', '2024-03-31T03:00:00.000'],
  ['Europe/Paris', '2024-10-27T01:00:00.000Z', '2024-10-27T02:00:00.000'],
  ['America/New_York', '2024-03-10T06:59:00.000Z', '2024-03-10T01:59:00.000'],
  ['America/New_York', '2024-03-10T07:00:00.000Z', '2024-03-10T03:00:00.000'],
  ['America/New_York', '2024-11-03T06:30:00.000Z', '2024-11-03T01:30:00.000'],
  ['Australia/Adelaide', '2024-01-15T00:00:00.000Z', '2024-01-15T10:30:00.000'],
  ['Australia/Adelaide', '2024-07-15T00:00:00.000Z', '2024-07-15T09:30:00.000'],
  ['Australia/Lord_Howe', '2024-04-06T14:59:00.000Z', '2024-04-07T01:59:00.000'],
  ['Asia/Kolkata', '2024-05-01T18:30:00.123Z', '2024-05-02T00:00:00.123'],
  ['Asia/Kathmandu', '2024-05-01T18:15:00.000Z', '2024-05-02T00:00:00.000'],
  // a minute after midnight
  ['America/St_Johns', '2010-03-14T03:30:59.000Z', '2010-03-14T00:00:59.000'],
  ['America/St_Johns', '2010-03-14T03:31:00.000Z', '2010-03-14T01:01:00.000'],
  ['America/Sao_Paulo', '2024-11-03T17:00:00.000Z', '2024-11-03T14:00:00.000'],
] as const;

test.each(clocks)('%s at %s shows %s', (zone, instant, wallClock) => {
  // St. John's changes at 03:31Z, inside the quarter that starts at 03:30Z. The offsets at the two
  // ends of that quarter differ, so `zoneOffset` reads the instant itself: 03:30:59 less three and
  // a half hours is 00:00:59, and a second later only two and a half are taken off.
  expect(convertUtcToLocalTime(instant, zone)).toBe(wallClock);
  // 01:30 comes twice when New York's clocks go back, and means the first.
  const isSecond = zone === 'America/New_York' && instant.startsWith('2024-11');
  const isSecondInParis = zone === 'Europe/Paris' && instant.startsWith('2024-10');
  // These rows hold the second instant, so an hour is taken off: 05:30Z and 06:30Z both show 01:30
  // in New York, and 05:30Z is expected back.
  const first = isSecond || isSecondInParis ? new Date(Date.parse(instant) - 3_600_000).toISOString() : instant;
  expect(convertLocalTimeToUtc(wallClock, zone)).toBe(first);
  // The machine's own clock by its own road
  process.env.TZ = zone;
  expect(convertToLocalTime(instant)).toBe(wallClock.slice(0, 19));
  expect(convertLocalTimeToUtc(wallClock)).toBe(first);
});

test('a time that comes twice is the one nearer to what stood there', () => {
  const typed = (near: string | null, time = '2026-10-25T02:49') => convertLocalTimeToUtc(time, 'Europe/Paris', near);
  expect(typed('2026-10-25T01:48:00Z')).toBe('2026-10-25T01:49:00.000Z');
  expect(typed('2026-10-25T00:48:00Z')).toBe('2026-10-25T00:49:00.000Z');
  // With nothing to be near to, the distances are not-a-number, the comparison fails and the first
  // stays.
  expect(typed(null)).toBe('2026-10-25T00:49:00.000Z');
  // 01:59 comes only once. The later candidate, 00:59Z, is nearer but is refused, as the clock is
  // still two hours ahead of UTC then, not one.
  expect(typed('2026-10-25T01:48:00Z', '2026-10-25T01:59')).toBe('2026-10-24T23:59:00.000Z');
  expect(typed('2026-10-25T00:48:00Z', '2026-10-25T03:01')).toBe('2026-10-25T02:01:00.000Z');
});

test('a time that the clocks leave out is an hour later', () => {
  // The offset of the day before, one hour, gives 01:30Z, and that of the day after gives 00:30Z.
  // Neither is in force at its own instant, so the first is taken, which the clock shows as 03:30.
  expect(convertLocalTimeToUtc('2024-03-31T02:30', 'Europe/Paris')).toBe('2024-03-31T01:30:00.000Z');
});

test.each([
  ['2024-06-15', '2024-06-14T22:00:00.000Z'],
  ['2024-06-15 16:00', '2024-06-15T14:00:00.000Z'],
  ['2024-06-15T16:00:00Z', '2024-06-15T16:00:00.000Z'],
  ['2024-06-15T16:00:00-04:00', '2024-06-15T20:00:00.000Z'],
  ['2024-02-30T10:00', ''],
  ['2024-06-15T25:00', ''],
  ['Saturday', ''],
  ['', ''],
])('in Paris %s is typed for %s', (text, instant) => {
  // Text with a Z or an offset doesn't match the wall-clock pattern and is parsed as an instant,
  // whatever the zone. 30 February would roll over to 1 March, and the changed month gives it
  // away.
  expect(convertLocalTimeToUtc(text, 'Europe/Paris')).toBe(instant);
});

test('unknown zones and unreadable instants are empty', () => {
  expect(convertLocalTimeToUtc('2024-06-15T16:00', 'Europe/Atlantis')).toBe('');
  expect(convertUtcToLocalTime('2024-06-15T16:00Z', 'Europe/Atlantis')).toBe('');
  expect([convertUtcToLocalTime('soon'), convertUtcToLocalTime(null), convertToLocalTime('')]).toEqual(['', '', '']);
});

test('a date field shows and reads this machine’s clock with the offset of its own day', () => {
  process.env.TZ = 'Europe/Berlin';
  const type = 'datetime-local';
  // Berlin is one hour ahead of UTC in January and two in July, whatever the day of the test run.
  expect(convertServerValueToDisplayString({ value: '2024-01-15T10:30:45.000Z', type })).toBe('2024-01-15T11:30');
  expect(parseInputStringToServerValue({ input: '2024-07-15T12:30', type })).toBe('2024-07-15T10:30:00.000Z');
  expect(tDayString('2024-07-15T10:30:45Z')).toBe('12:30:45');
  expect(readableDayCommaTime('2024-07-05T22:30:45Z')).toBe('06.07.2024, 00:30');
});
