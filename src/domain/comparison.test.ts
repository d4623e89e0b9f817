/*
 * Runs the comparison helpers on small hand-made data: limits of cars per session, boost traces,
 * the tree of events, the order of runs and the cells of a setup comparison. The sessions are
 * shared by the first two tests, and the run helper by the last two. Expected values are mostly
 * whole tables of text, so one wrong order or rounding shows up as a changed cell.
 */
import { expect, test } from 'vitest';
import { getCellColorBopTracker } from './bop-fields.ts';
import { buildBoostPlotTraces, generateBopTrackerCols, generateBopTrackerRows, groupByCarSpec } from './bop-tracker.ts';
import { eventTree, flatEvents } from './event-tree.ts';
import { buildFormulaFunction } from './formula/buildFormulaFunction.ts';
import type { LoadedRun } from './plot/loaded-runs.ts';
import { carSetup } from './setup-comparison.ts';
import type { TypedUnit } from './units.ts';

/**
 * Car A loses its colour in the second session, car B appears only there, and the third session
 * has no limits at all.
 */
const sessions = {
  items: [
    {
      _id: '1',
      name: 'Race 1',
      bop: {
        name: 'v1',
        carBop: [
          { carSpec: 'A', highlightColour: '#000080', mCarWeightEmptyMin: 1300, PEngineMax: 400 },
          { carSpec: null },
        ],
      },
    },
    {
      _id: '2',
      name: 'Race 2',
      bop: {
        carBop: [
          { carSpec: 'A', highlightColour: '', mCarWeightEmptyMin: 1280, PEngineMax: 390 },
          { carSpec: 'B', PEngineMax: 0, pEngineBoost: { 6000: null, 4000: 1.5, abc: 2, 3000: 1 } },
        ],
      },
    },
    { _id: '3', name: 'Race 3', bop: null },
  ],
};

test('limits of cars, coloured by their change', () => {
  // Drops the blank spacer row and joins each cell's value, ground and text colour, so that an
  // uncoloured cell is just its value.
  const cells = (field: string) =>
    generateBopTrackerRows(sessions, [{ fields: [field] }])
      .slice(1)
      .map((row) => row.map((cell) => [cell.value, cell.backgroundColor, cell.textColor].filter(Boolean).join(' ')));
  // A lower minimum weight is green, while the lower maximum power below is red: the same
  // direction of change counts differently by field.
  expect(cells('mCarWeightEmptyMin')).toEqual([
    ['Min empty car weight [kg]'],
    ['A', '1300', '1280 #008000 #ffffff', 'N/A'],
    ['B', 'N/A', 'N/A', 'N/A'],
  ]);
  // B's limit of 0 must show as '0', not as 'N/A'.
  expect(cells('PEngineMax').slice(1)).toEqual([
    ['A', '400', '390 #ff0000 #ffffff', 'N/A'],
    ['B', 'N/A', '0', 'N/A'],
  ]);
  // B does have boost values, but they belong to the plot and never to this grid.
  expect(cells('pEngineBoost')[2]).toEqual(['B', 'N/A', 'N/A', 'N/A']);
  expect(getCellColorBopTracker(10, null, 'zWingMin')).toBe('#ffff00');
  expect(getCellColorBopTracker(undefined, null, 'zWingMin')).toBeUndefined();
  expect(groupByCarSpec(sessions).get('A')?.highlightColour).toBeUndefined();
  expect(generateBopTrackerCols(sessions).map((column) => column.label)).toEqual([
    '',
    'Race 1: v1',
    'Race 2',
    'Race 3',
  ]);
});

test('boost over engine speed', () => {
  // The null at 6000 and the key 'abc' give no points.
  expect(buildBoostPlotTraces(sessions, 'B')).toMatchObject([{ name: 'Race 2', x: [3000, 4000], y: [1, 1.5] }]);
  // A has no boost, C is in no session, and null stands for sessions that haven't loaded: none of
  // them gives a trace.
  expect([
    buildBoostPlotTraces(sessions, 'A'),
    buildBoostPlotTraces(sessions, 'C'),
    buildBoostPlotTraces(null, 'A'),
  ]).toEqual([[], [], []]);
});

test('events under their seasons', () => {
  // Given with the later event first, so the expected order proves the sorting by start.
  const events = [
    { _id: 'e2', name: 'Spa', tEventStart: '2024-06' },
    { _id: 'e1', name: 'Monza', tEventStart: '2024-04' },
  ];
  const series = [
    {
      _id: 'x',
      name: 'GT',
      seasons: [{ _id: 'a', name: 'alpha', events }, null, { _id: 'b', name: 'Beta', events: [] }],
    },
    { _id: 'y', name: 'LMP', seasons: [] },
  ];
  const leaf = (value: string, label: string) => ({ value, label });
  // The null season is gone, and a season or series with nothing below it is a plain leaf: toEqual
  // would reject an empty children list.
  expect(eventTree(series)).toEqual([
    {
      ...leaf('x', 'GT'),
      children: [leaf('b', 'Beta'), { ...leaf('a', 'alpha'), children: [leaf('e1', 'Monza'), leaf('e2', 'Spa')] }],
    },
    leaf('y', 'LMP'),
  ]);
  expect(flatEvents(series).map((event) => event.name)).toEqual(['Monza', 'Spa']);
});

