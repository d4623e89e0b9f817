/*
 * Checks what the run plan calculation says about clock, fuel, laps and tyres in a session of one
 * hour, and the lap sums it builds on. The constants at the top are shared, and the expected times
 * and weights follow from them, so changing one moves results in several tests. Tests mostly go
 * through `calculate`, which fixes the session, lap times and fuel; where other figures are needed
 * they call `calculateRunPlanRuns` directly. Some callbacks read run sheets declared further down,
 * which works because they run after the module has loaded, but the `test.each` table is built
 * during loading and needs them above it.
 */
import { expect, test } from 'vitest';
import {
  calcRunningTimeForLapSequence,
  getMileageFromLapSequence,
  mergeReferenceLaptimeOrConsumption,
} from './lap-sequences.ts';
import { calculateRunPlanRuns, getTyreSetMileage } from './run-plan.ts';

/**
 * The in lap has its own length, so OUT, PUSH and IN together measure 5000 + 5000 + 4800 = 14800
 * metres.
 */
const session = {
  _id: 's',
  tSessionStart: '2024-06-15T14:00:00Z',
  tSessionEnd: '2024-06-15T15:00:00Z',
  event: { trackLayouts: [{ lapLengthOfficial: 5000, lapLengthInLapOfficial: 4800 }] },
};
/**
 * Seconds. The shared sequence takes 120 + 100 + 130 = 350 s, or 5:50 on the clock.
 */
const lapTimes = { OUT: 120, PUSH: 100, IN: 130 };
/**
 * Kilograms per lap. The shared sequence burns 2.5 + 2.5 + 2 = 7.
 */
const fuel = { PUSH: 2.5, IN: 2 };
const lapSequence = [{ lapType: 'OUT' }, { lapType: 'PUSH' }, { lapType: 'IN' }] as const;
/**
 * Reads the UTC time of day without milliseconds. A missing date stays undefined, so expectations
 * can list it beside real times.
 */
const clock = (date?: Date) => date?.toISOString().slice(11, 19);
const at = (time: string) => `2024-06-15T${time}Z`;
/**
 * `now` is a time on the day of the session and defaults to its start, so results don't depend on
 * when the tests are run.
 */
const calculate = (runs: object[], runSheets: { _id?: string }[] = [], mileages: object[] = [], now = '14:00:00') =>
  calculateRunPlanRuns({ session, runs }, lapTimes, fuel, mileages, runSheets, Date.parse(at(now)));

test('runs follow each other on the clock, with their fuel', () => {
  const [first, second] = calculate([
    { NRun: 1, tWaitBeforeRun: 60, mFuelRefuel: 20, lapSequence },
    { NRun: 2, tWaitBeforeRun: 300, mFuelRefuel: 5, fuelDrainedBeforeRun: true, lapSequence },
  ]);
  expect([clock(first.plannedRunStart), clock(first.plannedRunEnd)]).toEqual(['14:01:00', '14:06:50']);
  // The second run starts 710 s into the session: 60 + 350 for the first one, then a wait of 300.
  // Its own 350 s also come off the time left.
  expect([clock(second.plannedRunStart), second.plannedSessionTimeLeft]).toEqual(['14:11:50', 3600 - 710 - 350]);
  // OUT has no fuel of its own and burns like PUSH.
  expect([first.consumption, first.mFuelRunEnd, first.mileage]).toEqual([7, 13, 14800]);
  // Draining makes the refuelled 5 kg the whole load, so the change is 5 - 13 = -8. The end, 5 - 7
  // = -2, isn't cut off at zero: a plan with too little fuel shows as a negative figure.
  expect([second.mFuelRunStart, second.mFuelChange, second.mFuelRunEnd]).toEqual([5, -8, -2]);
  // Without a run sheet or an earlier end there is nothing to reckon from, so the resolved times
  // stay missing while the planned ones are known.
  expect(first.resolvedRunStart).toBeUndefined();
});

