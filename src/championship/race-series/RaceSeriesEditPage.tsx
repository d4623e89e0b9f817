/*
 * Loads a race series by the id in the address and edits it in a full page form. The page waits
 * for the record, then mounts a form that turns it into form values, and turns these back into a
 * record for the mutation on saving. The lap type section gets the form through the provider
 * instead of props, so it has to stay inside of it.
 */
import { useMemo } from 'react';
import { FormProvider } from 'react-hook-form';
import { useParams } from 'react-router';
import { fetcher } from '../../api/fetcher.ts';
import {
  GetSeriesInfoForEditPageDocument,
  useGetSeriesInfoForEditPageQuery,
} from '../../api/generated/operations/GetSeriesInfoForEditPage.ts';
import { useUpdateRaceSeriesMutation } from '../../api/generated/operations/UpdateRaceSeries.ts';
import type { GetSeriesInfoForEditPageQuery } from '../../api/generated/types.ts';
import { FieldError } from '../../records/FieldError.tsx';
import { RecordState } from '../../records/RecordState.tsx';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { useRecordForm } from '../../records/useRecordForm.ts';
import { FullPageFormRHC } from '../../ui/form/FullPageFormRHC.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { LapTypeConfigSection } from './LapTypeConfigSection.tsx';
import { toFormValues, toRecord } from './race-series-form.ts';

export function RaceSeriesEditPage() {
  const { raceSeriesId: id = '' } = useParams();
  // Without an id in the route there is nothing to ask for, so the query stays off.
  const { data, isError } = useGetSeriesInfoForEditPageQuery({ id }, { enabled: !!id });
  const series = useOpenRecord(id, data?.raceSeries);
  // The key gives another race series a fresh form, so that no values of the one before are
  // carried over.
  if (series) return <RaceSeriesEditForm key={id} series={series} />;
  // Reached as long as there is no series to edit; `RecordState` gets the data and the error flag
  // to tell what to show instead.
  return <RecordState data={data?.raceSeries} isError={isError} missing="Race series not found." />;
}

type RaceSeries = NonNullable<GetSeriesInfoForEditPageQuery['raceSeries']>;

function RaceSeriesEditForm({ series }: { series: RaceSeries }) {
  const id = series._id;
  // The values are memoized because `toFormValues` would otherwise be called on each render and
  // hand the form another object, although the series is still the same.
  const { form, page } = useRecordForm({
    values: useMemo(() => toFormValues(series), [series]),
    // Fetches the series anew and brings it into the same form as `values`, so the two can be
    // compared field by field.
    read: async () => {
      const { raceSeries } = await fetcher(GetSeriesInfoForEditPageDocument, { id })();
      // If the server has no such series, the empty answer is passed on as it is, since there is
      // nothing to convert.
      return raceSeries && toFormValues(raceSeries);
    },
    useMutation: useUpdateRaceSeriesMutation,
    toRecord,
    // The id goes beside the record, taken from the loaded series.
    variables: (record) => ({ id, record }),
    done: 'Race series saved',
    failed: 'Unable to save the race series',
    log: 'Failed to save race series',
    // Its name stands in the lists as well, and its lap types on every badge.
    refresh: ['GetSeriesInfoForEditPage', 'GetBasicRaceSeriesList', 'GetRaceSeriesInfo', 'lapTypeConfig'],
  });
  const { control } = form;

  // `page` carries what `useRecordForm` prepares for the page frame, and `form` goes to the
  // provider. The name is refused when it is empty or just blanks; the other fields here have no
  // rule of their own.
  return (
    <FullPageFormRHC title="Edit Race Series" className="max-w-224" {...page}>
      <FormProvider {...form}>
        <div className="grid grid-cols-2 gap-2">
          <div>
            <TextField
              control={control}
              name="name"
              label="Name"
              rules={{ validate: (name) => name.trim() !== '' || 'Enter a name' }}
            />
            <FieldError name="name" />
          </div>
          <TextField control={control} name="shortName" label="Short Name" />
          <TextField control={control} name="groupName" label="Group Name" />
          <NumberField control={control} name="sortingIndex" label="Sorting Index" />
        </div>
        <LapTypeConfigSection />
      </FormProvider>
    </FullPageFormRHC>
  );
}
