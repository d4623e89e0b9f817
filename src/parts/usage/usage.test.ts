/*
 * Follows the mileage of a part from the cars it was in, through the usage tree, to rows, running
 * totals and plot traces. The builders at the top make cars with just the fields that this code
 * reads, hence the casts. Several tests share one tree of four runs that count and two that don't.
 * Expected distances are mostly in kilometres, while the data holds metres.
 */
import { expect, test } from 'vitest';
import { type Basis, mileagePlot, runDistanceThresholdLines } from './mileage-plot.ts';
import { type Correction, correctionsOf, eventMileages, mileageRuns } from './mileage-runs.ts';
import { usageRows } from './usage-rows.ts';
import { buildUsageTree, drivenCars, runDistanceOfAssembly, type UsedAssembly } from './usage-tree.ts';

const km = (kilometres: number) => kilometres * 1000;

/**
 * In metres. Null means that the source has no value, which isn't the same as 0.
 */
type Distances = [byHand: number | null, logged: number | null];

/** What a car has run, by hand before by the logger. */
const distances = ([byHand, logged]: Distances) =>
  ({
    trackingSourceRecords: [
      { trackingSource: { name: 'RunTime', sources: [] }, sources: [] },
      {
        // A missing priority stands first.
        trackingSource: { name: 'RunDistance', sources: [{ _id: 'logged', priority: 1 }, { _id: 'by hand' }] },
        sources: [
          { trackingSourceAliasID: 'logged', value: logged },
          { trackingSourceAliasID: 'by hand', value: byHand },
        ],
      },
    ],
  }) as unknown as UsedAssembly;

/**
 * The id doubles as the name, which keeps the paths readable. Season and race series have the same
 * ids in each event, so all events share these groups.
 */
const event = (_id: string, day: string) => ({
  _id,
  name: _id,
  tEventStart: `2027-${day}T00:00:00Z`,
  season: { _id: '2027', name: '2027', raceSeries: { _id: 'GT', name: 'GT' } },
});
const monza = event('Monza', '04-01');
const spa = event('Spa', '05-01');

/**
 * The distance comes from the logger, as the one by hand is null. The car's id leaves out the
 * event: FP1 run 1 has the same id at Monza and at Spa, which matters where a history refers to
 * it. Without an event the car ends up in the unknown groups.
 */
const drive = (at: typeof monza | null, session: string, NRun: number, startTime: string | null, metres: number) => ({
  ...distances([null, metres]),
  _id: `car of ${session} ${NRun}`,
  carSetup: {
    runSheet: {
      NRun,
      startTime,
      startTimeLTS: null,
      session: { _id: `${at?._id} ${session}`, shortName: session, event: at },
    },
  },
});

/**
 * Given out of order, so the order that the tests expect comes from the sorting. Monza adds up to
 * 60 km and Spa to 100 km. The two cars with 0 m appear in the tree, but mileageRuns leaves them
 * out.
 */
const tree = buildUsageTree([
  drive(spa, 'FP1', 1, '2027-05-01T09:00:00Z', km(100)),
  drive(monza, 'FP2', 2, '2027-04-02T10:00:00Z', km(30)),
  drive(monza, 'FP2', 1, '2027-04-02T09:00:00Z', km(20)),
  drive(monza, 'FP1', 1, '2027-04-01T09:00:00Z', km(10)),
  drive(monza, 'FP2', 3, null, 0),
  drive(null, 'Test', 1, null, 0),
] as unknown as UsedAssembly[]);

test('the first source by priority that has a value counts', () => {
  expect(runDistanceOfAssembly(distances([5, 7]))).toBe(5);
  // A 0 by hand is a value and wins over the logged 7. Just null passes on to the next source.
  expect(runDistanceOfAssembly(distances([0, 7]))).toBe(0);
  expect(runDistanceOfAssembly(distances([null, 7]))).toBe(7);
  expect(runDistanceOfAssembly(distances([null, null]))).toBe(0);
  expect(runDistanceOfAssembly({ trackingSourceRecords: null })).toBe(0);
});

