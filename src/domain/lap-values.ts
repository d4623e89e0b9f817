import { drivenLaps, ownLapTime, type RecordedLap } from './driven-laps.ts';
import { present } from './guards.ts';
import { pathReader } from './paths.ts';
import { firstLapTime } from './time.ts';

/** A lap that timing has missed is timed by hand. */
const times: Record<string, (lap: RecordedLap) => number | undefined> = {
  tLapMax: ownLapTime,
  tLapManual: (lap) => (ownLapTime(lap) === undefined ? undefined : firstLapTime(lap.tLapManual)),
};

/** Reads what laps have at a path, such as "tLapMax" or "lapKPI.vCar.Lap.Max": one way for plots, tables and filters. */
export const lapReader = (path: string): ((lap: unknown) => unknown) =>
  Object.hasOwn(times, path) ? (lap) => times[path]((lap ?? {}) as RecordedLap) : pathReader(path);

/** The laps of a run that plots and tables show: all but those that are still planned. */
export function shownLaps<Lap extends RecordedLap>(laps: readonly (Lap | null)[] | null | undefined): Lap[] {
  const all = present(laps);
  const count = drivenLaps(all).length;
  return all.filter(({ NLapRunManual }, place) => place < count || NLapRunManual !== 0);
}
