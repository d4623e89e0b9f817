/*
 * Checks how the settings schema fills what is missing and settles what conflicts, and how the
 * first settings come from what the weather page left in local storage. The second test expects
 * that storage to be empty at its start and clears it at its end.
 */
import { expect, test } from 'vitest';
import { settingsOfWeatherPage, weatherDataSelectorDefaults, weatherDataSelectorSchema } from './weather-settings.ts';

test('an emptied gap is the usual one, and days over each other leave out what belongs to one of them', () => {
  const edited = { selectedWeatherIDs: ['a'], resetDays: true, showSessions: true, showRunSheets: true };
  // The null gap becomes 20, and both switches that were true turn false because resetDays is set.
  expect(weatherDataSelectorSchema.parse({ ...edited, gapTimeMinutes: null })).toEqual({
    ...weatherDataSelectorDefaults,
    selectedWeatherIDs: ['a'],
    resetDays: true,
    showSessions: false,
    showRunSheets: false,
    gapTimeMinutes: 20,
  });
});

test('the dashboard begins as the weather page was left', () => {
  expect(settingsOfWeatherPage()).toEqual(weatherDataSelectorDefaults);
  const stored = {
    'weatherPage-autoUpdate': false,
    'weatherPage-resetDays': true,
    'weatherPage-selectedWeatherIDs': ['a'],
    'weatherPage-weatherPlotUnits': { temperature: 'FAHRENHEIT', pressure: 'INCHES_OF_MERCURY' },
  };
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, JSON.stringify(value));
  // The selected IDs are not taken over, and the temperature unit alone decides on Imperial.
  expect(settingsOfWeatherPage()).toEqual({
    ...weatherDataSelectorDefaults,
    autoUpdate: false,
    resetDays: true,
    showSessions: false,
    units: 'Imperial',
  });
  localStorage.clear();
});
