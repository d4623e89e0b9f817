/*
 * Checks the figures of a run plan by feeding small hand-made plans and run sheets through the
 * real merging of runs and then through the builders. Most cases share one session over midnight,
 * one set of reference values and a fixed present, so that the expected numbers can be worked out
 * by hand.
 */
import { expect, test } from 'vitest';
import type { RunPlanRunRunSheetVars } from '../../../api/generated/types.ts';
import { buildRunPlanDriverData, buildRunPlanSessionData, buildRunPlanSummaryData } from './figures.ts';
import { knownLapTypes, mergedRunsOf, type RunPlan, runBeforeSession } from './run-plan.ts';

const laps = (...types: string[]) => types.map((lapType) => ({ lapType }));
/**
 * A lap is 5000 metres long. Only OUT and PUSH have a time, and only PUSH has a fuel value.
 */
const event = {
  trackLayouts: [{ lapLengthOfficial: 5000 }],
  referenceLaptimes: [{ OUT: 120, PUSH: 100 }],
  consumptions: [{ fuelRequired: { PUSH: 2.5 } }],
};
/** Over midnight */
const session = { _id: 's', tSessionStart: '2026-06-06T23:30:00Z', tSessionEnd: '2026-06-07T00:30:00Z', event };
/**
 * The extra fields are spread last, so a test can replace the session.
 */
const planOf = (runs: object[], more: object = {}) => ({ session, runs, ...more }) as unknown as RunPlan;
const sheets = (...runs: object[]) => runs as RunPlanRunRunSheetVars[];
/**
 * Keeps day and time in UTC, such as 06T23:30:00, and passes a missing instant through as
 * undefined.
 */
const clock = (time?: number) => time && new Date(time).toISOString().slice(8, 19);

/**
 * The default present is 18 minutes before the session ends, so results don't depend on the
 * machine's clock.
 */
function figuresOf(plan: RunPlan, runSheets = sheets(), now = Date.parse('2026-06-07T00:12:00Z')) {
  const runs = mergedRunsOf(plan, runSheets, null, now);
  const { sessionStart, plannedStart, plannedEnd, actualStart, actualEnd, ...lengths } = buildRunPlanSessionData(
    plan.session,
    runs,
    runSheets,
    now,
  );
  const clocks = [sessionStart, plannedStart, plannedEnd, actualStart, actualEnd].map(clock);
  return { clocks, lengths, summary: buildRunPlanSummaryData(plan, runs, runSheets, now), runs };
}

test('a plan without runs, and a session that nobody has timed', () => {
  // Without runs there is no first wait, so the planned start is that of the session. No end is
  // planned, and the time left is then 0 and not the whole hour.
  const { clocks, lengths, summary } = figuresOf(planOf([]));
  expect(clocks).toEqual(['06T23:30:00', '06T23:30:00', undefined, undefined, undefined]);
  expect(lengths).toMatchObject({ sessionLength: 3600, plannedSessionTimeLeft: 0, actualSessionTimeLeft: 0 });
  expect(new Set(Object.values(summary))).toEqual(new Set([0]));
  // The event stays but the times are gone, so every length falls back to 0.
  const untimed = figuresOf(planOf([{ lapSequence: laps('PUSH') }], { session: { event } }));
  expect(untimed.lengths).toMatchObject({ sessionLength: 0, plannedSessionTimeLeft: 0, actualSessionTimeLeft: 0 });
  // Nobody knows what its laps burn.
  const withoutFuel = planOf([{ lapSequence: laps('PUSH') }, {}], { session: {} });
  expect(figuresOf(withoutFuel).summary.plannedTotalFuel).toBeUndefined();
});

test('what is planned and what was driven add up, over midnight too', () => {
  // One run takes 120 + 100 = 220 seconds on track, three of them 660. Waits and turnarounds make
  // 3 × (600 + 120) = 2160.
  const run = { lapSequence: laps('OUT', 'PUSH', 'COOL'), tWaitBeforeRun: 600, tGarageTurnaround: 120 };
  const driven = sheets(
    {
      _id: 'a',
      NRunTiming: 1,
      startTime: '2026-06-06T23:41:00Z',
      mFuelRunStart: 20,
      mFuelRunEnd: 14,
      tGarageTurnaround: 300,
      tWaitBeforeRun: 120,
      laps: [{ tLapMax: 118 }, { tLapMax: 999 }, null],
    },
    { _id: 'b', NRunTiming: 2, startTime: '2026-06-07T00:10:00Z', tGarageTurnaround: 0, tWaitBeforeRun: 120 },
  );
  // Neither run sheet has an end, so the start of the second one, 00:10, stands for the actual
  // end.
  const { clocks, lengths, summary } = figuresOf(planOf([run, run, run]), driven);
  // A lap type without a time takes none.
  expect(clocks).toEqual(['06T23:30:00', '06T23:40:00', '07T00:11:00', '06T23:41:00', '07T00:10:00']);
  // From 00:11 to 00:30 are 1140 seconds, from 00:10 they are 1200.
  expect(lengths).toMatchObject({ sessionLength: 3600, plannedSessionTimeLeft: 1140, actualSessionTimeLeft: 1200 });
  // The lap with 999 is counted but adds no time, and the null lap is not counted. Garage time
  // takes the turnaround of 300 from the first run, and from the second its wait of 120, because
  // its turnaround is 0. Fuel is 20 - 14 = 6.
  expect(summary).toEqual({
    plannedTotalLaps: 9,
    plannedTotalFuel: 22.5,
    plannedTimeOnTrack: 660,
    plannedTimeInGarage: 2160,
    actualTotalLaps: 2,
    actualTotalFuel: 6,
    actualTimeOnTrack: 118,
    actualTimeInGarage: 420,
  });
});

