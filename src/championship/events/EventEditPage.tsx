/*
 * Loads the event named in the route and puts it into one edit form shared by the sections below.
 * The page shows a loading, error or not-found state until there is an open record, and only then
 * mounts the form. On saving, form values are turned into a record and sent with the event's ID.
 * The contestants section sits inside the same provider but gets the event directly, since it
 * stores its own changes without the form's submit.
 */
import { useMemo } from 'react';
import { FormProvider } from 'react-hook-form';
import { useParams } from 'react-router';
import { fetcher } from '../../api/fetcher.ts';
import { GetEventDocument, useGetEventQuery } from '../../api/generated/operations/GetEvent.ts';
import { useUpdateEventMutation } from '../../api/generated/operations/UpdateEvent.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { useRecordForm } from '../../records/useRecordForm.ts';
import { FullPageFormRHC } from '../../ui/form/FullPageFormRHC.tsx';
import { firstLayoutQuestion } from '../tracks/lengthQuestion.tsx';
import { useTrackList } from '../tracks/track-list.ts';
import { EventContestantsSection } from './EventContestantsSection.tsx';
import { EventFuelAndConsumption } from './EventFuelAndConsumption.tsx';
import { EventGeneralSettings } from './EventGeneralSettings.tsx';
import { EventTrackSection } from './EventTrackSection.tsx';
import { EventTyrePressures } from './EventTyrePressures.tsx';
import { type LoadedEvent, toFormValues, toRecord, withEditedLayouts } from './event-form.ts';

export function EventEditPage() {
  // A route without the parameter gives an empty ID, which keeps the query disabled.
  const { id = '' } = useParams();
  const { data, isError } = useGetEventQuery({ id }, { enabled: !!id });
  const event = useOpenRecord(id, data?.event);
  // The key remounts the form when the route moves to another event, so no typed values carry over
  // from the one before.
  if (event) return <EventEditForm key={id} event={event} />;
  return <RecordState data={data?.event} isError={isError} missing="Event not found." />;
}

function EventEditForm({ event }: { event: LoadedEvent }) {
  const id = event._id;
  const { trackIDOf } = useTrackList();
  // The start values are memoised on the event, so an ordinary render does not hand the form a new
  // object. `read` fetches the same shape afresh from the server, and passes a missing event
  // through as it is.
  const { form, page } = useRecordForm({
    values: useMemo(() => toFormValues(event), [event]),
    read: async () => {
      const { event } = await fetcher(GetEventDocument, { id })();
      return event && toFormValues(event);
    },
    useMutation: useUpdateEventMutation,
    together: [['tEventStart', 'tEventEnd']],
    complete: withEditedLayouts,
    // Asks only when the first layout changes to another one. From [a, b] to [b] it asks; from [a]
    // to [a, c], or to an empty list, it does not.
    warn: async ({ trackLayoutIDs: [before] }, { trackLayoutIDs: [first] }) =>
      first && first !== before ? firstLayoutQuestion(id) : undefined,
    // The form holds layouts only, so the track ID is looked up from the first of them.
    toRecord: (values) => toRecord(values, trackIDOf(values.trackLayoutIDs[0])),
    variables: (record) => ({ id, record }),
    done: ({ name }) => `Event "${name}" updated`,
    failed: 'Could not update the event',
    log: `Updating event "${event.name}" failed`,
    refresh: ['GetEvent', 'GetEventInfo', 'GetSeasonInfo', 'GetEventSessionsForSessionsList'],
  });

  return (
    <FullPageFormRHC title="Edit Event" className="max-w-320" {...page}>
      <FormProvider {...form}>
        <div className="grid items-start gap-4 xl:grid-cols-2">
          <EventGeneralSettings />
          <div className="flex min-w-0 flex-col gap-4">
            <EventTrackSection />
            <EventTyrePressures />
          </div>
        </div>
        <EventFuelAndConsumption raceSeriesID={event.season?.raceSeries?._id} />
        <EventContestantsSection event={event} />
      </FormProvider>
    </FullPageFormRHC>
  );
}
