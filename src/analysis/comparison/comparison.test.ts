/*
 * These tests trace small made-up runs through the comparison tables, the settings schema, the
 * search for tracked parts and the check for missing simulations. Builders produce rows, settings
 * and runs with just the fields that the tested code reads, cast to the full types. The table
 * tests go through `shown`, which formats the runs, builds the tables and flattens them to short
 * strings, so that order, values and marks can be compared in one go. Nothing is fetched: the
 * calculations and parts that the formatter needs are handed to it as plain values.
 */
import { expect, test } from 'vitest';
import { buildFormulaFunction } from '../../domain/formula/buildFormulaFunction.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import { comparisonTables, type RunOrder, runFormatter } from './comparison-tables.ts';
import { lacksSimulation } from './missing-simulations.ts';
import { type SetupOverviewTableConfig, setupOverviewTableConfigSchema } from './setup-overview-config.ts';
import { trackingSpecificationIDs } from './tracked-specifications.ts';
import { trackedPartIDs } from './trackedPartIDs.ts';

/**
 * With gain 1 and offset 0 only the unit changes the number: a stored 0.05 is shown as 50.0.
 */
const element = (field: string, unitType: object = { type: 'LENGTH', unit: 'MILLIMETRES' }) => ({
  field,
  unitType,
  gain: 1,
  offset: 0,
  decimals: 1,
});
/**
 * The label is made of the paths, so `row()` and `row('')` both have an empty one, which the
 * schema refuses. A case that needs a valid heading has to set its own label.
 */
const row = (...fields: string[]) => ({
  label: fields.join(),
  textAlign: 'text-left',
  elements: fields.map((field) => element(field)),
});
/**
 * What is passed in comes last and wins, even when it is `undefined`. The cast lets a test hand
 * over settings that the type would refuse.
 */
const configOf = (more: object = {}) =>
  ({ groupBy: '', fontSize: 'text-sm', horizontal: false, fields: [], ...more }) as unknown as SetupOverviewTableConfig;

/**
 * `NRun` has to be a single digit, as it completes the hour of the start time: run 3 starts at
 * 13:00. Without a setup the `setupID` is null as well.
 */
const loaded = (startNumber: string, NRun: number, setup: object | null, more: object = {}) =>
  ({
    simResults: {},
    runSheet: {
      _id: `${startNumber}-${NRun}`,
      NRun,
      NRunTiming: NRun,
      setupID: setup && `setup-${startNumber}-${NRun}`,
      contestant: { _id: `car ${startNumber}`, startNumber },
      session: { _id: 's', shortName: 'FP1' },
      setup,
      sessionID: 's',
      contestantID: `car ${startNumber}`,
      startTime: `2027-01-01T1${NRun}:00:00Z`,
      ...more,
    },
  }) as unknown as LoadedRunSheet;

const readers = {
  calculations: new Map([['rake', buildFormulaFunction('return setup.rear.hRide - setup.front.hRide')]]),
  parts: [],
};
/**
 * Each table becomes its run names followed by one string for each row of the settings. Commas
 * part the runs, slashes the elements of a cell, and a star stands for any highlight.
 */
const shown = (config: SetupOverviewTableConfig, runs: LoadedRunSheet[], order: RunOrder = 'first-to-last') =>
  comparisonTables({ config, runs, order, format: runFormatter(config, readers) }).map(({ runs, cells }) => [
    runs.map(({ name }) => name.replace('FP1 ', '')).join(),
    ...cells.map((cell) =>
      cell.map((entries) => entries.map(({ label, highlight }) => label + (highlight ? '*' : '')).join('/')).join(),
    ),
  ]);