test('a car that its run has given up for another one has driven nothing', () => {
  const car = (_id: string, run: string | null, metres: number) =>
    ({ ...distances([metres, null]), _id, carSetup: run && { runSheet: { _id: run } } }) as unknown as UsedAssembly;
  // The first two share run 1, and the history names the second, so the first one drops out. A
  // deleted setup leaves no run, but its 3 m keep the car in the list. Nobody has driven run 2 by
  // the history, so that car stays with 0.
  const cars = [
    car('given up', 'run 1', 7),
    car('driven', 'run 1', 5),
    car('its setup was deleted', null, 3),
    car('never on a run', null, 0),
    car('stands in the garage', 'run 2', 9),
  ];
  const history = [{ chassisAssemblyID: 'driven' }, { chassisAssemblyID: 'its setup was deleted' }];
  const shown = (...given: Parameters<typeof drivenCars>) =>
    drivenCars(...given).map((one) => `${one._id} ${runDistanceOfAssembly(one)}`);
  expect(shown(cars, history)).toEqual(['driven 5', 'its setup was deleted 3', 'stands in the garage 0']);
  // A part that isn't tracked by the runs has no history.
  expect(shown(cars.slice(1))).toEqual(['driven 5', 'its setup was deleted 3', 'stands in the garage 9']);
});

test('runs stand below their session, event, season and race series', () => {
  // Leaves out whatever is missing or 0, so a race series and a run without mileage end in their
  // name.
  const text = (open: string[]) =>
    usageRows(tree, open).map(({ raceSeriesName, seasonName, eventName, sessionName, runName, mileage }) =>
      [raceSeriesName, seasonName, eventName, sessionName, runName, mileage && mileage / 1000]
        .filter(Boolean)
        .join(' '),
    );
  expect(text([])).toEqual(['GT', 'unknown race series']);
  // Each open id needs the groups above it to be open, too. Spa stays closed and gives one line.
  // Below Monza FP2, run 3 has no start time and stands last.
  expect(text(['/GT', '/GT/2027', '/GT/2027/Monza', '/GT/2027/Monza/Monza FP2'])).toEqual([
    ...['GT', '2027 160', '2027 Monza 60', '2027 Monza FP1 10', '2027 Monza FP2 50'],
    ...['2027 Monza FP2 FP2 - Run 1 20', '2027 Monza FP2 FP2 - Run 2 30', '2027 Monza FP2 FP2 - Run 3'],
    ...['2027 Spa 100', 'unknown race series'],
  ]);
});

// Columns are the name, the corrections, the total after each run and the total by now, in
// kilometres. In the third case 500 is set before the first run, which gives 510, 530 and 560. The
// 0 of 15 April then comes before Spa, which gives 100. Its corrections are listed latest first,
// so they have to be sorted.
test.each<[string, Correction[], number[], number]>([
  ['sums up', [], [10, 30, 60, 160], 160],
  ['goes on from what was set', [{ date: '2027-03-01T00:00:00Z', value: km(500) }], [510, 530, 560, 660], 660],
  [
    'starts anew after a reset',
    [
      { date: '2027-04-15T00:00:00Z', value: 0 },
      { date: '2027-03-01T00:00:00Z', value: km(500) },
    ],
    ...([[510, 530, 560, 100], 100] as [number[], number]),
  ],
  ['knows what was set after the last run', [{ date: '2027-06-01T00:00:00Z', value: km(9) }], [10, 30, 60, 160], 9],
])('the mileage of a part %s', (_, corrections, cumulative, now) => {
  // Without the third argument, now is what the runs and corrections add up to.
  const mileage = mileageRuns(tree, corrections);
  expect(mileage.runs.map((run) => run.cumulative / 1000)).toEqual(cumulative);
  // The latest event is Spa with 100 km in each case, as corrections don't change what an event
  // has run.
  expect([mileage.now, mileage.latestEventMileage]).toEqual([km(now), km(100)]);
});

test('runs that stay hidden from a person count as well', () => {
  // Two of these become corrections: the 500 of the hidden car and the reset, which counts as 0. A
  // total from a car that is seen is left out, since its run is in the tree and adds its own
  // distance. The record without a car is neither hidden nor an override.
  const history = [
    { date: '2027-03-01', chassisAssemblyID: 'hidden', cumulativeValue: km(500) },
    { date: '2027-04-01', chassisAssemblyID: 'seen', cumulativeValue: km(510) },
    { date: '2027-04-03', chassisAssemblyID: null, cumulativeValue: km(510) },
    { date: '2027-04-20', chassisAssemblyID: 'seen', reset: true },
  ].map(({ date, ...record }) => ({ ...record, dateResolved: `${date}T00:00:00Z` }));
  const mileage = mileageRuns(tree, correctionsOf(history, [{ _id: 'seen' }]));
  expect(mileage.runs.map((run) => run.cumulative / 1000)).toEqual([510, 530, 560, 100]);
});

