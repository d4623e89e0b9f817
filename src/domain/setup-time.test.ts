/*
 * Checks that a setup's own time, or else its time of creation, decides whether it belongs to a
 * range, here from day 2 to day 4.
 */
import { expect, test } from 'vitest';
import { isSetupOfTime } from './setup-time.ts';

/**
 * Takes one digit, as the leading zero is already written.
 */
const day = (date: number) => `2026-05-0${date}T10:00:00.000Z`;
const range = { timeRangeStart: day(2), timeRangeEnd: day(4) };

test.each([
  ['within it', { createdAt: day(3) }, range, true],
  ['made before it', { createdAt: day(1) }, range, false],
  ['made after it', { createdAt: day(5) }, range, false],
  ['for a time within it, made earlier', { time: day(3), createdAt: day(1) }, range, true],
  ['for a later time, made within it', { time: day(5), createdAt: day(3) }, range, false],
  ['at any time', { createdAt: day(1) }, {}, true],
])('a setup is of a time: %s', (_, setup, within, expected) => expect(isSetupOfTime(setup, within)).toBe(expected));
