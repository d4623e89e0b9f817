/*
 * Creates a season and then its contestants, one request after the other, from a single modal
 * form. Submitting runs save, which first moves a contestant still in the entry line into the
 * list, then has storeSeason create or rename the season, then sends the contestants not yet
 * marked as stored. The ref to the stored season and the isStored flags carry progress from one
 * attempt to the next.
 */
import { useRef } from 'react';
import { useParams } from 'react-router';
import { useAddContestantMutation } from '../../api/generated/operations/AddContestant.ts';
import { useAddSeasonMutation } from '../../api/generated/operations/AddSeason.ts';
import { useGetRaceSeriesInfoQuery } from '../../api/generated/operations/GetRaceSeriesInfo.ts';
import { useUpdateSeasonMutation } from '../../api/generated/operations/UpdateSeason.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import type { FormActions } from '../../ui/stateful-form/StatefulForm.tsx';
import { type ContestantEntry, canAdd, isTyped, noEntry, type PendingContestant } from './AddContestantToSeason.tsx';
import { NewSeasonContestantList } from './NewSeasonContestantList.tsx';

interface NewSeason {
  name: string;
  contestants: PendingContestant[];
  /** The line below the list, whose button nobody has pressed yet. */
  typed: ContestantEntry;
}

const initialValues: NewSeason = { name: '', contestants: [], typed: noEntry };
const refresh = ['GetRaceSeriesInfo', 'GetBasicRaceSeriesList'] as const;

/** A season and its first contestants. When one of them fails, the next try goes on from there. */
export function AddSeasonModal({ open, setOpen }: RowDialogProps) {
  const { raceSeriesId: id = '' } = useParams();
  const { data } = useGetRaceSeriesInfoQuery({ id });
  // A ref, because the next save must see the value whichever render it comes from. Undefined
  // means that no season has been created yet.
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

  // If the first try stores season 'A' and a contestant then fails, a retry with 'A' sends nothing
  // here, and a retry with 'B' renames that season instead of creating a second one.
  async function storeSeason(name: string): Promise<string> {
    if (!stored.current) {
      const { addSeason: answer } = await addSeason({ record: { name, raceSeriesID: id } });
      stored.current = { id: answer?.record?._id ?? '', name };
    } else if (stored.current.name !== name) {
      await rename({ id: stored.current.id, record: { name } });
      // Set after the rename has gone through, so a failed one is tried again on the next save.
      stored.current.name = name;
    }
    return stored.current.id;
  }

  async function save({ name, contestants, typed }: NewSeason, form: FormActions<NewSeason>) {
    let list = contestants;
    if (isTyped(typed)) {
      if (!canAdd(typed, contestants)) {
        showErrorNotification('The last contestant needs a start number of its own');
        return false;
      }
      list = [...contestants, typed];
      // Done before any request: should one fail, the line is already in the list, and the next
      // save doesn't take it for a duplicate of itself.
      form.setFieldValue('contestants', list);
      form.setFieldValue('typed', noEntry);
    }
    const seasonID = await storeSeason(name);
    for (const contestant of list) {
      if (contestant.isStored) continue;
      await addContestant({ record: { seasonID, startNumber: contestant.startNumber, class: contestant.class } });
      // The loop keeps walking the array it began with, and map leaves the other entries as the
      // same objects, so the identity check still finds each one. With cars 7 and 8, a failure at
      // 8 leaves 7 marked, and the retry sends just 8.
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
