/*
 * Adds a single event to a season in a modal form. The form holds only what the user enters; the
 * season comes from the route and the track is derived from the chosen layout when the record is
 * stored. Afterwards the season and race series queries are named for refresh.
 */
import { useMemo } from 'react';
import { useForm } from 'react-hook-form';
import { useParams } from 'react-router';
import { useAddEventMutation } from '../../api/generated/operations/AddEvent.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { NewRecordModal } from '../../records/NewRecordModal.tsx';
import { withoutEmpty } from '../../records/write.ts';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { thisMinute } from '../instantText.ts';
import { EventSessionDatePicker } from '../sessions/EventSessionDatePicker.tsx';
import { TrackSearch } from '../tracks/TrackSearch.tsx';
import { useTrackList } from '../tracks/track-list.ts';
import { eventTypeOptions } from './event-types.ts';

/**
 * A function and not a constant, because the start and end have to be the minute in which the form
 * opens, not the one in which the module loaded.
 */
const newEvent = () => ({
  name: '',
  eventType: '' as string | null,
  NEventSeason: null as number | null,
  tEventStart: thisMinute() as string | null,
  tEventEnd: thisMinute() as string | null,
  trackLayoutIDs: [] as string[],
  tLapAverage: null as number | null,
});

/** One event of the season that the path names, without sessions. */
export function AddEventModal(dialog: RowDialogProps) {
  const { seasonId: seasonID } = useParams();
  // Computed once per mounting, so later renders do not build new defaults with a later time.
  const form = useForm({ defaultValues: useMemo(newEvent, []) });
  // watch renders the modal again when the layouts change, which passes the first of them on to
  // the date picker; with none chosen that is undefined.
  const { control, watch } = form;
  const { trackIDOf } = useTrackList();
  const add = useWrite({
    useMutation: useAddEventMutation,
    done: 'Event created',
    failed: 'Unable to create event',
    refresh: ['GetSeasonInfo', 'GetRaceSeriesInfo'],
  });

  // Only the entered values go through withoutEmpty. seasonID and trackID are added after the
  // spread, and the track is looked up from the first layout alone.
  const store = (event: ReturnType<typeof newEvent>) =>
    add({ record: { ...withoutEmpty(event), seasonID, trackID: trackIDOf(event.trackLayoutIDs[0]) } });
  return (
    <NewRecordModal {...dialog} title="Add Event" form={form} store={store} className="w-176">
      <TextField control={control} name="name" label="Name" rules={{ required: true }} />
      <EventSessionDatePicker
        name={{ start: 'tEventStart', end: 'tEventEnd' }}
        trackLayoutID={watch('trackLayoutIDs')[0]}
      />
      <TrackSearch />
      <div className="grid grid-cols-2 gap-2">
        <SelectFieldSingle
          control={control}
          name="eventType"
          label="Event Type"
          options={eventTypeOptions}
          rules={{ required: true }}
        />
        <NumberField control={control} name="NEventSeason" label="Event Number" step={1} rules={{ required: true }} />
      </div>
    </NewRecordModal>
  );
}
