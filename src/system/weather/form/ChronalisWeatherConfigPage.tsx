/*
 * Opens one weather configuration by the id in the route and lets its name, events and timing
 * address be edited. The page component loads the record and shows RecordState until there is one
 * to open. The form component turns it into form values, passes them to useRecordForm, and puts
 * its two own fields into the shared WeatherConfigForm. Id and active flag are cut off on the way
 * in, so they are not among the values that the form holds.
 */
import { useMemo } from 'react';
import { useParams } from 'react-router';
import { fetcher } from '../../../api/fetcher.ts';
import {
  GetChronalisWeatherServiceConfigDocument,
  useGetChronalisWeatherServiceConfigQuery,
} from '../../../api/generated/operations/GetChronalisWeatherServiceConfig.ts';
import { useUpdateChronalisWeatherServiceConfigMutation } from '../../../api/generated/operations/UpdateChronalisWeatherServiceConfig.ts';
import type { ChronalisWeatherConfigVars } from '../../../api/generated/types.ts';
import { timingWeatherPaths } from '../../../frame/base/paths.ts';
import { RecordState } from '../../../records/RecordState.tsx';
import { useOpenRecord } from '../../../records/useOpenRecord.ts';
import { useRecordForm } from '../../../records/useRecordForm.ts';
import { NumberField } from '../../../ui/form/NumberField.tsx';
import { TextField } from '../../../ui/form/TextField.tsx';
import { WeatherConfigForm } from './WeatherConfigForm.tsx';

export function ChronalisWeatherConfigPage() {
  const { id = '' } = useParams();
  const { data, isError } = useGetChronalisWeatherServiceConfigQuery(
    { id },
    { select: ({ chronalisWeatherServiceConfig }) => chronalisWeatherServiceConfig },
  );
  const config = useOpenRecord(id, data);
  // A new id in the route gives a fresh form, not the old one with other values.
  if (config) return <ChronalisWeatherConfigForm key={id} config={config} />;
  return <RecordState data={data} isError={isError} missing="Could not fetch config" failed="Could not fetch config" />;
}

/** Whether the agent runs is not the form's business. */
const toFormValues = ({ _id, active, ...values }: ChronalisWeatherConfigVars) => values;

function ChronalisWeatherConfigForm({ config }: { config: ChronalisWeatherConfigVars }) {
  const { _id: id } = config;
  // Memoized so that the values are a new object only when config is one.
  const { form, page } = useRecordForm({
    values: useMemo(() => toFormValues(config), [config]),
    // Fetches the record anew and gives it the same shape as values. A record that is gone passes
    // through as null or undefined; toFormValues would throw on it, since it destructures its
    // argument.
    read: async () => {
      const { chronalisWeatherServiceConfig } = await fetcher(GetChronalisWeatherServiceConfigDocument, { id })();
      return chronalisWeatherServiceConfig && toFormValues(chronalisWeatherServiceConfig);
    },
    useMutation: useUpdateChronalisWeatherServiceConfigMutation,
    // The id goes beside the record, since toFormValues has taken it out.
    variables: (record) => ({ id, record }),
    failed: 'Unable to update the weather service config',
    // The page stays, and its button tells that all is saved.
    onSaved: () => {},
  });
  const { control } = form;
  return (
    <WeatherConfigForm
      title="Timing Weather Config"
      listPath={timingWeatherPaths.getIndexPath()}
      control={control}
      page={page}
    >
      <div className="grid grid-cols-2 gap-4">
        <TextField
          control={control}
          name="timingURL"
          label="Timing URL"
          rules={{ required: true, maxLength: { value: 255, message: 'At most 255 characters' } }}
        />
        <NumberField
          control={control}
          name="timingPort"
          label="Timing Port"
          step={1}
          min={1}
          max={65535}
          rules={{ required: true }}
        />
      </div>
    </WeatherConfigForm>
  );
}