test('fuel goes by the run sheets of what is over, and on from what the car has left', () => {
  const fuelOf = (runSheets: object[], runBefore?: object) =>
    calculateRunPlanRuns(
      { session, runs: [1, 2, 3].map((number) => ({ runSheetID: `r${number}`, mFuelRefuel: 12, lapSequence })) },
      lapTimes,
      fuel,
      [],
      runSheets,
      Date.parse(at('14:30:00')),
      runBefore,
    ).map((run) => [run.mFuelRunStart, run.mFuelRunEnd, run.mFuelChange]);
  // Start, end and change when the car comes with 30 kg: 30 + 12 = 42, less 7 is 35, and the next
  // run goes on from there.
  const coming = [
    [42, 35, 12],
    [47, 40, 12],
    [52, 45, 12],
  ];
  const sheet = (NRunTiming: number, record: object) => ({ _id: `r${NRunTiming}`, NRunTiming, ...record });
  expect(fuelOf([], { mFuelRunEnd: 30 })).toEqual(coming);
  // The figure from the dashboard wins over the one beside it.
  expect(fuelOf([], { mFuelRunEnd: 32, dashboard: { mFuelRunEnd: 30 } })).toEqual(coming);
  // Once there is a run sheet, it says what the session before has left.
  const first = { prevRunSheetID: 'p', mFuelRunStart: 41, mFuelAdded: 15, mFuelDrainedMainTank: 4 };
  // 41 - 15 added + 4 drained = 30 kg before the run, which replaces the 23 of `runBefore`. The
  // run hasn't begun, so its own 41 isn't used as the start.
  expect(fuelOf([sheet(1, first)], { mFuelRunEnd: 23 })).toEqual(coming);
  const driven = { startTime: at('14:01:00'), mFuelRunStart: 45, mFuelRunEnd: 41 };
  const skipped = sheet(2, { mFuelRunStart: 41, mFuelRunEnd: 41 });
  // Nobody had planned the last one.
  const unplanned = { ...sheet(9, { startTime: at('14:10:00'), mFuelRunStart: 41 }), mFuelRunEnd: 20 };
  // The first change is 45 - 30 = 15. The third run has no run sheet and goes on from the
  // unplanned number 9, the highest that has begun: 20 + 12 = 32, less 7 is 25.
  expect(fuelOf([sheet(1, driven), skipped, unplanned], { mFuelRunEnd: 30 })).toEqual([
    [45, 41, 15],
    [41, 41, 0],
    [32, 25, 12],
  ]);
  // Nobody had planned the second one, and somebody has deleted the run sheet that the car left out.
  const between = sheet(7, { startTime: at('14:05:00'), mFuelRunStart: 41, mFuelRunEnd: 30 });
  const last = { ...sheet(9, { startTime: at('14:10:00'), mFuelRunStart: 42, mFuelRunEnd: 33 }), _id: 'r3' };
  // Nothing is known from before the session, so the first change counts from zero. The last run
  // starts from the 30 kg that number 7 left, not from the 41 of the run left out: 42 - 30 = 12.
  expect(fuelOf([sheet(1, driven), between, last])).toEqual([
    [45, 41, 45],
    [41, 41, 0],
    [42, 33, 12],
  ]);
  // Run sheets without any fuel say nothing against the plan.
  expect(fuelOf([sheet(1, { startTime: at('14:01:00') })], { mFuelRunEnd: 30 })).toEqual(coming);
  // But what was planned for one that was left out is not in the car.
  const second = sheet(2, { startTime: at('14:01:00') });
  expect(fuelOf([sheet(1, {}), second], { mFuelRunEnd: 30 })[0]).toEqual([30, 30, 0]);
});

