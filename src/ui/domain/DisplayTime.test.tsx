/*
 * Checks the text that `DisplayTime` shows for one fixed instant under different zones, languages
 * and formats. Stored settings and the machine's zone are set again before each test, since the
 * tests change both.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { config_default } from '../../frame/base/settings.ts';
import { DisplayTime } from './DisplayTime.tsx';

const dateTime = '2024-06-15T14:05:09Z';
const shown = () => screen.getByTestId('display-time').textContent;

beforeEach(() => {
  // In June Berlin is two hours ahead of UTC, so 14:05 there reads 16:05. New York is four behind
  // and reads 10:05.
  process.env.TZ = 'Europe/Berlin';
  config_default.set('timezone.preference', 'UTC');
  config_default.set('timezone.timeLocale', 'en-GB');
});

// Each row holds the expected text, which also names the test, and the properties that lead to it.
test.each<[string, Parameters<typeof DisplayTime>[0]]>([
  ['15/06/2024|16:05', { dateTime }],
  ['15/06/2024|14:05', { dateTime, useUserPreference: true }],
  ['14:05:09 UTC', { dateTime, useUserPreference: true, timeFormat: 'TIME', showSeconds: true, showIcon: true }],
  [
    '10:05',
    {
      dateTime,
      useUserPreference: true,
      timeFormat: 'TIME',
      userTimeZoneSelect: 'TRACK',
      trackTimeZone: 'America/New_York',
    },
  ],
  ['|', { dateTime, useUserPreference: true, userTimeZoneSelect: 'TRACK' }],
  ['15.6.2024', { dateTime, timeFormat: 'DATE', userTimeLocale: 'de-DE' }],
  ['00:00:00', { dateTime: '', showIcon: true, showToolTip: true }],
])('shows %s', (text, props) => {
  render(<DisplayTime {...props} />);
  expect(shown()).toBe(text);
});

test('follows the person to another clock, and this machine into another zone', () => {
  render(<DisplayTime dateTime={dateTime} useUserPreference />);
  act(() => config_default.set('timezone.preference', 'LAPTOP'));
  expect(shown()).toBe('15/06/2024|16:05');
  process.env.TZ = 'America/New_York';
  // Changing `TZ` tells the page nothing; the zone is read again when the window gets the focus.
  fireEvent.focus(window);
  expect(shown()).toBe('15/06/2024|10:05');
});
