import type { RecordedLap } from './driven-laps.ts';
import { firstLapTime } from './time.ts';
import { type Instant, millisecondsOf } from './zones.ts';

type TimedLap = Pick<RecordedLap, 'tLapMax' | 'tLapManual' | 'tDay' | 'data'>;

/** When a service saw the end of a lap. */
export const seenAt = ({ tDay, data }: TimedLap): Instant => tDay ?? data?.find((entry) => entry?.tDay)?.tDay;

/**
 * Seconds from a run's start to the end of these laps, its first ones: by the clock, so that pit stops and red flags count
 * once. Lap times are added up where no clock is known; a lap without one takes `untimed`.
 */
export function timeOfLaps(start: Instant, laps: readonly (TimedLap | null | undefined)[], untimed = 0): number {
  let known = { at: millisecondsOf(start), passed: 0 };
  let passed = 0;
  for (const lap of laps) {
    const at = millisecondsOf(lap && seenAt(lap));
    const byClock = known.passed + (at - known.at) / 1000;
    passed = Number.isNaN(byClock) ? passed + (firstLapTime(lap?.tLapMax, lap?.tLapManual) ?? untimed) : byClock;
    if (!Number.isNaN(at)) known = { at, passed };
  }
  return passed;
}