test('run sheets are matched by number, or by their link', () => {
  const sheets = [1, 2, 3, 4].map((NRunTiming) => ({ _id: `r${NRunTiming}`, NRunTiming }));
  // An unlinked run takes the number after the one matched before it, which is why `{}` behind
  // `r3` gets `r4`. A run sheet that another run links to is never taken by number.
  const matched = (runs: object[]) => calculate(runs, sheets).map((run) => run.resolvedRunSheet?._id);
  expect(matched([{}, {}])).toEqual(['r1', 'r2']);
  expect(matched([{ runSheetID: 'r3' }, {}])).toEqual(['r3', 'r4']);
  // A run that was put between them doesn't take what was driven for the next one.
  expect(matched([{ runSheetID: 'r1' }, {}, { runSheetID: 'r2' }])).toEqual(['r1', undefined, 'r2']);
});

test('a planned run without a run sheet comes, unless its number lies behind the car', () => {
  const plan = [{ runSheetID: 'a', lapSequence }, { lapSequence }, { runSheetID: 'r2', lapSequence }];
  const startWith = (NRunTiming: number) => {
    const driven = { _id: 'r2', NRunTiming, startTime: at('14:10:00'), laps: [{ tLapMax: 100 }] };
    // It follows the run that is under way.
    return clock(calculate(plan, [begun, driven], [], '14:20:00')[1].resolvedRunStart);
  };
  // With number 2 taken, the unlinked run would become 3, which isn't before the car's 2, so it
  // still comes. If the car drives number 3, then 2 is free before it and the run was left out.
  // The time is 14:20:00 plus the 130 s of the in lap, which is still ahead of the car.
  expect([startWith(2), startWith(3)]).toEqual(['14:22:10', undefined]);
});

test('what comes waits for a run that nobody had planned', () => {
  const plan = [{ runSheetID: 'a' }, { runSheetID: 'b', tWaitBeforeRun: 60 }].map((run) => ({ ...run, lapSequence }));
  const unplanned = { _id: 'x', NRunTiming: 2, startTime: at('14:10:00'), endTime: at('14:16:00'), laps: [{}] };
  const sheets = [begun, unplanned, { ...next, NRunTiming: 3 }];
  // Run `x` is the last to have begun and belongs to no planned run, so its expected end,
  // 14:16:00, plus the wait of 60 s gives the start.
  expect(clock(calculate(plan, sheets, [], '14:12:00')[1].resolvedRunStart)).toBe('14:17:00');
});

test('what has been driven moves what is still to come', () => {
  const laps = [{ tLapMax: 125 }, { tLapMax: 999, tLapManual: 101 }];
  const sheet = { _id: 'r', NRunTiming: 1, startTime: '2024-06-15T14:05:00Z', laps };
  const [first, second] = calculate([{ lapSequence }, { tWaitBeforeRun: 60, lapSequence }], [sheet], [], '14:09:00');
  // The typed 101 replaces the timed 999, and only the in lap is taken from the plan: 356 s after
  // 14:05:00 is 14:10:56.
  expect([first.resolvedDuration, clock(first.resolvedRunEnd)]).toEqual([125 + 101 + 130, '14:10:56']);
  expect(clock(second.resolvedRunStart)).toBe('14:11:56');
});

// Three laps of 350 s are planned for each run, the second one minute after the first.
const begun = { _id: 'a', NRunTiming: 1, startTime: at('14:05:00'), endTime: at('14:07:05'), laps: [{ tLapMax: 125 }] };
/**
 * The pit entry is what tells that this run has ended, although two empty laps follow it.
 */
