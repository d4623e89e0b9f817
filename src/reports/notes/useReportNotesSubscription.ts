import { receiveRecord } from '../../api/edits/edits.ts';
import { ReportNoteUpdatedDocument } from '../../api/generated/operations/ReportNoteUpdated.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { useAfterReconnect } from '../../api/useAfterReconnect.ts';

/** Shows what colleagues write in the notes of an event, in its preview, too. */
export function useReportNotesSubscription(eventID: string | null | undefined) {
  useSubscription(
    { query: ReportNoteUpdatedDocument, variables: { eventID: eventID ?? '' }, pause: !eventID },
    (_, { reportNoteUpdated }) => {
      // The notes are known by their event.
      if (eventID && reportNoteUpdated)
        receiveRecord('UpdateReportNoteMutation', { ...reportNoteUpdated, _id: eventID });
      readPreviewAgain(eventID);
      return undefined;
    },
  );
  useAfterReconnect(() => void queryClient.invalidateQueries({ queryKey: ['report_notes'] }));
}

export const readPreviewAgain = (eventID: string | null | undefined) =>
  queryClient.invalidateQueries({ queryKey: ['reportPdf', eventID] });
