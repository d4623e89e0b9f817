import { ReportEventUpdatedDocument } from '../../api/generated/operations/ReportEventUpdated.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { useAfterReconnect } from '../../api/useAfterReconnect.ts';

const readAgain = () => void queryClient.invalidateQueries({ queryKey: ['GetDataForEventTyreTable'] });

/** The truck is loaded by this list: what a colleague takes to the event, or off it, changes it at once. */
export function useFollowedEvent(eventID: string | null | undefined) {
  useSubscription({ query: ReportEventUpdatedDocument, variables: { eventID: eventID ?? '' }, pause: !eventID }, () => {
    readAgain();
    return undefined;
  });
  useAfterReconnect(readAgain);
}
