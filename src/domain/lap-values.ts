import { pathReader } from './paths.ts';
import { firstLapTime } from './time.ts';

type TimedLap = { tLapMax?: number | null; tLapManual?: number | null } | null | undefined;

/** A lap that timing has missed is timed by hand. */
const times: Record<string, (lap: TimedLap) => number | undefined> = {
  tLapMax: (lap) => firstLapTime(lap?.tLapMax, lap?.tLapManual),
  tLapManual: (lap) => firstLapTime(lap?.tLapManual),
};

/** Reads what laps have at a path, such as "tLapMax" or "lapKPI.vCar.Lap.Max": one way for plots, tables and filters. */
export const lapReader = (path: string): ((lap: unknown) => unknown) =>
  Object.hasOwn(times, path) ? (lap) => times[path](lap as TimedLap) : pathReader(path);
