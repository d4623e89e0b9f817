/*
 * Pins how the person's settings become colour steps, and how the rows of the colour dialog become
 * settings again. The cases call the pure functions directly, so they need no server, cache or
 * rendering.
 */
import { expect, test } from 'vitest';
import { compoundEntries, mileageRows, mileageSteps, nextCompoundColour, nextMileageColour } from './colour-rows.ts';
import { DEFAULT_MILEAGE_COLORS, tyreViewConfig } from './view-config.ts';

/**
 * Settings of the older kind, with colouring on; null stands for a threshold that was never set.
 */
const thresholds = (yellow: number | null, red: number | null) => ({
  highlightTyreMileages: true,
  yellowTyreMileageThreshold: yellow,
  redTyreMileageThreshold: red,
});

test.each([
  ['nothing was chosen', thresholds(null, null), [0, 15_000, 25_000]],
  ['two thresholds', thresholds(10_000, 20_000), [0, 10_000, 20_000]],
  ['a yellow one that red has overtaken', thresholds(20_000, 10_000), [0, 10_000]],
  ['a yellow one alone', thresholds(10_000, 0), [0, 10_000]],
])('mileage steps from older settings: %s', (_, config, mileages) => {
  expect(tyreViewConfig(config).tyreMileageColors.map(({ mileage }) => mileage)).toEqual(mileages);
});

// Thresholds of 1 and 2 would give three steps, but one usable step of the person is enough to
// ignore them. The null entry is filtered out before that choice.
test('steps of the person come before older settings', () => {
  const tyreMileageColors = [{ mileage: 0, color: '#000000' }, null];
  const colours = { tyreMileageColors, highlightTyreCompounds: null, tyreCompoundColors: null };
  expect(tyreViewConfig(thresholds(1, 2), colours).tyreMileageColors).toEqual([{ mileage: 0, color: '#000000' }]);
});

// 15,000 m shows as 9.3 miles, which alone would come back as 14,967 m, so an untouched row must
// return its stored metres. An edited row is converted: 10 miles give 16,093 m.
test('saving mileage steps as they were opened keeps their metres, though the unit rounds them', () => {
  const stored = [...DEFAULT_MILEAGE_COLORS, { mileage: 31_234, color: '#b91c1c' }];
  const rows = mileageRows(stored.toReversed(), 'MILES');
  expect(mileageSteps(rows, 'MILES')).toEqual(stored);
  rows[1].above = 10;
  expect(mileageSteps(rows, 'MILES')[1].mileage).toBe(16_093);
});

// An unknown colour starts the mileage list again and its last colour repeats. With seven compound
// colours, the eighth and ninth rows reuse the first two.
test('new rows get a colour of their own, as long as there is one', () => {
  expect(['#22C55E', '#7e22ce', '#123456'].map(nextMileageColour)).toEqual(['#f59e0b', '#7e22ce', '#22c55e']);
  const rows: { color: string }[] = [];
  for (let count = 0; count < 9; count++) rows.push({ color: nextCompoundColour(rows) });
  expect(new Set(rows.slice(0, 7).map(({ color }) => color)).size).toBe(7);
  expect(rows.slice(7)).toEqual(rows.slice(0, 2));
});

test('compounds without a text or a colour are dropped', () => {
  const rows = [
    { text: ' Soft ', color: '#ef4444' },
    { text: ' ', color: '#ef4444' },
    { text: 'Hard', color: null },
  ];
  expect(compoundEntries(rows)).toEqual([{ text: 'Soft', color: '#ef4444' }]);
});
