import { firstLapTime } from '../../domain/time.ts';
import { millisecondsOf } from '../../domain/zones.ts';
import type { Lap, RunSheet } from '../../runs/data/run-sheet.ts';

type TimedLap = Pick<Partial<Lap>, 'tLapMax' | 'tLapManual' | 'tDay' | 'tDayPitOut' | 'BPitOut' | 'lapType'>;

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

type Session = { tSessionEnd?: string | null } | null;
type RunOfSession = Pick<Partial<RunSheet>, 'tSessionRemainingStartRun'> & {
  session?: Session;
  laps?: readonly (TimedLap | null)[] | null;
};

/** Milliseconds that are left of the session after the lap at a position of the run; the row to type in follows all laps. */
export function getSessionTimeRemaining(runSheet: RunOfSession | null | undefined, position: number) {
  const { tSessionRemainingStartRun, session } = runSheet ?? {};
  const laps = runSheet?.laps ?? [];
  if (tSessionRemainingStartRun) {
    let seconds = tSessionRemainingStartRun;
    // A lap without a time still shows that time passes.
    for (let i = 0; i <= position; i++) seconds -= firstLapTime(laps[i]?.tLapMax, laps[i]?.tLapManual) ?? 1;
    return seconds * 1000;
  }
  const left = millisecondsOf(session?.tSessionEnd) - millisecondsOf(laps[position]?.tDay);
  return Number.isNaN(left) ? undefined : left;
}
