/*
 * Checks the plain functions behind the simulation pages: building plot traces, picking the
 * results to draw, sorting and ticking result rows, capping a log and locating a fault in JSON
 * text. Each test hands them small literal records and compares what they return, without
 * rendering a component. The records are cast to the types the functions expect, so they hold just
 * the fields that a case needs.
 */
import { expect, test, vi } from 'vitest';
import type { SimResultRowVars } from '../api/generated/types.ts';
import { jsonFault } from './drive-files/drive-file-data.ts';
import { type LogLine, withLine } from './logs/useSimulationLogs.ts';
import { chosenBy, chosenText, sortedRows } from './manager/sim-rows.ts';
import { buildSimulationPlotTraces } from './plot/buildSimulationPlotTraces.ts';
import { drawnResults } from './plot/drawn-results.ts';

// Vitest hoists this call above the imports, so whichever helper pulls in the database module gets
// an empty object and the real module doesn't run.
vi.mock('../frame/base/dashboardDatabase.ts', () => ({}));

// With gain 2 and offset 1 the x samples become 0.1234 * 2 + 1 = 1.2468, shown as 1.25, and 1 * 2
// + 1 = 3. The y sample 1.005 must give 1.01, which a bare toFixed(2) misses because the stored
// binary number lies just below 1.005. The channel "none" has no data and adds no trace, as
// toMatchObject also compares the array's length.
test('a trace has scaled samples, a gap for a missing one, and the name of its channel, setup and result', () => {
  const data = [
    { channelName: 'vCar', channelValue: [0.1234, 1] },
    { channelName: 'hRideF', channelValue: [1.005, Number.NaN] },
  ];
  const result = { _id: 'r', carSetupID: 's', simType: 'KNC', color: 'red', data } as never;
  const config = {
    dataScope: 'KNC',
    xChannel: { name: 'vCar', gain: 2, offset: 1 },
    yChannel: [
      { id: 'y', name: 'hRideF', decimals: 2 },
      { id: 'n', name: 'none' },
    ],
  } as never;
  expect(buildSimulationPlotTraces(config, [result])).toMatchObject([
    { name: 'hRideF :: s :: r', x: [1.25, 3], y: [1.01, Number.NaN], marker: { color: 'red' } },
  ]);
  // A result whose simType differs from the data scope gives no trace.
  expect(buildSimulationPlotTraces({ ...(config as object), dataScope: 'SETUP' } as never, [result])).toEqual([]);
});

test('a car model that was made is no curve that could not be drawn', () => {
  const result = (_id: string) => ({ _id, carSetupID: 's', status: 'COMPLETE' });
  const shown = { show: true };
  const slot = { setupID: 's', color: 'red', views: { curve: shown, model: shown, late: shown } };
  // "curve" has samples and is drawn. "model" has arrived with an empty data list, so it is
  // neither drawn nor awaited. "late" is complete but has no entry in heldChannels, so it alone
  // makes up the count of 1.
  const source = {
    runSlots: [slot],
    setupSlots: [],
    results: { curve: result('curve'), model: result('model'), late: result('late') },
    heldChannels: { curve: { data: [{ channelName: 'vCar' }] }, model: { data: [] } },
  } as never;
  const { drawn, coming } = drawnResults(source);
  expect([drawn.map(({ _id }) => _id), coming]).toEqual([['curve'], 1]);
});

const row = (_id: string, status: string, name?: string) =>
  ({ _id, status, requester: name ? { name } : null }) as SimResultRowVars;

test('a page of results is sorted and ticked, and the question names what goes', () => {
  const rows = [row('a', 'FAILED'), row('b', 'COMPLETE', 'Tom'), row('c', 'FAILED', 'Ann')];
  // Ann comes before Tom, and the row without a requester goes last.
  expect(sortedRows(rows, 'requester').map(({ _id }) => _id)).toEqual(['c', 'b', 'a']);
  // toBe compares identity: sorting by the original index hands back the very same array, not a
  // copy.
  expect(sortedRows(rows, 'originalIndex')).toBe(rows);
  expect((['all', 'none', 'FAILED'] as const).map((choice) => chosenBy(choice, rows).length)).toEqual([3, 0, 2]);
  // The wording depends on how much of the choice is still ticked: both FAILED rows give "all
  // FAILED", while one of the two gives a plain count.
  expect(chosenText('FAILED', ['a', 'c'], rows)).toBe('all FAILED Sim Results');
  expect(chosenText('FAILED', ['c'], rows)).toBe('1 Sim Result');
});

test('a log keeps its newest lines, each once', () => {
  const line = (_id: string) => ({ _id }) as LogLine;
  let lines: readonly LogLine[] = [];
  for (let index = 0; index < 1_200; index++) lines = withLine(lines, line(`${index}`));
  // Of 1,200 lines the first 200, "0" to "199", have been pushed out, so the oldest one left is
  // "200".
  expect([lines.length, lines[0]._id]).toEqual([1_000, '200']);
  // A line that is already held returns the same array, so a caller can tell by identity that
  // nothing changed.
  expect(withLine(lines, line('1199'))).toBe(lines);
});

test('a drive file says where it is no JSON', () => {
  expect(['"text"', '{"a": 1}', 'null'].map(jsonFault)).toEqual([undefined, undefined, undefined]);
  expect(jsonFault('{\n  "laps": 1,\n  "fuel" 3\n}')).toMatch(/line 3, character 10/);
  // The text has 10 characters, so the fault of an unclosed object is put just past its end, at
  // character 11.
  expect(jsonFault('{"laps": 1')).toMatch(/line 1, character 11/);
  expect(jsonFault('{\n  "laps": [1, , 3],\n  "fuel": 3\n}')).toMatch(/line 2, character 15 on: Unexpected token ','$/);
});
