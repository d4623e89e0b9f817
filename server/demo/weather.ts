import { celsius, type Demo, hoursFrom, noise, round } from './add.ts';
import type { DemoEvent } from './championship.ts';

/** The day warms up until the afternoon. */
function at(time: Date, seed: number) {
  const hour = time.getUTCHours() + time.getUTCMinutes() / 60;
  const warmth = Math.cos(((hour - 14) / 24) * 2 * Math.PI);
  const TAir = 18 + 5 * warmth + 0.3 * noise(seed);
  return {
    time: time.toISOString(),
    TAir: celsius(round(TAir, 1)),
    TTrack: celsius(round(TAir + 7 + 8 * Math.max(0, warmth), 1)),
    TDewPoint: celsius(11),
    rHumidity: round(0.58 - 0.12 * warmth, 3),
    pAmbient: 101_250 + Math.round(40 * noise(seed + 1)),
    DAir: round(1.205 - 0.018 * warmth, 3),
    vWind: round(2.6 + noise(seed + 2), 1),
    vWindPeak: round(5.1 + noise(seed + 3), 1),
    aWindMain: round(3.9 + 0.2 * noise(seed + 4), 2),
    rainProbability: 0.1,
    rainIntensity: 0,
  };
}

/** What was measured since yesterday, every ten minutes, and what the next two days will be like, by the hour. */
export function addWeather({ add, now }: Demo, event: DemoEvent) {
  const record = { eventIDs: [event.id], geoLocation: { type: 'Point', coordinates: event.coordinates } };
  const series = (from: number, to: number, step: number) =>
    Array.from({ length: Math.round((to - from) / step) }, (_, index) =>
      at(hoursFrom(now, from + index * step), index),
    );
  const time = now.toISOString();
  add('Weather', { ...record, time, type: 'MEASUREMENT', source: 'Track station', data: series(-27, 0, 1 / 6) });
  add('Weather', { ...record, time, type: 'PREDICTION', source: 'Forecast', data: series(0, 48, 1) });
}
