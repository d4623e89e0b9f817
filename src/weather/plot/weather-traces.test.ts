/*
 * Checks the way from stored readings to what a plot draws: where lines break, how days lie over
 * each other, which colours, styles, units and clock are used, and which readings and sessions are
 * left out. Small builders make documents with only the fields that a test needs, and the tests
 * read the resulting trace sets. Most expected times are wall-clock times of Berlin, two hours
 * ahead of UTC in June.
 */
import { expect, test } from 'vitest';
import type { AllWeatherDataScalarVars } from '../../api/generated/types.ts';
import { runSheetMarkers } from './run-sheet-markers.ts';
import { lineStyles, WeatherChannels } from './weather-channels.ts';
import type { WeatherDocument } from './weather-documents.ts';
import { weatherSessionRanges } from './weather-sessions.ts';
import { type WeatherTraceOptions, weatherTraceSets } from './weather-traces.ts';

const units = { temperature: 'CELSIUS', pressure: 'MILLIBAR' } as const;
const imperial = { temperature: 'FAHRENHEIT', pressure: 'INCHES_OF_MERCURY' } as const;
const options: WeatherTraceOptions = { timeZone: 'Europe/Berlin', units, resetDays: false };

type Given = Partial<Omit<WeatherDocument, 'data'>> & { data: Partial<AllWeatherDataScalarVars>[] };
const document = ({ data, ...rest }: Given) =>
  ({ _id: 'a', type: 'MEASUREMENT', events: null, ...rest, data }) as WeatherDocument;
/** Readings in June at these UTC times, such as "1 10:40" */
const at = (...times: string[]) =>
  times.map((time, index) => {
    // The day is a single digit, as it is put behind a fixed zero in the date.
    const [day, clock] = time.split(' ');
    // 293.15 K is 20 °C, and each further reading is one degree warmer.
    return { time: `2026-06-0${day}T${clock}:00.000Z`, TAir: 293.15 + index };
  });
/**
 * The air temperature trace of each set, which is enough where a test is about times, names or
 * colours.
 */
const air = (documents: WeatherDocument[], more: Partial<WeatherTraceOptions> = {}) =>
  weatherTraceSets(documents, { ...options, ...more }).map(({ traceOf }) => traceOf('TAir'));

// The pause from 10:10 to 10:40 UTC lasts 30 minutes. It breaks the line at a limit of 20 but not
// at a limit of exactly 30, and null stands for the usual 20.
test.each([
  ['breaks after a pause', 'MEASUREMENT', 20, ['12:00', '12:10', Number.NaN, '12:40']],
  ['goes on after a pause that is just short enough', 'MEASUREMENT', 30, ['12:00', '12:10', '12:40']],
  ['breaks after 20 minutes when nothing is said', 'HISTORICAL', null, ['12:00', '12:10', Number.NaN, '12:40']],
  ['never breaks in a forecast', 'PREDICTION', 20, ['12:00', '12:10', '12:40']],
] as const)('a line %s', (_, type, gapTimeMinutes, expected) => {
  // As they are stored, which needn't be their order
  const [trace] = air([document({ type, data: at('1 10:40', '1 10:00', '1 10:10') })], { gapTimeMinutes });
  // Characters 11 to 16 of a wall-clock text are its hours and minutes; the not-a-number of a
  // break is kept as it is.
  expect(trace.x.map((x) => (typeof x === 'string' ? x.slice(11, 16) : x))).toEqual(expected);
  // A break has to stand at the same place in x and y.
  expect(trace.y.map(Number.isNaN)).toEqual(expected.map(Number.isNaN));
  // The name carries the earliest time, 12:00, although the reading of 12:40 is stored first.
  expect(trace.name).toBe(`${type === 'PREDICTION' ? 'Pred.' : 'Meas.'} Air 2026-06-01 12:00`);
});

test('days of all documents lie over the first one, each in a colour of its own', () => {
  // The second reading is after midnight in the zone of the plot.
  const documents = [document({ data: at('2 21:50', '2 22:10') }), document({ data: at('1 10:00') })];
  const traces = air(documents, { resetDays: true });
  // 21:50 UTC is 23:50 on 2 June and 22:10 UTC is 00:10 on 3 June, so the first document splits
  // into two days. All move to 1 June, the earliest day, which comes from the second document.
  expect(traces.map(({ x }) => x)).toEqual([
    ['2026-06-01T23:50:00.000'],
    ['2026-06-01T00:10:00.000'],
    ['2026-06-01T12:00:00.000'],
  ]);
  // The end of a name still tells the real day, as x no longer does.
  expect(traces.map(({ name }) => name.slice(-16))).toEqual([
    '2026-06-02 23:50',
    '2026-06-03 00:10',
    '2026-06-01 12:00',
  ]);
  expect(new Set(traces.map(({ marker }) => marker.color)).size).toBe(3);
});

test('each line of a plot has a style of its own', () => {
  // A channel with more traces than there are styles fails too, since the slice is then shorter.
  // AMBIENT uses all seven.
  for (const { traces } of Object.values(WeatherChannels))
    expect(new Set(lineStyles.slice(0, traces.length)).size).toBe(traces.length);
});

