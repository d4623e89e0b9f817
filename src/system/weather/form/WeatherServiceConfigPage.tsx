/*
 * Edits one weather configuration whose fields depend on its source. The page component loads the
 * record by the route's id; the form component hands it to useRecordForm and watches source and
 * request type. From these it derives which credentials, types and request types are offered and
 * whether a station or a location is asked for, and disables the fields that do not apply. After a
 * save the page returns to the list.
 */
import { useEffect, useMemo } from 'react';
import { useWatch } from 'react-hook-form';
import { useParams } from 'react-router';
import { fetcher } from '../../../api/fetcher.ts';
import {
  GetWeatherServiceConfigDocument,
  useGetWeatherServiceConfigQuery,
} from '../../../api/generated/operations/GetWeatherServiceConfig.ts';
import { useUpdateWeatherServiceConfigMutation } from '../../../api/generated/operations/UpdateWeatherServiceConfig.ts';
import type { WeatherServiceConfigVars } from '../../../api/generated/types.ts';
import { weatherStationPaths } from '../../../frame/base/paths.ts';
import { RecordState } from '../../../records/RecordState.tsx';
import { useOpenRecord } from '../../../records/useOpenRecord.ts';
import { useRecordForm } from '../../../records/useRecordForm.ts';
import { NumberField } from '../../../ui/form/NumberField.tsx';
import { ownOptions } from '../../../ui/form/ownOptions.ts';
import { SelectFieldSingle } from '../../../ui/form/SelectField.tsx';
import { TextField } from '../../../ui/form/TextField.tsx';
import { useDependentFields } from '../../../ui/form/useDependentFields.ts';
import { useLeavePage } from '../../../ui/useLeavePage.ts';
import { forgottenWrite } from '../../forms/forgottenWrite.ts';
import { type Credential, offeredBy, sources } from '../sources.ts';
import { WeatherConfigForm } from './WeatherConfigForm.tsx';
import {
  sourceChain,
  toFormValues,
  toRecord,
  type WeatherConfigValues,
  withoutOldCredentials,
} from './weather-config-form.ts';

export function WeatherServiceConfigPage() {
  const { id = '' } = useParams();
  const { data, isError } = useGetWeatherServiceConfigQuery(
    { id },
    { select: ({ weatherServiceConfig }) => weatherServiceConfig },
  );
  const config = useOpenRecord(id, data);
  // Another id builds a new form, so neither typed values nor errors carry over.
  if (config) return <WeatherServiceConfigForm key={id} config={config} />;
  return <RecordState data={data} isError={isError} missing="Could not fetch config" failed="Could not fetch config" />;
}

/**
 * The key of a source becomes the value of its option, and offeredBy is later asked with that same
 * value.
 */
const sourceOptions = Object.entries(sources).map(([value, { label }]) => ({ value, label }));
const locationTypes = ownOptions(['Point']);

/**
 * A name is both the form field and what is looked up in offered.credentials, so the two must
 * match. All four fields are rendered for every source, and those not offered are disabled.
 */
const credentials: [name: Credential, label: string, type: string][] = [
  ['apiKey', 'API Key', 'password'],
  ['apiSecret', 'API Secret', 'password'],
  ['username', 'Username', 'text'],
  ['password', 'Password', 'password'],
];

/**
 * Wrapped once at module level: a wrapper made during render would be a new hook function each
 * time.
 */
const useUpdate = forgottenWrite(useUpdateWeatherServiceConfigMutation);

