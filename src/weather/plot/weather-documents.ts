import type { AllWeatherDataScalarVars, WeatherForWeatherPageVars } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { onceFor } from '../../domain/onceFor.ts';

/** A series of readings, with all that it holds */
export type WeatherDocument = WeatherForWeatherPageVars;

type Reading = { time: number; reading: AllWeatherDataScalarVars };

/** The readings that have a time, which can be drawn, in their stored order */
export const readingsOf = onceFor(({ data }: Pick<WeatherDocument, 'data'>): readonly Reading[] =>
  present(data)
    .map((reading) => ({ time: Date.parse(reading.time ?? ''), reading }))
    .filter(({ time }) => !Number.isNaN(time)),
);

/** The time of the earliest reading, which needn't be the first one; infinity without any. */
export const earliestOf = onceFor((document: Pick<WeatherDocument, 'data'>) =>
  readingsOf(document).reduce((earliest, { time }) => Math.min(earliest, time), Number.POSITIVE_INFINITY),
);
export const latestOf = onceFor((document: Pick<WeatherDocument, 'data'>) =>
  readingsOf(document).reduce((latest, { time }) => Math.max(latest, time), Number.NEGATIVE_INFINITY),
);
