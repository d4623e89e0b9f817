/*
 * Builds a weather history by going from a configuration to its events, their sessions and the run
 * sheets of those. Run sheets that lack weather or a start time are passed over, and the rest are
 * stored in order of time as one new record.
 */
import type { Operations } from '../context.ts';
import { inOrder } from '../list.ts';
import { create, find } from '../write.ts';

export const operations: Operations = {
  /** No weather station is asked. What the run sheets of the events noted is the history that this server knows. */
  addHistoricalWeather({ weatherServiceConfigID }, context) {
    const { store } = context;
    const { eventIDs = [], source, weatherStationID } = find(context, 'WeatherServiceConfig', weatherServiceConfigID);
    const sessions = eventIDs.flatMap((id: string) => store.where('Session', 'eventID', id));
    const runs = sessions.flatMap(({ _id }: { _id: string }) => store.where('RunSheet', 'sessionID', _id));
    const data = runs.flatMap(({ weather, startTime }: Record<string, never>) =>
      weather && startTime ? [{ ...(weather as object), time: startTime }] : [],
    );
    // Thrown before create, so that no empty history is stored.
    if (!data.length) throw new Error('The run sheets of these events hold no weather');
    return create(context, 'Weather', {
      data: inOrder(data, 'time'),
      eventIDs,
      source,
      type: 'HISTORICAL',
      weatherStationID,
      time: new Date().toISOString(),
    });
  },
};
