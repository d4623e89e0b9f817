import { useRef } from 'react';
import { useParams } from 'react-router';
import { useAddContestantMutation } from '../../api/generated/operations/AddContestant.ts';
import { useAddSeasonMutation } from '../../api/generated/operations/AddSeason.ts';
import { useGetRaceSeriesInfoQuery } from '../../api/generated/operations/GetRaceSeriesInfo.ts';
import { useUpdateSeasonMutation } from '../../api/generated/operations/UpdateSeason.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { InputFormField } from '../../ui/older-form/InputFormField.tsx';
import type { FormActions } from '../../ui/older-form/LegacyForm.tsx';
import { ModalForm } from '../../ui/older-form/ModalForm.tsx';
import type { PendingContestant } from './AddContestantToSeason.tsx';
import { NewSeasonContestantList } from './NewSeasonContestantList.tsx';

interface NewSeason {
  name: string;
  contestants: PendingContestant[];
}

const initialValues: NewSeason = { name: '', contestants: [] };
const refresh = ['GetRaceSeriesInfo', 'GetBasicRaceSeriesList'];

/** A season and its first contestants. When one of them fails, the next try goes on from there. */
export function AddSeasonModal({ open, setOpen }: RowDialogProps) {
  const { raceSeriesId: id = '' } = useParams();
  const { data } = useGetRaceSeriesInfoQuery({ id });
  const stored = useRef<{ id: string; name: string }>(undefined);
  const addSeason = useWrite({
    useMutation: useAddSeasonMutation,
    done: 'Season created',
    failed: 'Unable to create season',
    refresh,
  });
  const rename = useWrite({ useMutation: useUpdateSeasonMutation, failed: 'Unable to update season', refresh });
  const addContestant = useWrite({
    useMutation: useAddContestantMutation,
    failed: 'Unable to create Contestant with Season',
    refresh: [],
  });

  async function storeSeason(name: string): Promise<string> {
    if (!stored.current) {
      const { addSeason: answer } = await addSeason({ record: { name, raceSeriesID: id } });
      stored.current = { id: answer?.record?._id ?? '', name };
    } else if (stored.current.name !== name) {
      await rename({ id: stored.current.id, record: { name } });
      stored.current.name = name;
    }
    return stored.current.id;
  }

  async function save({ name, contestants }: NewSeason, form: FormActions<NewSeason>) {
    const seasonID = await storeSeason(name);
    let list = contestants;
    for (const contestant of contestants) {
      if (contestant.isStored) continue;
      await addContestant({ record: { seasonID, startNumber: contestant.startNumber, class: contestant.class } });
      list = list.map((each) => (each === contestant ? { ...each, isStored: true } : each));
      form.setFieldValue('contestants', list);
    }
    setOpen(false);
  }

  return (
    <ModalForm
      title={`Add Season to ${data?.raceSeries?.name ?? ''}`}
      open={open}
      setOpen={setOpen}
      initialValues={initialValues}
      onSubmit={save}
      testId="Add Season"
    >
      <InputFormField name="name" label="Name" required />
      <NewSeasonContestantList />
    </ModalForm>
  );
}
