/*
 * Checks date and time texts on a zone's clock: Rome is an hour ahead of UTC in December, so 05:00
 * becomes 06:00.
 */
import { expect, test } from 'vitest';
import { instantText } from './instantText.ts';

test('a time on a clock that this browser does not know is left out, and nothing fails', () => {
  const start = '2026-12-11T05:00:00.000Z';
  expect(instantText(start, 'Europe/Rome')).toBe('11.12.2026, 06:00:00');
  expect(instantText(start, 'Europe/Atlantis')).toBe('');
  expect(instantText(null, 'UTC')).toBe('');
});
