import { useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useForm } from 'react-hook-form';
import { useNavigate, useParams } from 'react-router';
import { useGetSeriesInfoForEditPageQuery } from '../../api/generated/operations/GetSeriesInfoForEditPage.ts';
import { useUpdateRaceSeriesMutation } from '../../api/generated/operations/UpdateRaceSeries.ts';
import type { GetSeriesInfoForEditPageQuery } from '../../api/generated/types.ts';
import { saveWithNotifications } from '../../frame/base/notifications.tsx';
import { FullPageFormRHC } from '../../ui/FullPageFormRHC.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { WarningMessage } from '../../ui/form/WarningMessage.tsx';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { LapTypeConfigSection } from './LapTypeConfigSection.tsx';
import { toFormValues, toRecord } from './race-series-form.ts';

export function RaceSeriesEditPage() {
  const { raceSeriesId: id = '' } = useParams();
  const { data, isLoading } = useGetSeriesInfoForEditPageQuery({ id }, { enabled: !!id });
  if (data?.raceSeries) return <RaceSeriesEditForm series={data.raceSeries} />;
  return isLoading ? <LoadingIndicator /> : <WarningMessage text="Race series not found." />;
}

type RaceSeries = NonNullable<GetSeriesInfoForEditPageQuery['raceSeries']>;

function RaceSeriesEditForm({ series }: { series: RaceSeries }) {
  const id = series._id;
  const navigate = useNavigate();
  const cache = useQueryClient();
  const { mutateAsync } = useUpdateRaceSeriesMutation();
  const form = useForm({
    values: useMemo(() => toFormValues(series), [series]),
    resetOptions: { keepDirtyValues: true },
  });
  const { control, formState, handleSubmit } = form;

  const save = handleSubmit(async (values) => {
    const isSaved = await saveWithNotifications({
      save: () => mutateAsync({ id, record: toRecord(values) }),
      successMessage: 'Race series saved',
      errorMessage: 'Unable to save the race series',
      logMessage: 'Failed to save race series',
    });
    if (!isSaved) return;
    // Its name stands in the lists as well, and its lap types on every badge.
    for (const name of ['GetSeriesInfoForEditPage', 'GetBasicRaceSeriesList', 'GetRaceSeriesInfo', 'lapTypeConfig'])
      void cache.invalidateQueries({ queryKey: [name] });
    void navigate(-1);
  });

  return (
    <FullPageFormRHC
      title="Edit Race Series"
      backButton
      className="max-w-224"
      isDirty={formState.isDirty}
      isSubmitting={formState.isSubmitting}
      onSubmit={save}
    >
      <div className="grid grid-cols-2 gap-2">
        <TextField
          control={control}
          name="name"
          label="Name"
          rules={{ validate: (name) => name.trim() !== '' || 'Enter a name' }}
        />
        <TextField control={control} name="shortName" label="Short Name" />
        <TextField control={control} name="groupName" label="Group Name" />
        <NumberField control={control} name="sortingIndex" label="Sorting Index" />
      </div>
      <LapTypeConfigSection form={form} />
    </FullPageFormRHC>
  );
}
