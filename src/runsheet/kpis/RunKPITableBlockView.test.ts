/*
 * Checks which KPI rows are shown, in which order and how they are rounded.
 */
import { expect, test } from 'vitest';
import { kpiRows } from './RunKPITableBlockView.tsx';

const row = (label: string, decimals: number | null = null, unit: string | null = null) => ({
  _id: null,
  label,
  decimals,
  unit,
  keys: null,
  gain: null,
});

// The null entry and the missing label give no row, and neither does toString, which an object
// merely inherits. LapAvg comes first although the run has Laps first.
test('shows the values that the run has, in the order of the style', () => {
  const rows = [row('LapAvg', 2, 's'), null, row('Missing'), row('toString'), row('Laps')];
  expect(kpiRows(rows, { Laps: 11.6, Other: 3, LapAvg: 93.456 })).toEqual([
    { label: 'LapAvg', value: '93.46 s' },
    { label: 'Laps', value: '12' },
  ]);
});
