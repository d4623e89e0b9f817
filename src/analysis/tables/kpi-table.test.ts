/*
 * Checks the KPI table without drawing it: the value and colours of a cell, then the rows and
 * columns built from several runs. The last test also compares object identity, on which the
 * grid's sparing updates depend.
 */
import { expect, test } from 'vitest';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import { kpiTableCellStyle, kpiTableCellValue } from './kpi-table-cell.ts';
import type { KpiTableField } from './kpi-table-config.ts';
import { columnsOf, headsOf, inOrder, rowsOf } from './kpi-table-data.ts';

const field = (more: Partial<KpiTableField>): KpiTableField => ({ id: '1', channel: 'v', ...more });

// Gain comes before offset, and rounding last: 12.34 × 1 + 0.5 = 12.84 shows 12.8. Emptied
// settings fall back to gain 1, offset 0 and 2 decimals, so 0.126 shows 0.13. A value of 0 is a
// number, not a gap.
test.each([
  [12.34, { gain: 1, offset: 0.5, decimals: 1 }, 12.8],
  // As older settings hold them, and emptied
  [2, { gain: '3.6', offset: '', decimals: '' }, 7.2],
  [0.126, { gain: '', decimals: null }, 0.13],
  [0, {}, 0],
  [null, {}, ''],
])('a value of %s with %o shows %s', (v, settings, shown) => {
  expect(kpiTableCellValue({ v }, field(settings))).toBe(shown);
});

// The manual time 92.5 replaces 999; a 999 without one shows nothing. The planned lap hides even
// its manual time of 90.
test('a lap that timing has missed shows its time by hand', () => {
  const shown = (channel: string) => laps.map((lap) => kpiTableCellValue(lap, field({ channel })));
  const planned = { tLapManual: 90, NLapRunManual: 0 };
  const laps = [{ tLapMax: 999, tLapManual: 92.5 }, { tLapMax: 999 }, { tLapMax: 91 }, planned];
  expect([shown('tLapMax'), shown('tLapManual')]).toEqual([
    [92.5, '', 91, ''],
    [92.5, '', '', ''],
  ]);
});

// The limits overlap on purpose: 4.5 is below 5 and above 4, and the lower one wins. 5 is not
// below 5, so the upper one colours it. An emptied limit colours nothing.
test('a limit colours what is beyond it, the lower one first', () => {
  const limits = { min: { value: '5', bg: '#000000' }, max: { value: 4, text: 'red' } };
  const colour = (value: number, more = {}) => kpiTableCellStyle({ channel: field({ limits, ...more }), value });
  expect(colour(4.5)).toMatchObject({ backgroundColor: '#000000', color: expect.stringContaining('white') });
  expect(colour(5)).toEqual({ backgroundColor: '', color: 'red' });
  expect(colour(0)).toBeUndefined();
  expect(colour(-1, { limits: { min: { value: '', bg: 'red' }, max: {} } })).toBeUndefined();
});

/**
 * Holds just the properties these tests need, hence the cast.
 */
const run = (id: string, NRunConsecutive: number, laps: object[]) =>
  ({
    NRunConsecutive,
    runSheet: {
      _id: id,
      laps,
      contestant: { startNumber: '7' },
      contestantID: 'c',
      NRunTiming: 1,
      session: { _id: 's', shortName: 'FP2' },
    },
  }) as unknown as LoadedRunSheet;

test('runs stand side by side, and a new lap changes its row alone', () => {
  const laps = [{ v: 1 }, { v: 2 }];
  // Passed as b, a; the consecutive numbers 1 and 2 put a first.
  const runs = inOrder({ b: run('b', 2, laps), a: run('a', 1, [{ v: 3 }]) });
  const rows = rowsOf(runs);
  expect(rows.map(({ lap, laps }) => [lap, laps.a, laps.b])).toEqual([
    ['1', { v: 3 }, { v: 1 }],
    ['2', undefined, { v: 2 }],
  ]);
  // Run b gains a driven lap and a planned one. The planned one at the end gets no row, so 3 rows
  // remain, and the first two are the same objects as before.
  const next = rowsOf([runs[0], run('b', 2, [...laps, { v: 9 }, { v: 10, NLapRunManual: 0 }])], rows);
  expect([next[0] === rows[0], next[1] === rows[1], next.length]).toEqual([true, true, 3]);
  // What was planned before a driven lap was driven, too.
  expect(rowsOf([run('c', 1, [{ NLapRunManual: 0 }, { tLapMax: 90 }])])).toHaveLength(2);

  // Skips the lap column, which comes first.
  const [, group] = columnsOf(headsOf(runs), [field({ channel: 'lapKPI.v' })]);
  expect(group).toMatchObject({
    headerName: 'Chassis 7 - FP2 - Run 1',
    children: [{ colId: 'a-lapKPI-v', headerName: 'lapKPI.v' }],
  });
  // Without fields the runs get no groups, and the lap column stands alone.
  expect(columnsOf(headsOf(runs))).toHaveLength(1);
});
