import { lapsOfUse, type RecordedLap, type RecordedRun } from '../../domain/driven-laps.ts';
import { firstLapTime } from '../../domain/time.ts';

interface TimedLap extends RecordedLap {
  data?: readonly ({ source?: string | null; tDay?: string | null } | null)[] | null;
}

interface TimedRun extends RecordedRun<TimedLap> {
  startTimeLTS?: string | null;
  startTimeManual?: string | null;
}

/** In seconds. */
const timeOf = ({ tLapMax, tLapManual }: TimedLap) => firstLapTime(tLapMax || null, tLapManual) ?? 0;
const sum = (laps: readonly TimedLap[]) => laps.reduce((seconds, lap) => seconds + timeOf(lap), 0);
const later = (time: string | number, seconds: number) => new Date(new Date(time).getTime() + seconds * 1000);

/**
 * When a run ends and when its last lap begins: from the last lap whose time of day the timing service knows, else from
 * the start of the run. `runs` are those of the car in the session: laps that it hasn't driven take no time any more when
 * this run is over.
 */
export function runSheetEndTimeByLaps(
  run: TimedRun,
  runs: readonly RecordedRun[] = [],
): { endTime?: Date; lastPushTime?: Date } {
  const start = run.startTimeLTS || run.startTimeManual;
  if (!start) return {};
  const laps = lapsOfUse(run, runs);
  const dayTime = ({ data }: TimedLap) =>
    data?.find((entry) => entry?.source === 'LAPTIME_SERVICE' && entry.tDay)?.tDay ?? undefined;
  const place = laps.findLastIndex(dayTime);
  const [lap, from, after] =
    place < 0 ? [laps.at(-1), start, laps] : [laps[place], dayTime(laps[place]) ?? start, laps.slice(place + 1)];
  const endTime = later(from, sum(after));
  return { endTime, lastPushTime: later(endTime.getTime(), lap ? -timeOf(lap) : 0) };
}