test('the tenth document has the colour of the first, and a new reading leaves the traces of others alone', () => {
  const documents = Array.from({ length: 10 }, () => document({ data: at('1 10:00') }));
  const before = air(documents);
  expect(before[9].marker).toEqual(before[0].marker);
  // The copy replaces only the fifth document; the others stay the same objects.
  const after = air(documents.with(4, document({ data: at('1 10:00', '1 10:01') })));
  // Compares by identity: an unchanged document must give the very same x array, not just an equal
  // one.
  expect(after.map(({ x }, index) => x === before[index].x)).toEqual(before.map((_, index) => index !== 4));
  expect(after.map(({ marker }) => marker)).toEqual(before.map(({ marker }) => marker));
});

test('no line runs back over itself when clocks go back, and another season keeps its own clock', () => {
  const readings = (...times: string[]) => document({ data: times.map((time) => ({ time: `${time}:00.000Z` })) });
  // In Berlin the clocks go back at 01:00 UTC on this day, so by the local clock 00:10 and 01:10
  // UTC would both read 02:10.
  const night = readings('2026-10-25T00:10', '2026-10-25T00:30', '2026-10-25T01:10', '2026-10-25T01:30');
  const summer = readings('2026-06-01T10:00');
  // The longest pause of the night is 40 minutes, so a limit of 60 keeps breaks out of the
  // expected times.
  const [ofNight, ofSummer] = air([night, summer], { gapTimeMinutes: 60 });
  // One offset of an hour holds for the whole night, and the times keep rising.
  expect(ofNight.x.map((x) => String(x).slice(11, 16))).toEqual(['01:10', '01:30', '02:10', '02:30']);
  // June lies more than a week away from the night, so it counts as another event with its own
  // offset of two hours.
  expect(ofSummer.x).toEqual(['2026-06-01T12:00:00.000']);
  // Sessions and run sheets stand where their weather does.
  const event = { sessions: [{ _id: 's', tSessionStart: '2026-10-25T00:10Z', tSessionEnd: '2026-10-25T01:10Z' }] };
  const [{ value }] = weatherSessionRanges([{ ...night, events: [event] as never }], { ...options, isDarkMode: false });
  expect(value).toEqual(['2026-10-25T01:10:00.000', '2026-10-25T02:10:00.000']);
});

test('a time range keeps the readings on its ends', () => {
  // These are times on the clock of the plot: 10:10 to 10:20 UTC.
  const range = { startTime: '2026-06-01T12:10', endTime: '2026-06-01T12:20' };
  const [trace] = air([document({ data: at('1 10:00', '1 10:10', '1 10:20', '1 10:21') })], range);
  expect(trace.x).toHaveLength(2);
  // A document with no reading in the range gives no set at all, rather than an empty one.
  expect(air([document({ data: at('2 10:00') })], range)).toEqual([]);
});

test('values are shown in the chosen units', () => {
  const reading = {
    ...at('1 10:00')[0],
    pAmbient: 101_367,
    rHumidity: 0.456,
    TTrack: 0,
    VBattery: 12.345,
    TAir: 294.28,
  };
  const keys = ['TAir', 'pAmbient', 'rHumidity', 'vBattery', 'TTrack', 'aWind'] as const;
  const values = (units: WeatherTraceOptions['units']) => {
    const [{ traceOf }] = weatherTraceSets([document({ data: [reading] })], { ...options, units });
    return keys.map((key) => traceOf(key).y[0]);
  };
  // 294.28 K is 21.13 °C, rounded to 21.1, and 101,367 Pa is 1013.67 mbar, rounded to 1014. The
  // ratio 0.456 becomes 45.6 percent. A track temperature of 0 K counts as not measured, like the
  // wind direction that the reading lacks.
  expect(values(units)).toEqual([21.1, 1014, 45.6, 12.345, Number.NaN, Number.NaN]);
  expect(values(imperial)).toEqual([70, 29.93, 45.6, 12.345, Number.NaN, Number.NaN]);
  const runSheets = [
    { startTime: '2026-06-01T11:00:00.000Z', weather: reading },
    { startTime: null, weather: reading },
    { startTime: '2026-06-01T10:00:00.000Z', weather: null },
  ] as Parameters<typeof runSheetMarkers>[0];
  // The run sheet without a start drops out and the other two change places. The earlier one has
  // no weather, so the value to check is the second.
  const { x, y } = runSheetMarkers(runSheets, { ...options, isDarkMode: false }).traceOf('TAir');
  expect(x).toEqual(['2026-06-01T12:00:00.000', '2026-06-01T13:00:00.000']);
  // Run sheet values are not rounded to a decimal as those of a station are.
  expect(y[1]).toBeCloseTo(21.13, 6);
});

test('sessions that began more than an hour before the earliest reading have no band', () => {
  const session = (_id: string, start: string) => ({
    _id,
    shortName: _id,
    tSessionStart: `2026-06-01T${start}:00.000Z`,
    tSessionEnd: '2026-06-01T12:00:00.000Z',
  });
  const event = { sessions: [session('early', '08:00'), session('late', '09:01'), session('later', '11:00')] };
  // The earliest reading is the second one stored, 10:00, so the limit for sessions lies at 09:00.
  const one = document({ data: at('1 11:00', '1 10:00'), events: [event] as never });
  // The copy brings the same sessions again, yet each ID may appear only once.
  const ranges = weatherSessionRanges([one, { ...one }], { timeZone: 'UTC', isDarkMode: true });
  expect(ranges.map(({ id }) => id)).toEqual(['late', 'later']);
  expect(ranges[0]).toMatchObject({ color: '#888888', value: ['2026-06-01T09:01:00.000', '2026-06-01T12:00:00.000'] });
});
