/*
 * Pins down how times are written and read back, as tables of cases for the functions of time.ts.
 * In the formatting tables the expected text comes first, since it also names the test, and the
 * arguments follow as they are passed.
 */
import { expect, test } from 'vitest';
import { millisecondsToHMSString, parseTime, timeHMSString, timeString, timeStringFromSeconds } from './time.ts';

test.each<[string, ...Parameters<typeof timeString>]>([
  ['1:23.456', 83.456],
  ['5.100', 5.1],
  ['01:02', 3725],
  ['-1:23.456', -83.456],
  ['00:30', 30, true, true],
  ['1:30', 90, false, true],
  ['', 999],
  ['-16:39.000', -999],
  ['01:00', 3600],
  ['59.999', 59.9994],
  // rounding carries into the minutes
  ['1:00.000', 59.9996],
  ['2:00', 119.6, false],
  ['1:00', 59.6, false, true],
  ['01:00', 3599.9996],
  ['0.000', -0.0001],
  ['05', 5, false],
  // 27.8 + 31.1 + 24.6005 is a hair below 83.5005
  ['1:23.501', 27.8 + 31.1 + 24.6005],
  ['', Number.NaN],
  ['', null],
])('a lap time reads %s', (text, ...given) => {
  expect(timeString(...given)).toBe(text);
});

test.each<[string, ...Parameters<typeof timeStringFromSeconds>]>([
  ['00:00:00', 0],
  ['00:00:00.000', 0, true],
  ['00:00', 0, false, false],
  ['0.250', 0.25],
  ['45', 45],
  ['05.250', 5.25, true],
  ['59', 59.6],
  ['12:05', 725],
  ['12', 725, false, false],
  ['01:00:00', 3600],
  ['01:02:05', 3725],
  ['-01:02:05.500', -3725.5, true],
  ['01:00.000', 59.9996, true],
  ['0.000', -0.0001],
  ['', undefined],
])('a duration reads %s', (text, ...given) => {
  expect(timeStringFromSeconds(...given)).toBe(text);
});

// The cap begins above 99 full hours. 59,600 ms round up to 01:00 unless milliseconds are shown.
test.each<[string, ...Parameters<typeof millisecondsToHMSString>]>([
  ['>99:00:00', 100 * 3_600_000],
  ['99:00:00', 99 * 3_600_000],
  ['01:00', 59_600],
  ['59.600', 59_600, true],
  ['-01:02:05', -3_725_000],
  ['', null],
])('a wait reads %s', (text, ...given) => {
  expect(millisecondsToHMSString(...given)).toBe(text);
});

test('hours, minutes and seconds by name', () => {
  expect([3725, 59.6, 999].map(timeHMSString)).toEqual(['01h 02m 05s', '00h 01m 00s', '']);
});

// Signs are dropped, an empty part counts as zero, and more than three parts are refused. "1.2.3"
// gives 1.2, because number parsing stops at the second point.
test.each([
  ['1:23,456', 83.456],
  ['1:23.456', 83.456],
  ['83.456', 83.456],
  ['1:00:00', 3600],
  [':30', 30],
  ['-5', 5],
  ['1.2.3', 1.2],
  [83.456, 83.456],
  ['1:2:3:4', null],
  ['lap', null],
  [':', null],
  ['', null],
])('%s is typed for %s s', (text, seconds) => {
  expect(parseTime(text)).toBe(seconds);
});
