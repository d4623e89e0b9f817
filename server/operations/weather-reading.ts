import type { Fields } from '../store.ts';

const minute = 60_000;
const day = 24 * 60 * minute;

const round = (value: number, decimals: number) => Number(value.toFixed(decimals));
const kelvin = (degrees: number) => round(degrees + 273.15, 2);

/** From -1 to 1, and calm: the same at the same time, whoever asks. */
function drift(time: number, minutes: number) {
  const at = (time / minute / minutes) * 2 * Math.PI;
  return (Math.sin(at) + Math.sin(at * 0.37 + 1) + Math.sin(at * 2.71 + 2) / 2) / 2.5;
}

/** What a station beside a track would measure: the day warms up until the afternoon, when a shower may fall. */
export function readingAt(date: Date): Fields {
  const time = date.getTime();
  const warmth = Math.cos(((time / day) % 1) * 2 * Math.PI - (14 / 12) * Math.PI);
  const sun = Math.max(0, warmth + 0.15) * (0.85 + 0.15 * drift(time, 23));
  const rain = Math.max(0, drift(time, 540) - 0.75) * 4;
  const TAir = 18 + 5 * warmth + 0.6 * drift(time, 47) - 2 * rain;
  const TTrack = TAir + 4 + 13 * sun - 5 * rain;
  const vWind = 2.8 + 1.2 * drift(time, 170);
  const aWind = 3.9 + 0.5 * drift(time, 300);
  return {
    time: date.toISOString(),
    TAir: kelvin(TAir),
    TTrack: kelvin(TTrack),
    TWindChill: kelvin(TAir - 0.3 * vWind),
    TDewPoint: kelvin(11 + drift(time, 400)),
    // The officials read theirs off another instrument, in whole degrees.
    TAirOfficial: kelvin(Math.round(TAir + 0.4)),
    TTrackOfficial: kelvin(Math.round(TTrack - 0.8)),
    TInternal: kelvin(TAir + 6 + 4 * sun),
    rHumidity: round(Math.min(1, 0.58 - 0.12 * warmth + 0.25 * rain), 3),
    pAmbient: Math.round(101_250 + 420 * drift(time, 1300)),
    DAir: round(1.205 - 0.018 * warmth, 3),
    vWind: round(vWind, 1),
    vWindAverage: round(2.8 + 0.8 * drift(time - 15 * minute, 170), 1),
    vWindPeak: round(vWind + 2.4 + 0.8 * drift(time, 60), 1),
    aWind: round(aWind, 2),
    aWindMain: round(aWind, 2),
    globalRadiation: Math.round(780 * sun),
    rainProbability: round(Math.min(1, 0.1 + rain), 2),
    rainIntensity: round(3 * rain, 1),
    VBattery: round(12.4 + 0.5 * sun + 0.05 * drift(time, 200), 2),
  };
}

/** The next two days by the hour */
export const forecastFrom = (date: Date): Fields[] =>
  Array.from({ length: 49 }, (_, hours) => readingAt(new Date(date.getTime() + hours * 60 * minute)));
