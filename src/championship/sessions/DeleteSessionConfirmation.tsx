/*
 * Asks before a session is deleted and names how many run sheets it has. The list of queries to
 * refresh is shared with AddSessionModal, so creating and deleting update the same views.
 */
import { useGetRunSheetsBySessionIdQuery } from '../../api/generated/operations/GetRunSheetsBySessionId.ts';
import { useRemoveSessionMutation } from '../../api/generated/operations/RemoveSession.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';

/** The queries that list the sessions of an event. */
export const sessionLists = [
  'GetBasicSessionList',
  'GetSessionListWithTimes',
  'GetEventSessionsForSessionsList',
  'GetEventInfo',
  'GetSeasonInfo',
] as const;

/**
 * Asks for no more than an ID and a name, so rows of different queries can be passed.
 */
export const DeleteSessionConfirmation = deleteConfirmation<{ _id: string; name: string | null }>({
  title: 'Delete Session Confirmation',
  button: 'Delete Session',
  question: ({ name }) => (
    <>
      <p>Are you sure you wish to delete{name ? ' the session' : ' this session'}</p>
      <p className="mt-1 text-lg break-words text-strong">{name && `'${name.toUpperCase()}'`}?</p>
    </>
  ),
  children: {
    word: 'data',
    useNames: (id) =>
      useGetRunSheetsBySessionIdQuery(
        { sessionID: [id] },
        {
          select: ({ runSheets }) => {
            // Gives a count in place of names: 1 becomes '1 Run Sheet', 3 becomes '3 Run Sheets',
            // and 0 an empty list.
            const count = runSheets?.items?.length ?? 0;
            return count ? [`${count} Run Sheet${count > 1 ? 's' : ''}`] : [];
          },
        },
      ),
  },
  useMutation: useRemoveSessionMutation,
  done: 'Session deleted',
  failed: 'Unable to delete session',
  refresh: sessionLists,
});
