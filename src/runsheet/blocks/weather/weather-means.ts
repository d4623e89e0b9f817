import type { WeatherDataVars } from '../../../api/generated/types.ts';

/** Milliseconds before and after the run in which a measurement still says something about it. */
const MARGIN = 15 * 60_000;

const quantities = ['TAir', 'TTrack', 'pAmbient', 'rHumidity'] as const;

interface RunTimes {
  startTime?: string | null;
  endTime?: string | null;
}

export function pointsOfRun(points: readonly (WeatherDataVars | null)[], { startTime, endTime }: RunTimes) {
  const from = Date.parse(startTime ?? '') - MARGIN;
  const to = Date.parse(endTime ?? '') + MARGIN;
  return points.filter((point) => {
    const time = Date.parse(point?.time ?? '');
    return time >= from && time <= to;
  });
}

/** The mean of each quantity over the points that have it. A station without a track sensor reports 0 K for the track. */
export function weatherMeans(points: readonly (WeatherDataVars | null)[]) {
  const means = quantities.map((name) => {
    const values = points.map((point) => point?.[name]).filter((value) => typeof value === 'number');
    const measured = name === 'TTrack' ? values.filter((value) => value !== 0) : values;
    return [name, measured.reduce((sum, value) => sum + value, 0) / measured.length] as const;
  });
  return Object.fromEntries(means.filter(([, mean]) => !Number.isNaN(mean)));
}
