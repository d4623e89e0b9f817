import { lapsOfDistance, ownLapTime, type RecordedLap, type RecordedRun } from '../../domain/driven-laps.ts';
import { firstLapTime } from '../../domain/time.ts';
import { timeOfLaps } from '../../domain/time-of-laps.ts';
import { millisecondsOf } from '../../domain/zones.ts';
import type { Lap, RunSheet } from '../../runs/data/run-sheet.ts';

type TimedLap = Pick<Partial<Lap>, 'tLapMax' | 'tLapManual' | 'tDay' | 'tDayPitOut' | 'BPitOut' | 'lapType'>;

/** Does the lap show the time that it is planned with? */
export const isPlannedTime = (lap: RecordedLap): boolean => !!lap.tLapManual && ownLapTime(lap) === undefined;

/** Seconds */
export const getLapTime = ({ tLapMax, tLapManual }: TimedLap): number => firstLapTime(tLapMax, tLapManual) ?? 0;

// Instants are in milliseconds. One that is missing is not-a-number, so that every comparison with it is false.

export const runStart = (runSheet?: Pick<RunSheet, 'startTimeLTS' | 'startTimeManual'> | null) =>
  millisecondsOf(runSheet?.startTimeLTS ?? runSheet?.startTimeManual);

export const getLapEndTime = (lap: TimedLap, previousEnd: number): number =>
  lap.tDay ? millisecondsOf(lap.tDay) : previousEnd + getLapTime(lap) * 1000;

const isPitOut = ({ BPitOut, lapType }: TimedLap) => BPitOut || lapType === 'OUT' || lapType === 'OUTIN';

/** The time of a lap out of the pits includes the stop, so only the pit exit or the lap before tells when it began. */
export function getLapStartTime(lap: TimedLap, previousEnd: number): number {
  if (isPitOut(lap)) return lap.tDayPitOut ? millisecondsOf(lap.tDayPitOut) : previousEnd;
  return lap.tDay ? millisecondsOf(lap.tDay) - getLapTime(lap) * 1000 : previousEnd;
}

interface RunOfSession extends RecordedRun, Pick<Partial<RunSheet>, 'tSessionRemainingStartRun'> {
  startTimeLTS?: string | null;
  startTimeManual?: string | null;
  session?: { tSessionEnd?: string | null } | null;
}

/**
 * Milliseconds that are left of the session after the lap at a position of the run; the rows to type in follow all laps.
 * Once the run `isClosed`, laps that nobody drove take no time.
 */
export function getSessionTimeRemaining(runSheet: RunOfSession | null | undefined, position: number, isClosed = false) {
  const { tSessionRemainingStartRun, session } = runSheet ?? {};
  const laps = runSheet?.laps ?? [];
  if (runSheet && tSessionRemainingStartRun) {
    const taking = new Set(isClosed ? lapsOfDistance(runSheet) : laps);
    const upToHere = Array.from({ length: position + 1 }, (_, place) => laps[place]);
    const start = runSheet.startTimeLTS ?? runSheet.startTimeManual ?? runSheet.startTime;
    // A lap without a time still shows that time passes.
    const passed = timeOfLaps(
      start,
      upToHere.filter((lap) => !lap || taking.has(lap)),
      1,
    );
    return (tSessionRemainingStartRun - passed) * 1000;
  }
  const left = millisecondsOf(session?.tSessionEnd) - millisecondsOf(laps[position]?.tDay);
  return Number.isNaN(left) ? undefined : left;
}
