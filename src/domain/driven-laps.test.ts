/*
 * Checks the chain by which laps tell the state of a run: which laps were driven, whether the run
 * has begun and is over, and from these how many laps count for its distance and its use. A second
 * table checks which lap times may count for the best one. The sample laps differ by one or two
 * fields each, so that a row shows which field decides.
 */
import { describe, expect, test } from 'vitest';
import {
  comparableLapTime,
  drivenLaps,
  hasBegun,
  isOver,
  lapsOfDistance,
  lapsOfUse,
  type RecordedLap,
  type RecordedRun,
} from './driven-laps.ts';

/**
 * Handed to whatever takes a time, with the other instants as offsets from it, so no result
 * depends on the machine's clock.
 */
const now = Date.parse('2027-03-06T10:00:00Z');
const at = (minutes: number) => new Date(now + minutes * 60_000).toISOString();

const planned: RecordedLap = { lapType: 'PUSH', NLapRunManual: 0 };
const plannedIn: RecordedLap = { lapType: 'IN', NLapRunManual: 0 };
/**
 * With NLapRunManual at 0 and nothing sent by the timing, ownLapTime ignores the 102.6 s.
 */
const withReference: RecordedLap = { ...planned, tLapManual: 102.6 };
const typed: RecordedLap = { lapType: 'PUSH', NLapRunManual: 1, tLapManual: 102.6 };
const withoutTime: RecordedLap = { lapType: 'PUSH', NLapRunManual: 1 };
/**
 * 999 s still make a sent lap: isSent asks whether tLapMax is there, not how large it is.
 */
const missed: RecordedLap = { ...planned, tLapMax: 999 };
/**
 * A pit entry alone makes the lap sent and, on the last driven lap, the run over.
 */
const cameIn: RecordedLap = { ...planned, tDayPitIn: at(-1) };

describe('how many laps were driven', () => {
  test.each<[string, RecordedLap[], number]>([
    ['none that is planned, whatever its time', [planned, withReference], 0],
    ['one with a typed time, even if that is the reference time', [typed, planned], 1],
    ['planned ones before a driven one', [withReference, planned, typed, planned], 3],
    ['one that somebody added without a time', [withoutTime, planned], 1],
    ['one that the timing has sent, with its time or without', [{ ...planned, tLapMax: 99 }, missed, planned], 2],
    ['by their times, where the server says nothing', [{ tLapManual: 99 }, {}], 1],
  ])('%s', (_, laps, count) => expect(drivenLaps(laps)).toHaveLength(count));
});

describe('a run', () => {
  const laps = [planned, planned, plannedIn];
  // One driven lap and three planned: under way its distance is 1 and its use 4; once it is over,
  // both are 1.
  const driving = { NRunTiming: 1, startTime: at(-20), laps: [typed, ...laps] };
  // isFollowed needs a higher NRunTiming, and a run without a number is followed by none.
  const next = (run: RecordedRun) => [{ NRunTiming: 2, ...run }];

  test.each<[string, RecordedRun, RecordedRun[], { begun: boolean; over: boolean; distance: number; use: number }]>([
    ['only planned', { laps }, [], { begun: false, over: false, distance: 0, use: 3 }],
    ['starting later', { startTime: at(5), laps }, [], { begun: false, over: false, distance: 0, use: 3 }],
    ['started without a time', { startTime: at(-5), laps }, [], { begun: true, over: false, distance: 3, use: 3 }],
    ['under way', driving, next({ laps }), { begun: true, over: false, distance: 1, use: 4 }],
    ['ending later', { ...driving, endTimeManual: at(5) }, [], { begun: true, over: false, distance: 1, use: 4 }],
    ['ended', { ...driving, endTimeManual: at(-5) }, [], { begun: true, over: true, distance: 1, use: 1 }],
    ['timed', { ...driving, endTimeLTS: at(-5) }, [], { begun: true, over: true, distance: 1, use: 1 }],
    ['in the pits', { laps: [typed, cameIn, planned] }, [], { begun: true, over: true, distance: 2, use: 2 }],
    [
      'driven in full',
      { laps: [typed, { ...typed, lapType: 'IN' }] },
      [],
      { begun: true, over: true, distance: 2, use: 2 },
    ],
    [
      'out and in at once',
      { laps: [{ ...typed, lapType: 'OUTIN' }] },
      [],
      { begun: true, over: true, distance: 1, use: 1 },
    ],
    ['followed by one that began', driving, next({ laps: [typed] }), { begun: true, over: true, distance: 1, use: 1 }],
    [
      'over without a time',
      { startTime: at(-20), NRunTiming: 1, laps },
      next({ startTime: at(-1) }),
      { begun: true, over: true, distance: 3, use: 3 },
    ],
    ['skipped', { NRunTiming: 1, laps }, next({ laps: [typed] }), { begun: false, over: false, distance: 0, use: 0 }],
  ])('%s', (_, run, others, { begun, over, distance, use }) => {
    // The run is in its own list, as the list holds all runs of the car. The comparison of numbers
    // is strict, so it never follows itself.
    const runs = [run, ...others];
    expect({
      begun: hasBegun(run, now),
      over: isOver(run, runs, now),
      distance: lapsOfDistance(run, now).length,
      use: lapsOfUse(run, runs, now).length,
    }).toEqual({ begun, over, distance, use });
  });
});

// The in-lap and the broken-off lap have a time of their own and drop out by type alone; the
// planned one has a type that counts and drops out for want of a time of its own.
test.each<[string, RecordedLap, number | undefined]>([
  ['a driven lap', typed, 102.6],
  ['a planned one with the reference time', withReference, undefined],
  ['an in-lap', { ...typed, lapType: 'IN' }, undefined],
  ['a lap that was broken off', { ...typed, lapType: 'UNFINISHED' }, undefined],
  ['a lap without a type', { ...typed, lapType: null }, 102.6],
])('%s and the best lap', (_, lap, time) => expect(comparableLapTime(lap)).toBe(time));
