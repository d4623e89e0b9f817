import { useGetEventInfoQuery } from '../../api/generated/operations/GetEventInfo.ts';
import { useRemoveEventMutation } from '../../api/generated/operations/RemoveEvent.ts';
import { DeleteQuestion } from '../pattern/DeleteQuestion.tsx';
import { deleteConfirmation } from '../pattern/deleteConfirmation.tsx';
import { namesOf } from '../pattern/namesOf.ts';

export const DeleteEventConfirmation = deleteConfirmation<{ _id: string; name: string | null }>({
  title: 'Delete Event Confirmation',
  button: 'Delete Event',
  question: ({ name }) => <DeleteQuestion what="event" name={name} />,
  children: {
    word: 'sessions',
    useNames: (id) => useGetEventInfoQuery({ id }, { select: ({ event }) => namesOf(event?.sessions) }),
  },
  useMutation: useRemoveEventMutation,
  done: 'Event deleted',
  failed: 'Unable to delete event',
  refresh: ['GetSeasonInfo', 'GetRaceSeriesInfo'],
});
