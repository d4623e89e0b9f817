import type { UpdateByIdWeatherServiceConfigInput, WeatherServiceConfigVars } from '../../../api/generated/types.ts';
import type { ChoiceChain } from '../../../domain/choice-chain.ts';
import type { Credential } from '../sources.ts';

type Loaded = Omit<WeatherServiceConfigVars, '_id' | 'isActive' | 'requestLocation' | 'type' | 'requestType'>;

export type WeatherConfigValues = Loaded &
  Record<Credential, string> & {
    type: WeatherServiceConfigVars['type'] | '';
    requestType: WeatherServiceConfigVars['requestType'] | '';
    requestLocation: { type: string; coordinates: (number | null)[] };
  };

const noCredentials: Record<Credential, string> = { apiKey: '', apiSecret: '', username: '', password: '' };
const nowhere: WeatherConfigValues['requestLocation'] = { type: '', coordinates: [null, null] };

/** Keys and passwords never come back from the server. Whether the agent runs is not the form's business. */
export function toFormValues({
  _id,
  isActive,
  requestLocation,
  ...values
}: WeatherServiceConfigVars): WeatherConfigValues {
  const [longitude = null, latitude = null] = requestLocation?.coordinates ?? [];
  return {
    ...values,
    ...noCredentials,
    requestLocation: { type: requestLocation?.type ?? '', coordinates: [longitude, latitude] },
  };
}

/** Another source asks for something else, elsewhere. */
export const sourceChain: ChoiceChain<Partial<WeatherConfigValues>> = {
  nothing: { ...noCredentials, type: '', requestType: '', weatherStationID: '', requestLocation: nowhere },
  below: {
    source: [
      ...(Object.keys(noCredentials) as Credential[]),
      'type',
      'requestType',
      'weatherStationID',
      'requestLocation',
    ],
  },
};

/** Where the request goes to a station, the location means nothing. */
export const toRecord = ({ requestLocation, ...values }: WeatherConfigValues) =>
  ({
    ...values,
    ...(values.requestType === 'LOCATION' && { requestLocation }),
  }) as UpdateByIdWeatherServiceConfigInput;

/** What opened the door to the old source is no business of the new one. */
export const withoutOldCredentials = (
  changes: UpdateByIdWeatherServiceConfigInput,
): UpdateByIdWeatherServiceConfigInput =>
  'source' in changes ? { apiKey: null, apiSecret: null, username: null, password: null, ...changes } : changes;