/**
 * The hour also picks the session: even hours fall in s0, odd ones in s1. It needs two digits to
 * make a valid start time.
 */
const run = (startNumber: string, hour: number, setup: object = {}): LoadedRun => ({
  simResults: { drag: 0.5 },
  runSheet: {
    _id: `${startNumber}-${hour}`,
    contestantID: startNumber,
    contestant: { startNumber },
    sessionID: `s${hour % 2}`,
    startTime: `2024-06-15T${hour}:00:00Z`,
    setup,
  },
});

test('runs in the order of the table', () => {
  const data = [run('10', 10), run('3', 12), run('2', 10), run('3', 11), run('7', 13), { runSheet: null }];
  const shown = (more: object) =>
    carSetup
      .getGroupedRunsToDisplay({ data, groupSetting: 'first-to-last', startNumberSort: '7, 3', ...more })
      .map((group) => [group.groupKey, ...group.runs.map((one) => one.runSheet._id)]);
  // Listed start numbers come first, in the order of the list. The others follow as numbers, 2
  // before 10, and the entry without a run sheet is left out.
  expect(shown({})).toEqual([['none', '7-13', '3-11', '3-12', '2-10', '10-10']]);
  expect(shown({ groupSetting: 'last-to-first', groupBy: 'session' })).toEqual([
    ['s1', '7-13', '3-11'],
    ['s0', '3-12', '2-10', '10-10'],
  ]);
  expect(() => shown({ groupBy: 'driver' })).toThrow('got: driver');

  // What hasn't started is no first run, whose values would make the next one's look changed.
  const planned = { runSheet: { ...run('3', 9).runSheet, startTime: null } };
  // Car 3 is put first and has three runs here, so the slice holds just its runs.
  const order = (groupSetting: 'first-to-last' | 'last-to-first') =>
    carSetup
      .getGroupedRunsToDisplay({ data: [planned, ...data], groupSetting, startNumberSort: '3' })[0]
      .runs.slice(0, 3)
      .map((one) => one.runSheet._id);
  // The run without a start counts as the latest in both directions: at the end of one order and
  // at the head of the other.
  expect([order('first-to-last'), order('last-to-first')]).toEqual([
    ['3-11', '3-12', '3-9'],
    ['3-9', '3-12', '3-11'],
  ]);
});

test('values of setups and what changed since the run before', () => {
  const bar: TypedUnit = { type: 'PRESSURE', unit: 'BAR' };
  const millimetres: TypedUnit = { type: 'LENGTH', unit: 'MILLIMETRES' };
  const element = (field: string, more = {}) => ({ label: field, elements: [{ field, gain: 1, offset: 0, ...more }] });
  const fields = [
    element('setup.front.hRide', { unitType: millimetres, decimals: 1 }),
    element('setup.calculations.c', { unitType: bar }),
    element('setup.calculations.lost'),
    element('setup.aero.Wing.positions'),
    element('setup.aero.splitterID'),
    element('setup.part.springSpecs.FRONT_LEFT.select'),
    element('lapKPI.vCar'),
    element('simResults.drag', { gain: 2 }),
  ];
  // The third wing has another name now, but one of its iterations was called 'Wing', so the field
  // must still find it.
  const wings = [{ name: 'Wing' }, { name: 'Wing' }, { name: 'Main plane', iterations: [{ name: 'Wing' }] }];
  // Ride heights are in metres: 0.05001 is 50.01 mm and rounds to the same '50.0' as the run
  // before, so it is no change, while 0.052 gives '52.0'.
  const data = [0.05, 0.05001, 0.052].map((hRide, index) => {
    const aeroPackage = { aeroElements: [{ position: 3, specification: wings[index] }] };
    return run('7', 10 + index, { front: { hRide }, aero: { splitterID: 'S2' }, aeroPackage });
  });
  const config = { fields };
  // Ids are collected from the fields alone, so 'lost' is among them although it has no function;
  // its cell then shows '-'.
  expect(carSetup.extractUsedCalculationIds(config)).toEqual(['c', 'lost']);
  // 0.05 * 200000000 is 10000000 Pa, which is the '100.00' bar expected below.
  const calulationFnById = new Map([['c', buildFormulaFunction('return setup.front.hRide * 200000000')]]);
  const options = { config, calulationFnById, data, partsWithTracking: [] };
  const formattedDisplayValuesByRun = carSetup.getFormattedDisplayValuesByRun(options);
  const cells = (runToDisplayI: number) =>
    fields.map((_, fieldI) =>
      carSetup
        .getFieldDataWithChangeInfo({ runsToDisplay: data, formattedDisplayValuesByRun, runToDisplayI, fieldI })
        .map(({ highlight, label }) => (highlight ? `${label} (${highlight})` : label))
        .join(),
    );
  // The first run has nothing before it, so no cell is highlighted. The last cell is a drag of 0.5
  // times the gain of 2.
  expect(cells(0)).toEqual(['50.0', '100.00', '-', '3', 'S2', 'No Assembly', 'lapKPI are not supported.', '1']);
  expect([cells(1)[0], cells(2)[0], cells(2)[3]]).toEqual(['50.0', '52.0 (change)', '3']);
});
