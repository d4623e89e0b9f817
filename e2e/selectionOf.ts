import type { Store, Stored } from '../server/store.ts';

/** What is selected on the run sheets page where it shows this run. */
export function selectionOf(store: Store, { sessionID, contestantID }: Stored) {
  const { eventID } = store.get('Session', sessionID) as Stored;
  const { seasonID } = store.get('Event', eventID) as Stored;
  const { raceSeriesID } = store.get('Season', seasonID) as Stored;
  return { raceSeriesID, seasonID, eventID, sessionID, contestantID };
}