test('a value is marked where it differs from the run before it in its group', () => {
  const ends = (front: number, rear: number) => ({ front: { hRide: front }, rear: { hRide: rear } });
  // The runs are deliberately out of order, so the expected tables also prove the sorting.
  const runs = [
    loaded('11', 1, ends(0.05, 0.07)),
    loaded('7', 3, ends(0.05, 0.066)),
    loaded('7', 1, ends(0.05, 0.065)),
    loaded('7', 2, ends(0.05, 0.066)),
  ];
  const fields = [row('setup.front.hRide', 'setup.rear.hRide'), row('setup.calculations.rake')];
  // Rear 65.0 to 66.0 marks run 2, and rake follows with 66 - 50 = 16.0. Run 3 equals run 2 and
  // stays plain. The 70.0 of car 11 is plain too, since the first run of a group has nothing
  // before it.
  expect(shown(configOf({ fields, groupBy: 'contestant' }), runs)).toEqual([
    ['#7 - Run 1 (1),#7 - Run 2 (2),#7 - Run 3 (3)', '50.0/65.0,50.0/66.0*,50.0/66.0', '15.0,16.0*,16.0'],
    ['#11 - Run 1 (1)', '50.0/70.0', '20.0'],
  ]);
  // Ungrouped, the comparison crosses from one car to the next: 70.0 to 66.0 is marked. Car 11
  // stays in front although the runs are in reverse order.
  expect(shown(configOf({ fields, startNumberSort: '11' }), runs, 'last-to-first')).toEqual([
    [
      '#11 - Run 1 (1),#7 - Run 3 (3),#7 - Run 2 (2),#7 - Run 1 (1)',
      '50.0/70.0,50.0/66.0*,50.0/66.0,50.0/65.0*',
      '20.0,16.0*,16.0,15.0*',
    ],
  ]);
  // Without runs, ungrouped settings still give one empty table, while grouped ones give none.
  expect([shown(configOf(), []), shown(configOf({ groupBy: 'session' }), [])]).toEqual([[['']], []]);
});

test.each([
  ['complete', {}, undefined],
  ['a heading whose colour was cleared', { fields: [{ ...row(), label: 'Run', background: null }] }, undefined],
  ['without a size', { fontSize: undefined }, 'fontSize'],
  ['a row without a name', { fields: [{ ...row(), label: '' }] }, 'fields.0.label'],
  ['a value without a path', { fields: [row('')] }, 'fields.0.label fields.0.elements.0.field'],
  [
    'a unit of something else',
    { fields: [{ ...row(), label: 'a', elements: [element('x', { type: 'MASS', unit: 'BAR' })] }] },
    'fields.0.elements.0.unitType.unit',
  ],
])('settings: %s', (_, more, fault) => {
  const { error } = setupOverviewTableConfigSchema.safeParse(configOf(more));
  // All faults are joined, so an additional one would fail the case too. Settings that pass have
  // no `error`, which leaves `undefined`.
  expect(error?.issues.map(({ path }) => path.join('.')).join(' ')).toBe(fault);
});

test('the life of a part is asked for once, and only where the table shows it', () => {
  const part = (specificationID: string, partID: string | null, reference = 'R') => ({
    specificationID,
    partID,
    part: { reference },
  });
  const car = (...nestedPartInstances: object[]) => ({ chassisAssembly: { nestedPartInstances } });
  // Between them the runs cover a part listed out of order, one of another specification, one
  // fitted twice, one without an ID, a virtual one and a run without a setup.
  const runs = [
    loaded('7', 1, car(part('disc', 'd2'), part('disc', 'd1'), part('gearbox', 'g1'))),
    loaded('7', 2, car(part('disc', 'd1'), part('disc', null), part('disc', 'd9', '_dummyPartVLM'))),
    loaded('7', 3, null),
  ];
  // The bare `setup.tracking` doesn't count, because the prefix that is looked for ends in a dot.
  const config = configOf({ fields: [row('setup.tracking.disc.km.FRONT', 'setup.front.hRide', 'setup.tracking')] });
  expect(trackingSpecificationIDs(config)).toEqual(['disc']);
  expect(trackedPartIDs(config, runs)).toEqual(['d1', 'd2']);
  expect(trackedPartIDs(configOf(), runs)).toEqual([]);
});

const result = (simType: string, status: string | null, createdAt: string | null) => ({
  simType,
  status,
  createdAt,
  updatedAt: createdAt,
});
test.each([
  ['no result', [], true],
  ['a result', [result('KNC', 'COMPLETE', '2027-01-02')], false],
  ['one on its way', [result('KNC', 'QUEUED', '2027-01-02')], false],
  ['one of another type', [result('SETUP', 'COMPLETE', '2027-01-02')], true],
  ['one that has failed', [result('KNC', 'FAILED', '2027-01-02')], true],
  ['one of the setup as it was', [null, result('KNC', 'COMPLETE', '2026-12-31')], true],
])('a setup with %s', (_, simResults, isMissing) => {
  // The setup changed on 2027-01-01, so a result from the day before no longer counts, and a null
  // entry is passed over.
  expect(lacksSimulation({ setup: { updatedAt: '2027-01-01' }, simResults } as never, 'KNC')).toBe(isMissing);
});
