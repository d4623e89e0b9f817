/*
 * Marks the cached event and its preview as out of date on each message of the subscription, and
 * again after a reconnect.
 */
import { ReportEventUpdatedDocument } from '../../api/generated/operations/ReportEventUpdated.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { useAfterReconnect } from '../../api/useAfterReconnect.ts';
import { readPreviewAgain } from '../notes/useReportNotesSubscription.ts';

const readEventAgain = (eventID: string | null | undefined) => {
  // Queries on screen are fetched again at once, others when next used.
  void queryClient.invalidateQueries({ queryKey: ['reportConfigurator', { id: eventID }] });
  void readPreviewAgain(eventID);
};

/** Reads the event again when somebody has changed it, its debriefs among the rest. */
export function useReportEventSubscription(eventID: string | null | undefined) {
  useSubscription({ query: ReportEventUpdatedDocument, variables: { eventID: eventID ?? '' }, pause: !eventID }, () => {
    readEventAgain(eventID);
    return undefined;
  });
  // Changes made while the connection was down may have brought no message, so the event is read
  // again here.
  useAfterReconnect(() => readEventAgain(eventID));
}