test('run sheets that are only drafted are no part of what was driven', () => {
  // Start and end are what set the first sheet apart from the second, which has the same draft
  // values.
  const driven = { NRunTiming: 1, startTime: '2026-06-06T23:41:00Z', endTime: '2026-06-06T23:45:00Z' };
  const withReference = { tLapManual: 100, NLapRunManual: 0 };
  const drafted = {
    mFuelRunStart: 20,
    mFuelRunEnd: 10,
    tWaitBeforeRun: 600,
    laps: [withReference, { NLapRunManual: 0 }],
  };
  // A manual lap number of 1 makes this lap count, where the drafted ones have 0.
  const typed = { laps: [{ tLapManual: 100, NLapRunManual: 1 }] };
  const runSheets = sheets({ ...drafted, ...driven }, drafted);
  const { clocks, lengths, summary } = figuresOf(planOf([]), runSheets);
  expect(clocks.slice(3)).toEqual(['06T23:41:00', '06T23:45:00']);
  expect(lengths.actualSessionTimeLeft).toBe(2700);
  // Counting the second sheet too would give 20 for fuel and 1200 for the garage.
  expect(summary).toMatchObject({ actualTotalLaps: 0, actualTotalFuel: 10, actualTimeInGarage: 600 });
  // A lap without a clock doesn't move the end.
  const { clocks: withTyped, summary: counted } = figuresOf(planOf([]), sheets(...runSheets, typed));
  expect([withTyped[4], counted.actualTotalLaps]).toEqual(['06T23:45:00', 1]);
  // Nobody has noted a lap, so the run was driven as planned.
  const after = figuresOf(planOf([]), runSheets, Date.parse('2026-06-07T01:00:00Z'));
  expect(after.summary.actualTotalLaps).toBe(2);
});

test('drivers are listed by their first run, also by a name that the run does not bring yet', () => {
  const ann = { _id: 'ann', name: 'Ann', acronym: null, username: null };
  const bob = { _id: 'bob', name: 'Bob', acronym: 'BOB', displayColor: null };
  const run = (selectedDriverID: string | null, selectedDriver: object | null, ...types: string[]) => ({
    selectedDriverID,
    selectedDriver,
    lapSequence: laps(...types),
  });
  // The run without a driver and the one whose driver nobody knows are left out. Bob's run still
  // carries Ann's data, so his name has to come from the offered drivers.
  const { runs } = figuresOf(
    planOf([
      run('ann', ann, 'OUT', 'PUSH'),
      run(null, null, 'PUSH'),
      run('bob', ann, 'PUSH'),
      run('gone', null, 'PUSH'),
      run('ann', ann, 'PUSH'),
    ]),
  );
  const { drivers, totals } = buildRunPlanDriverData(runs, [bob]);
  // Ann's two stints add up to 220 + 100 = 320 seconds, and her missing acronym becomes an empty
  // text.
  expect(drivers.map(({ name, acronym, totals }) => [name, acronym, totals])).toEqual([
    ['Ann', '', { laps: 3, mileage: 15_000, time: 320, stints: 2 }],
    ['Bob', 'BOB', { laps: 1, mileage: 5000, time: 100, stints: 1 }],
  ]);
  // Totals cover the listed drivers only: three stints of the five runs.
  expect(totals).toEqual({ laps: 4, mileage: 20_000, time: 420, stints: 3 });
});

test('only what the event knows is taken over from it', () => {
  // A lap type with null is dropped like the fields that are no lap types, but a 0 is a value and
  // stays.
  const known = { trackLayoutID: 'l', calculationMethod: 'TIME', referenceLaptime: 90, OUT: null, PUSH: 90, IN: 0 };
  expect([knownLapTypes(known), knownLapTypes(undefined)]).toEqual([{ PUSH: 90, IN: 0 }, {}]);
});

test('what nobody drove until the end of a session is not before the next one', () => {
  const sessions = [
    { _id: 'p', tSessionEnd: '2026-06-06T12:00:00Z' },
    { _id: 'q', prevSessionID: 'p' },
  ] as unknown as Parameters<typeof runBeforeSession>[2];
  // The undriven run comes last, so it is the one before the next session as long as it may still
  // be driven.
  const runs = sheets({ _id: 'driven', sessionID: 'p', laps: [{ tLapMax: 100 }] }, { _id: 'left', sessionID: 'p' });
  const before = (time: string) => runBeforeSession('q', runs, sessions, Date.parse(time))?._id;
  // The instant of the end already counts as over.
  expect([before('2026-06-06T11:59:00Z'), before('2026-06-06T12:00:00Z')]).toEqual(['left', 'driven']);
});
