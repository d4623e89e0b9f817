import { pick } from 'es-toolkit';
import type { GetTimingServiceConfigForTimingServiceConfigPageQuery } from '../../api/generated/types.ts';

export type LoadedTimingConfig = NonNullable<
  GetTimingServiceConfigForTimingServiceConfigPageQuery['timingServiceConfig']
>;

/** What the page edits. All else, such as whether the service runs, is not its business and stays as it is. */
export const toFormValues = (config: LoadedTimingConfig) => ({
  ...pick(config, [
    'name',
    'eventID',
    'writeData',
    'timingURL',
    'timingPort',
    'timingRaceSeries',
    'fallbackTimedSectorsCount',
    'liveStandingsActive',
    'strictSessionNameMatching',
  ]),
  /** Separated by commas. */
  followedCarNumbers: (config.followedCarNumbers ?? []).join(','),
});

type TimingConfigValues = ReturnType<typeof toFormValues>;

/** An emptied number field holds an empty text. */
const whole = (value: number | null | '') => (typeof value === 'number' ? Math.trunc(value) : null);

const carNumbers = (text: string) => text.replaceAll(' ', '').split(',');

export const toRecord = ({
  timingPort,
  fallbackTimedSectorsCount,
  followedCarNumbers,
  ...values
}: TimingConfigValues) => ({
  ...values,
  timingPort: whole(timingPort),
  fallbackTimedSectorsCount: whole(fallbackTimedSectorsCount),
  followedCarNumbers: carNumbers(followedCarNumbers),
});

/** Whether a car of the season would be missing. A number that two cars have must be there twice. */
export function missesCars(followed: string, seasonNumbers: readonly string[]) {
  if (followed === 'ALL') return false;
  const missing = [...seasonNumbers];
  for (const number of carNumbers(followed)) {
    const place = missing.indexOf(number);
    if (place >= 0) missing.splice(place, 1);
  }
  return missing.length > 0;
}

export const isValidTimingURL = (url: string | null) => !!url?.includes('.') && !/\s/.test(url);
