/*
 * Adds an event together with its sessions, either typed in or imported from a JSON file. Both
 * ways fill the same form, whose values the schema checks before store turns them into the event
 * record and the session records of one mutation. useEventDates works on that form as well and
 * decides whether the dates can follow the event's start. An import replaces the form's content
 * and gives the date logic the offsets of the event just read.
 */
import { useMemo, useState } from 'react';
import { useForm } from 'react-hook-form';
import { useParams } from 'react-router';
import { useAddFullEventMutation } from '../../api/generated/operations/AddFullEvent.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { FieldError } from '../../records/FieldError.tsx';
import { NewRecordModal } from '../../records/NewRecordModal.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { PlainCheckbox } from '../../ui/form/PlainCheckbox.tsx';
import { SelectFieldMultiple, SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { thisMinute } from '../instantText.ts';
import { EventSessionDatePicker } from '../sessions/EventSessionDatePicker.tsx';
import { useTrackList } from '../tracks/track-list.ts';
import { offsetsOf } from './date-shifting.ts';
import { readEventFile } from './event-file.ts';
import { eventTypeOptions } from './event-types.ts';
import { FullEventSessionsFields } from './FullEventSessionsFields.tsx';
import { type FullEvent, type FullEventValues, fullEventSchema, newEvent } from './full-event.ts';
import { schemaResolver } from './schemaResolver.ts';
import { useEventDates } from './useEventDates.ts';

/**
 * Created once for the module, so the form gets the same resolver at each render. It takes
 * FullEventValues as entered and yields FullEvent, the type that store receives.
 */
const resolver = schemaResolver<FullEventValues, FullEvent>(fullEventSchema);

/** An event with all its sessions, typed or read from a file, in the season that the path names. */
export function AddFullEventModal(dialog: RowDialogProps) {
  const { seasonId: seasonID } = useParams();
  // The defaults are built once per mounting, with the minute in which the modal opens; later
  // renders leave them alone.
  const form = useForm<FullEventValues, unknown, FullEvent>({
    defaultValues: useMemo(() => newEvent(thisMinute()), []),
    resolver,
  });
  const { control, watch } = form;
  const { options, trackIDOf } = useTrackList();
  // hasSchedule serves twice: it enables the checkbox for adjusting dates and tells the modal
  // whether it is filled.
  const dates = useEventDates(form);
  const [importError, setImportError] = useState<string>();
  const add = useWrite({
    useMutation: useAddFullEventMutation,
    done: 'Event created',
    failed: 'Failed to create full event',
    refresh: ['GetSeasonInfo', 'GetRaceSeriesInfo'],
  });

  // The form's names differ from the record's. Taking them out of the rest keeps them from being
  // sent along: eventName becomes name, eventNumber becomes NEventSeason, trackAndLayouts becomes
  // trackLayoutIDs, and each sessionName becomes name. With the layouts ['a', 'b'] both are sent,
  // but the track is looked up from 'a'.
  const store = ({ sessions, trackAndLayouts, eventName, eventNumber, ...event }: FullEvent) =>
    add({
      eventRecord: {
        ...event,
        name: eventName,
        NEventSeason: eventNumber,
        seasonID,
        trackID: trackIDOf(trackAndLayouts[0]),
        trackLayoutIDs: trackAndLayouts,
      },
      sessions: sessions.map(({ sessionName, ...session }) => ({ ...session, name: sessionName })),
    });

  function importEventFile(text: string) {
    const read = readEventFile(text);
    // Set on success too, so that the message of an earlier failed import disappears.
    setImportError('error' in read ? read.error : undefined);
    // Leaves before the reset, so a file that cannot be read costs the user nothing already typed.
    if ('error' in read) return void showErrorNotification('Failed to import the provided JSON');
    // The empty array comes first and is replaced by the file's layouts if it has them. Without
    // it, an event lacking that key would leave undefined, and taking the first layout below would
    // throw.
    form.reset({ trackAndLayouts: [], ...read.event });
    // The offsets come from the imported event, not from the one that was in the form before.
    dates.follow(offsetsOf(read.event));
  }

  // The first layout goes to the date pickers of the event and of its sessions; it is undefined
  // while none is chosen.
  const trackLayoutID = watch('trackAndLayouts')[0];
  return (
    <NewRecordModal
      {...dialog}
      title="Event setup"
      form={form}
      store={store}
      isFilled={dates.hasSchedule}
      className="w-192"
    >
      <div className="flex items-center justify-between gap-2">
        <PlainCheckbox
          label="Adjust dates based on event start date"
          labelPosition="after"
          disabled={!dates.hasSchedule}
          value={dates.isOn}
          onChange={dates.setOn}
        />
        <ImportFromFileButton
          accepts=".json"
          autoWidth
          onReaderLoad={({ target }) => importEventFile(String(target?.result ?? ''))}
        />
      </div>
      {importError && <WarningMessage condensed text={importError} classNames="mx-0" />}
      <div className="grid grid-cols-2 gap-2">
        <div>
          <TextField control={control} name="eventName" label="Event name" />
          <FieldError name="eventName" />
        </div>
        <div>
          <SelectFieldMultiple
            control={control}
            name="trackAndLayouts"
            label="Track and layout"
            options={options}
            selectionDisplayLabel="selecteds-and-ancestors"
          />
          <FieldError name="trackAndLayouts" />
        </div>
        <div>
          <SelectFieldSingle control={control} name="eventType" label="Event Type" options={eventTypeOptions} />
          <FieldError name="eventType" />
        </div>
        <div>
          <NumberField control={control} name="eventNumber" label="Event Number" step={1} />
          <FieldError name="eventNumber" />
        </div>
      </div>
      <EventSessionDatePicker name={{ start: 'tEventStart', end: 'tEventEnd' }} trackLayoutID={trackLayoutID} />
      <FullEventSessionsFields trackLayoutID={trackLayoutID} />
    </NewRecordModal>
  );
}
