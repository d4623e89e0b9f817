/*
 * Sorts weather documents into one group per event, in the order in which the events first turn
 * up.
 */
import { sortTimeArray } from '../../domain/sorting.ts';
import type { ListedWeather } from './returnDocLabel.ts';

const order = ['MEASUREMENT', 'PREDICTION', 'HISTORICAL'];
/**
 * A document without a type gets 3, one past HISTORICAL at 2, and so comes last.
 */
const placeOf = ({ type }: ListedWeather) => (type ? order.indexOf(type) : order.length);

type WeatherGroup = { eventID: string; name: string; documents: ListedWeather[] };

/** The documents of each event: what was measured first, then the newest */
export function weatherGroups(documents: readonly ListedWeather[]): WeatherGroup[] {
  const groups = new Map<string, WeatherGroup>();
  for (const document of documents) {
    // Only the first event counts; documents without one share a group.
    const eventID = document.eventIDs?.[0] ?? '';
    const group = groups.get(eventID) ?? { eventID, name: document.events?.[0]?.name ?? '', documents: [] };
    group.documents.push(document);
    groups.set(eventID, group);
  }
  // Equal types give 0, which lets the time decide; b goes before a there to put the newest first.
  for (const { documents } of groups.values())
    documents.sort((a, b) => placeOf(a) - placeOf(b) || sortTimeArray(b.time, a.time));
  return [...groups.values()];
}
