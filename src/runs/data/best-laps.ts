import { comparableLapTime, type RecordedLap } from '../../domain/driven-laps.ts';
import { lapTypesWithoutSectors } from '../../domain/lap-types.ts';
import type { Lap } from './run-sheet.ts';

type Laps = readonly (Pick<Lap, 'lapType' | 'tSectorsTiming' | 'tSectorsManual'> | null)[];

/** A lap of an hour is none, nor is the best of no laps. */
export const isLapTime = (time?: number): time is number => !!time && time < 3600;

/** In seconds: each lap's time where it counts for the best lap, else NaN, and the best of them, Infinity without any. */
export function findBestLapTime(laps?: readonly (RecordedLap | null)[] | null): {
  bestLapTime: number;
  pushLapTimes: number[];
} {
  if (!laps) return { bestLapTime: Number.POSITIVE_INFINITY, pushLapTimes: [Number.NaN] };
  const pushLapTimes = laps.map((lap) => comparableLapTime(lap) ?? Number.NaN);
  return { bestLapTime: Math.min(...pushLapTimes.filter((time) => !Number.isNaN(time))), pushLapTimes };
}

/** In seconds, sector by sector; Infinity where no lap has a time. */
export function findBestSectorsForLaps(laps?: Laps | null): number[] {
  const best = [Number.POSITIVE_INFINITY];
  for (const lap of laps ?? []) {
    if (!lap || lapTypesWithoutSectors.includes(lap.lapType ?? '')) continue;
    for (const [i, time] of (lap.tSectorsTiming ?? lap.tSectorsManual ?? []).entries()) {
      best[i] = Math.min(best[i] ?? Number.POSITIVE_INFINITY, time ?? Number.POSITIVE_INFINITY);
    }
  }
  return best;
}