const cameIn = { ...begun, laps: [{ tLapMax: 125, data: [{ tDayPitIn: at('14:07:05') }] }, {}, {}] };
const next = { _id: 'b', NRunTiming: 2 };
// Each row holds a title, the run sheets, the present time, and start and end of both runs. On
// track, the first run takes 125 + 100 + 130 = 355 s and ends at 14:10:55. At 14:20:00 that has
// passed: a timed lap means the push lap is under way and the in lap still ahead, hence 14:22:10,
// whereas typed laps put nothing ahead and the end is simply now.
test.each([
  ['a run on track ends as planned', [begun], '14:08:00', ['14:05:00', '14:10:55', '14:11:55', '14:17:45']],
  ['one that stands has its last lap ahead', [begun], '14:20:00', ['14:05:00', '14:22:10', '14:23:10', '14:29:00']],
  [
    'one whose laps are typed may be over',
    [{ ...begun, laps: [{ tLapManual: 125 }] }],
    '14:20:00',
    ['14:05:00', '14:20:00', '14:21:00', '14:26:50'],
  ],
  ['one that was cut short has ended', [cameIn], '14:07:30', ['14:05:00', '14:07:05', '14:08:05', '14:13:55']],
  ['the next one starts late', [cameIn, next], '14:30:00', ['14:05:00', '14:07:05', '14:30:00', '14:35:50']],
  [
    'a later run ends the one before',
    [begun, { ...next, startTime: at('14:12:00') }],
    '14:13:00',
    ['14:05:00', '14:07:05', '14:12:00', '14:17:50'],
  ],
  [
    'a start that is only entered ends nothing',
    [begun, { ...next, startTime: at('14:12:00') }],
    '14:08:00',
    ['14:05:00', '14:10:55', '14:12:00', '14:17:50'],
  ],
  [
    'one whose laps are only planned ends nothing',
    [begun, { ...next, laps: [{ tLapManual: 100, NLapRunManual: 0 }] }],
    '14:08:00',
    ['14:05:00', '14:10:55', '14:11:55', '14:17:45'],
  ],
  [
    'a typed end',
    [{ ...begun, endTimeManual: at('14:07:05') }],
    '14:30:00',
    ['14:05:00', '14:07:05', '14:30:00', '14:35:50'],
  ],
  [
    'an end tells the start, too',
    [begun, { ...next, laps: [{ tLapManual: 100 }], endTime: at('14:10:00'), endTimeManual: at('14:10:00') }],
    '14:30:00',
    ['14:05:00', '14:07:05', '14:08:20', '14:10:00'],
  ],
  [
    'one that was skipped takes no time',
    [
      { _id: 'a', NRunTiming: 1 },
      { ...next, startTime: at('14:12:00') },
    ],
    '14:13:00',
    [undefined, undefined, '14:12:00', '14:17:50'],
  ],
  ['after the session the clock stands', [begun], '19:00:00', ['14:05:00', '14:07:05', '15:00:00', '15:05:50']],
  [
    'after the session no laps are ahead of a run without a clock',
    [cameIn, { ...next, laps: [{ tLapManual: 100, NLapRunManual: 1 }] }],
    '19:00:00',
    ['14:05:00', '14:07:05', '14:08:05', '14:09:45'],
  ],
])('%s', (_, sheets, now, expected) => {
  const runs = calculate([{ lapSequence }, { tWaitBeforeRun: 60, lapSequence }], sheets, [], now);
  expect(runs.flatMap((run) => [clock(run.resolvedRunStart), clock(run.resolvedRunEnd)])).toEqual(expected);
});

test('planned laps of a run sheet are still to be driven', () => {
  const startTime = '2024-06-15T14:05:00Z';
  const durationWith = (...laps: object[]) =>
    calculate([{ lapSequence }], [{ _id: 'r', NRunTiming: 1, startTime, laps } as { _id: string }])[0].resolvedDuration;
  // Empty laps are only planned and add nothing, so the whole sequence remains. In the cases
  // below, a lap without a usable time still uses up its place in the sequence: 125 + 0 + 130 =
  // 255, and 0 + 101 + 130 = 231.
  expect(durationWith({}, {}, {})).toBe(350);
  expect(durationWith({ tLapMax: 125 }, {}, {})).toBe(355);
  // Somebody has added the second one without a time.
  expect(durationWith({ tLapMax: 125 }, { NLapRunManual: 2 }, { NLapRunManual: 0, tLapManual: 130 })).toBe(255);
  // The timing has missed the first one.
  expect(durationWith({ tLapMax: 999 }, { tLapMax: 101 }, {})).toBe(231);
});

