/*
 * Asks before an event is deleted and supplies the names of its sessions for the question. Those
 * are queried by the event's id, since the row carries only its id and name.
 */
import { useGetEventInfoQuery } from '../../api/generated/operations/GetEventInfo.ts';
import { useRemoveEventMutation } from '../../api/generated/operations/RemoveEvent.ts';
import { DeleteQuestion } from '../../records/DeleteQuestion.tsx';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { namesOf } from '../../records/namesOf.ts';

export const DeleteEventConfirmation = deleteConfirmation<{ _id: string; name: string | null }>({
  title: 'Delete Event Confirmation',
  button: 'Delete Event',
  question: ({ name }) => <DeleteQuestion what="event" name={name} />,
  children: {
    word: 'sessions',
    // A hook, so it has to be called under the rules of hooks; without an event namesOf gets
    // undefined.
    useNames: (id) => useGetEventInfoQuery({ id }, { select: ({ event }) => namesOf(event?.sessions) }),
  },
  useMutation: useRemoveEventMutation,
  done: 'Event deleted',
  failed: 'Unable to delete event',
  refresh: ['GetSeasonInfo', 'GetRaceSeriesInfo'],
});
