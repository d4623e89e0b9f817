/*
 * Checks the parser with files put together from single lines. The cases follow a line on its way:
 * its fields become a lap, cars are put in order, laps are split into runs, laps with equal ids
 * are told apart and repeated lines are left out and counted.
 */
import { expect, test } from 'vitest';
import { importedLapId } from './imported-cars.ts';
import { parseTimingCsv } from './parseTimingCsv.ts';

const lap = (startNumber: string, NLapSession: string, more = '92.5,0,31.2|30.9|30.4,70') =>
  `2026-05-01T10:00:00Z,carLap,${startNumber},ABC,${NLapSession},${more}`;
const read = (...lines: string[]) => parseTimingCsv(['header', ...lines, ''].join('\n'));
const [first] = read(lap('7', '1'))[0].runs[0].laps;

test('a line gives a lap, and what is unreadable in it a mark for "none"', () => {
  expect(first).toEqual({
    NLapSession: 1,
    tLapMax: 92.5,
    tSectorsTiming: [31.2, 30.9, 30.4],
    BPitIn: false,
    BPitOut: false,
    tDay: new Date('2026-05-01T10:00:00Z'),
    NLapRun: 1,
  });
  // The missing sectors still give one entry, null, because splitting an empty text yields one
  // empty part. "lap 5" must not pass as a date.
  const [short] = read('lap 5,carLap,7')[0].runs[0].laps;
  expect(short).toMatchObject({ NLapSession: Number.NaN, tLapMax: 999, tSectorsTiming: [null] });
  expect(short.tDay.getTime()).toBeNaN();
  const [odd] = read(lap('7', ' 3rd', 'fast,2,31.2|30.9|'))[0].runs[0].laps;
  expect(odd).toMatchObject({ NLapSession: 3, tLapMax: 999, tSectorsTiming: [31.2, 30.9, null], BPitIn: true });
  for (const time of ['0', '0.000', '-1.5'])
    expect(read(lap('7', '1', `${time},0,${time}|30.9`))[0].runs[0].laps[0]).toMatchObject({
      tLapMax: 999,
      tSectorsTiming: [null, 30.9],
    });
});

// With one "\r\n" in the text, a lone "\n" ends no line. Car 8 thus stays within the surplus
// fields of car 7's line and is not found. "07" is no plain number and keeps its place among the
// names.
test.each([
  ['no laps', 'header\n2026,flag,7', []],
  ['no lines', '', []],
  ['mixed ends of lines', `header\r\n${lap('7', '1')}\n${lap('8', '1')}\r\n${lap('9', '1')}`, ['7', '9']],
  [
    'names after numbers',
    ['', ...['12', 'B3', '07', '7', '__proto__'].map((car) => lap(car, '1'))].join('\n'),
    ['7', '12', 'B3', '07', '__proto__'],
  ],
])('cars of a file with %s', (_, text, expected) => {
  expect(parseTimingCsv(text).map(({ startNumber }) => startNumber)).toEqual(expected);
});

test('a lap out of the pits begins a run, whatever stands before it', () => {
  const marks = ['0', '2', '1', '0', '1'];
  // The session numbers fall from 9 to 5 to show that laps keep the order of the file. Lap 9 opens
  // run 1 without a pit mark, as there is no run yet.
  const [{ runs }] = read(...marks.map((mark, index) => lap('7', `${9 - index}`, `90,${mark}`)));
  expect(runs.map(({ NRun, laps }) => [NRun, ...laps.map((lap) => lap.NLapSession)])).toEqual([
    [1, 9, 8],
    [2, 7, 6],
    [3, 5],
  ]);
  expect(runs[0].laps.map(({ NLapRun, BPitIn, BPitOut }) => [NLapRun, BPitIn, BPitOut])).toEqual([
    [1, false, false],
    [2, true, false],
  ]);
});

test('laps with the same number or none are told apart', () => {
  const other = '92.6,0,31.2';
  // An id takes the session number, else the date, else the lap time, which is 999 for the line
  // with neither.
  const lines = [lap('7', '4'), lap('7', '4', other), lap('7', '?'), lap('7', '?', other), 'x,carLap,7', lap('7', '5')];
  const [{ runs }] = read(...lines);
  const time = Date.parse('2026-05-01T10:00:00Z');
  expect(runs[0].laps.map(importedLapId)).toEqual([
    ...['lap-4', 'lap-4#2', `lap-${time}`, `lap-${time}#2`, 'lap-999', 'lap-5'],
  ]);
});

test('a line that the file repeats is no lap of its own', () => {
  // The space at the end makes the last line a different one, so it gives a second lap 2 and is
  // not counted as repeated.
  const cars = read(lap('7', '1'), lap('8', '1'), lap('7', '2'), lap('7', '1'), lap('7', '2'), `${lap('7', '2')} `);
  const laps = cars.map(({ runs }) => runs[0].laps.map(({ NLapSession }) => NLapSession));
  expect([laps, cars.map(({ repeated }) => repeated)]).toEqual([
    [[1, 2, 2], [1]],
    [2, undefined],
  ]);
});