test('warnings begin one second after the end of the session', () => {
  const warned = (wait: number) => {
    const { warning } = calculate([{ tWaitBeforeRun: wait, lapSequence }])[0];
    return Object.keys(warning).filter((key) => warning[key as keyof typeof warning]);
  };
  // A wait of 3250 s ends the run exactly at 15:00:00, which is not yet late. One second more
  // leaves -1 s, and both figures warn together.
  expect(warned(3600 - 350)).toEqual([]);
  expect(warned(3600 - 349)).toEqual(['plannedRunEnd', 'plannedSessionTimeLeft']);
});

test('without lap times nothing is said about the clock', () => {
  const runs = calculateRunPlanRuns({ session, runs: [{ lapSequence }, { lapSequence }] }, {}, {}, [], []);
  expect(runs.map((run) => [run.plannedDuration, run.plannedRunEnd])).toEqual([
    [undefined, undefined],
    [undefined, undefined],
  ]);
  // The session start is known, but the first run has no end, so the gap carries on to the next
  // run.
  expect(runs[1].plannedRunStart).toBeUndefined();
});

test('tyre sets keep their mileage while they wait', () => {
  const runs = [{ runSheetID: 'r', startMileage: 1100, endMileage: 16000 }];
  const mileages = [
    { tyreSetID: 'A', sessions: [{ sessionID: 's', plannedStartMileage: 1000, runs }] },
    { tyreSetID: 'B', sessions: [] },
  ];
  const tyreSet = { tyreIDFL: 't1' };
  const sheet = { _id: 'r', NRunTiming: 1, tyreFL: { tyreID: 't1' } };
  const plan = ['A', 'B', 'A'].map((tyreSetID, index) => ({ NRun: index + 1, tyreSetID, tyreSet, lapSequence }));
  const merged = calculate(plan, [sheet], mileages);
  // Set A stands still during the second run and goes on from 15800 in the third. Set B has no
  // entry for this session and begins at 0.
  expect(merged.map((run) => [run.plannedTyreMileageRunStart, run.plannedTyreMileageRunEnd])).toEqual([
    [1000, 15800],
    [0, 14800],
    [15800, 30600],
  ]);
  // The driven figure comes from the recorded mileages, found because tyre `t1` on the run sheet
  // belongs to the planned set. Runs without a run sheet report 0.
  expect(merged.map((run) => run.actualTyreMileageRunEnd)).toEqual([16000, 0, 0]);
  expect([getTyreSetMileage([5, null, 9]), getTyreSetMileage([])]).toEqual([9, 0]);
});

test('sums over a sequence', () => {
  expect(calcRunningTimeForLapSequence([{ lapType: 'COOL' }, null, { lapType: 'PUSH' }], lapTimes)).toBe(100);
  // A type without a lap time is skipped beside others that have one, but when no lap has a time
  // the sum is missing rather than 0.
  expect(calcRunningTimeForLapSequence([{ lapType: 'COOL' }], lapTimes)).toBeUndefined();
  expect(calcRunningTimeForLapSequence(null, lapTimes)).toBe(0);
  // A length of 0 counts as not given, so the next one applies, and a null lap still covers a full
  // lap: 2 × 10 = 20.
  expect(getMileageFromLapSequence([{ lapType: 'OUT' }, null], { lapLengthCarData: 0, lapLengthRoulette: 10 })).toBe(
    20,
  );
  expect(getMileageFromLapSequence(null, {})).toBeUndefined();
  const merged = mergeReferenceLaptimeOrConsumption({ PUSH: 0, IN: null }, { PUSH: 5, IN: 6 });
  // Only a missing value is filled from the reference; a 0 is kept. The result has 18 keys even
  // though two were passed in.
  expect([merged.PUSH, merged.IN, Object.keys(merged).length]).toEqual([0, 6, 18]);
});