function WeatherServiceConfigForm({ config }: { config: WeatherServiceConfigVars }) {
  const { _id: id } = config;
  const leave = useLeavePage();
  const listPath = weatherStationPaths.getIndexPath();
  const { form, page } = useRecordForm({
    values: useMemo(() => toFormValues(config), [config]),
    // Asks through fetcher instead of the query hook, and shapes the answer like values. A missing
    // record is returned as it is, without going through toFormValues.
    read: async () => {
      const { weatherServiceConfig } = await fetcher(GetWeatherServiceConfigDocument, { id })();
      return weatherServiceConfig && toFormValues(weatherServiceConfig);
    },
    useMutation: useUpdate,
    toRecord,
    // The credentials are sorted out here, on the changes about to be sent, and the id stays
    // outside the record.
    variables: (changes) => ({ id, record: withoutOldCredentials(changes) }),
    done: 'Weather service config updated successfully',
    failed: 'Unable to update the weather service config',
    refresh: ['GetWeatherServiceConfig', 'GetWeatherServiceConfigs'],
    onSaved: () => leave(listPath),
  });
  const { control } = form;
  // The cast takes the chain out of type checking, so a renamed form field has to be followed
  // there by hand.
  useDependentFields<WeatherConfigValues>(form, sourceChain as never);
  // Each by itself: both together would hear of a change only after what it clears.
  const source = useWatch({ control, name: 'source' });
  const requestType = useWatch({ control, name: 'requestType' });
  // What was missing may not be needed any more.
  const { clearErrors } = form;
  // Source and request type are listed only as triggers. Called without a name, clearErrors drops
  // every error of the form, also those of fields that are still required; these return with the
  // next validation.
  useEffect(() => clearErrors(), [clearErrors, source, requestType]);
  const offered = offeredBy(source);
  // A CHRONALIS source means a station whatever the request type says. With CHRONALIS and LOCATION
  // this is true and isOfLocation false; with another source and LOCATION it is the other way
  // round. While neither is chosen, both are false and both groups of fields are disabled.
  const isOfStation = source === 'CHRONALIS' || requestType === 'WEATHER_STATION';
  const isOfLocation = requestType === 'LOCATION' && source !== 'CHRONALIS';
  // Ties two settings together: a field is either enabled and required or disabled and optional,
  // so nobody is held up by a field that cannot be filled in.
  const needed = (isNeeded: boolean) => ({ disabled: !isNeeded, rules: { required: isNeeded } });

  return (
    <WeatherConfigForm title="Weather Service Config" listPath={listPath} control={control} page={page} needsEvents>
      <div className="grid grid-cols-2 gap-4">
        {credentials.map(([name, label, type]) => (
          <TextField
            key={name}
            control={control}
            name={name}
            label={label}
            type={type}
            // The browser would offer the person's own.
            autoComplete="new-password"
            {...needed(offered.credentials.includes(name))}
          />
        ))}
      </div>
      <div className="grid grid-cols-3 gap-4">
        <SelectFieldSingle
          control={control}
          name="source"
          label="Source"
          options={sourceOptions}
          rules={{ required: true }}
        />
        <NumberField control={control} name="refreshInterval" label="Refresh Interval (s)" unit="s" step={1} min={1} />
        <SelectFieldSingle
          control={control}
          name="type"
          label="Type"
          options={ownOptions(offered.types)}
          autoSelectIfSingleOption
          rules={{ required: true }}
        />
      </div>
      <div className="grid grid-cols-2 gap-4">
        <SelectFieldSingle
          control={control}
          name="requestType"
          label="Request Type"
          options={ownOptions(offered.requestTypes)}
          autoSelectIfSingleOption
          rules={{ required: true }}
        />
        <TextField
          control={control}
          name="weatherStationID"
          label={source === 'CHRONALIS' ? 'url:port' : 'WeatherStationID'}
          {...needed(isOfStation)}
        />
      </div>
      <div className="grid grid-cols-3 gap-4">
        <SelectFieldSingle
          control={control}
          name="requestLocation.type"
          label="Location Type"
          options={locationTypes}
          autoSelectIfSingleOption
          {...needed(isOfLocation)}
        />
        <NumberField
          control={control}
          name="requestLocation.coordinates.0"
          label="Longitude (xx°E)"
          // As the label writes it.
          unit="°E"
          suffix="°"
          min={-180}
          max={180}
          {...needed(isOfLocation)}
        />
        <NumberField
          control={control}
          name="requestLocation.coordinates.1"
          label="Latitude (xx°N)"
          // As the label writes it.
          unit="°N"
          suffix="°"
          min={-90}
          max={90}
          {...needed(isOfLocation)}
        />
      </div>
    </WeatherConfigForm>
  );
}
