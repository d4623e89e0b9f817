/*
 * Checks the rows of the boost table and the traces of the BoP plot on three small sessions.
 */
import { expect, test } from 'vitest';
import { boostedCars, bopBoostTableColumns, bopBoostTableRows } from './boost-table.ts';
import { bopPlotTraces } from './bop-plot.ts';

const session = (_id: string, name: string | null, ...carBop: object[]) => ({
  _id,
  name: `Session ${_id}`,
  bop: { name, carBop },
});
/**
 * X has boost in the first and third session at partly different speeds, Y has no limits at all,
 * and the second bulletin has no name.
 */
const sessions = {
  items: [
    session('1', 'B1', { carSpec: 'X', PEngineMax: 390, pEngineBoost: { 9000: 20, 3000: 18 } }, { carSpec: 'Y' }),
    session('2', null, { carSpec: 'X', PEngineMax: 395 }),
    session('3', 'B3', { carSpec: 'X', PEngineMax: null, pEngineBoost: { 9000: 21, 5000: 19 } }),
  ],
};

test('boost has a row for each speed of any session, and tells who gained', () => {
  expect(bopBoostTableColumns(sessions).map(({ label }) => label)).toEqual(['', 'B1', 'Session 2', 'B3']);
  const [, [heading], ...rows] = bopBoostTableRows(sessions, []);
  expect([heading.value, boostedCars(sessions).length]).toEqual(['X', 1]);
  expect(rows.map((row) => row.map(({ value }) => value))).toEqual([
    ['3000', '18', 'N/A', 'N/A'],
    ['5000', 'N/A', 'N/A', '19'],
    ['9000', '20', 'N/A', '21'],
  ]);
  // Without session 2 in between, 21 is compared with 20 and counts as a gain.
  const next = { items: [sessions.items[0], sessions.items[2]] };
  // Past the blank row, the name, 3000 and 5000 comes 9000; its third cell is the later session.
  const [, , , , [, , gained]] = bopBoostTableRows(next, ['X']);
  expect(gained).toMatchObject({ value: '21', backgroundColor: '#008000', textColor: '#ffffff' });
  expect(bopBoostTableRows(sessions, ['Y'])).toEqual([]);
});

test('a plot shows the bulletins that have a name, and the cars that have a value', () => {
  // Boost values are objects, which the plot treats as gaps, so no car is left.
  expect(bopPlotTraces(sessions, 'pEngineBoost')).toEqual([]);
  expect(bopPlotTraces(sessions, 'PEngineMax')).toMatchObject([{ name: 'X', x: ['B1', 'B3'], y: [390, null] }]);
});
