/*
 * Brings the contestants of a season and an event together from three selection hooks. The season
 * and event found by the first two feed the third, and loading or failure of either of those two
 * counts for the whole.
 */
import {
  useContestantListInContextMenu,
  useEventListInContextMenu,
  useSessionListInContextMenu,
} from '../../runs/selection/useSelectionLists.ts';

/** Who takes part in the event, as the selection bar names them. */
export function useTimingImportContestants(seasonID?: string | null, eventID?: string | null) {
  const { season, isLoadingEvents, isErrorEvents } = useEventListInContextMenu(seasonID);
  const { event, isLoadingSessions, isErrorSessions } = useSessionListInContextMenu(eventID);
  const { contestants } = useContestantListInContextMenu(season?.contestants, event?.contestants, false);
  return {
    contestants,
    isLoading: isLoadingEvents || isLoadingSessions,
    isError: isErrorEvents || isErrorSessions,
  };
}
