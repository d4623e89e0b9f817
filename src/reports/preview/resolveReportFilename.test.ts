/*
 * Pins down how a pattern and the values of an event become a file name, and how that name is made
 * fit for the disk.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { downloadName, resolveReportFilename } from './resolveReportFilename.ts';

const values = { series: 'Series', season: '2026', event: 'Round 1', track: 'Track Name', title: null };

beforeEach(() => {
  // Months count from zero, so 4 is May and {date} gives 01/05/26.
  vi.useFakeTimers({ now: new Date(2026, 4, 1, 9, 5) });
});
afterEach(() => {
  vi.useRealTimers();
});

// The first five patterns leave no text, so the default name steps in; "constructor" is inherited
// by plain objects and must still count as unknown.
test.each([
  [null, 'Series-2026-Round_1'],
  ['', 'Series-2026-Round_1'],
  ['{unknown}', 'Series-2026-Round_1'],
  ['{title}', 'Series-2026-Round_1'],
  ['{constructor}', 'Series-2026-Round_1'],
  ['{event} {track}', 'Round_1 Track_Name'],
  ['{event} {date} {time}', 'Round_1 01/05/26 09:05'],
])('%s', (pattern, name) => {
  expect(resolveReportFilename(pattern, values)).toBe(name);
});

test('an event of which nothing is known, and names on the disk', () => {
  expect(resolveReportFilename(null, {})).toBeUndefined();
  expect(downloadName(undefined, '.pdf')).toBe('');
  expect(downloadName('Round_1 01/05/26', '.pdf')).toBe('Round_1 01-05-26.pdf');
  expect(downloadName('Round_1.PDF', '.pdf')).toBe('Round_1.PDF');
});