test('a run that nobody has timed has its place, too', () => {
  const untimed = [
    drive(monza, 'FP1', 1, '2027-04-01T09:00:00Z', km(1)),
    drive(monza, 'FP1', 2, null, km(2)),
    drive(spa, 'FP1', 1, null, km(4)),
  ] as unknown as UsedAssembly[];
  // Dates the second Monza run by its car, which puts it after the one at 9:00. The Spa run has no
  // record and no session start, so it takes the start of its event. The totals are 1, then 1 + 2
  // = 3, then 3 + 4 = 7.
  const history = [{ chassisAssemblyID: 'car of FP1 2', dateResolved: '2027-04-01T10:00:00Z' }];
  const { runs } = mileageRuns(buildUsageTree(untimed, history), []);
  expect(runs.map(({ eventName, cumulative }) => [eventName, cumulative / 1000])).toEqual([
    ...[
      ['Monza', 1],
      ['Monza', 3],
      ['Spa', 7],
    ],
  ]);
});

/**
 * A critical limit of 0 counts as not set, so one line is expected at the end of the test below.
 */
const part = {
  tracking: [{ trackingItem: { name: 'RunDistance', warningCumulativeValue: km(250), criticalCumulativeValue: 0 } }],
};

test('the plot shows each event or run, and what the next one adds', () => {
  const plot = (basis: Basis, shown = { hasBars: true, hasLine: true }) => {
    const { plotData, config } = mileagePlot(mileageRuns(tree, []), part, {
      basis,
      predicted: 120,
      unit: 'KILOMETRES',
      ...shown,
    });
    // Keyed by name, so the checks don't depend on the order of the traces.
    const traces = plotData.map(({ name, x, y }) => [name, x, y]);
    return { traces: Object.fromEntries(traces.map(([name, ...values]) => [name, values])), config };
  };
  const events = plot('EVENTS');
  expect(events.traces).toMatchObject({
    'Event mileage': [
      [0, 1],
      [60, 100],
    ],
    'Cumulative mileage': [
      [0, 1],
      [60, 160],
    ],
    'Predicted mileage': [
      [1, 2],
      [160, 280],
    ],
  });
  // The date is that of the event's first run that counts, cut to the day.
  expect(events.config.xAxis).toMatchObject({ ticktext: ['Monza<br>2027-04-01', 'Spa<br>2027-05-01'] });
  const runs = plot('RUNS');
  expect(runs.traces).toMatchObject({
    'Run mileage': [
      [1, 2, 3, 4],
      [10, 20, 30, 100],
    ],
    'Predicted mileage': [
      [4, 5],
      [160, 280],
    ],
  });
  expect(runs.config.xAxis).toMatchObject({ tickvals: [1, 4], ticktext: ['Monza', 'Spa'] });
  // The last run is number 4, and the scale ends 3 behind it.
  expect(runs.config.xScale).toMatchObject({ max: 7 });
  expect(plot('RUNS', { hasBars: false, hasLine: false }).traces).toEqual({});
  // A limit that isn't set has no line.
  expect(runDistanceThresholdLines(part, 'KILOMETRES').map(({ id, value }) => [id, value])).toEqual([
    ['warning-cumulative', [250]],
  ]);
});

test('an event that was interrupted by another one counts as two', () => {
  // The tree holds both Monza runs in one event, but mileageRuns sorts by date and puts Spa
  // between them. eventMileages compares a run with the last entry alone, so Monza starts a second
  // one with a total of 4 instead of 5.
  const back = buildUsageTree([
    drive(monza, 'FP1', 1, '2027-04-01T09:00:00Z', km(1)),
    drive(spa, 'FP1', 1, '2027-05-01T09:00:00Z', km(2)),
    drive(monza, 'FP2', 1, '2027-06-01T09:00:00Z', km(4)),
  ] as unknown as UsedAssembly[]);
  const found = eventMileages(mileageRuns(back, []).runs);
  expect(found.map(({ name, total, cumulative }) => [name, total / 1000, cumulative / 1000])).toEqual([
    ['Monza', 1, 1],
    ['Spa', 2, 3],
    ['Monza', 4, 7],
  ]);
});
