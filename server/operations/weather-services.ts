import type { Context } from '../context.ts';
import type { Change, Fields, Store, Stored } from '../store.ts';
import { create } from '../write.ts';
import { forecastFrom, readingAt } from './weather-reading.ts';

/** Seconds, where a configuration names none */
const USUAL_INTERVAL = 600;
/** Milliseconds. A timer that waits longer doesn't wait at all. */
const LONGEST_INTERVAL = 2 ** 31 - 1;
/** ms */
const DAY = 86_400_000;
/** ms between two readings that are kept. Each is written with all before it, so a series of seconds would stop everybody. */
const DENSEST = 30_000;

/**
 * Stands in for the weather service: each started configuration adds to the series of its events, as often as it says.
 * Gives the function that ends it.
 */
export function runWeatherServices(context: Context): () => void {
  const { store } = context;
  const timers = new Map<string, NodeJS.Timeout>();

  const read = (id: string, isByHand = false) => {
    const config = store.get('WeatherServiceConfig', id);
    const isOpen = (eventID: string) => isByHand || !isLongOver(store, eventID);
    try {
      if (config) store.transaction(() => readFor(context, config, (config.eventIDs ?? []).filter(isOpen)));
    } catch (error) {
      // Nobody waits for an answer here, and an error would end the server.
      console.error(error);
    }
  };
  const begin = ({ _id, refreshInterval }: Stored) => {
    clearInterval(timers.get(_id));
    const interval = Math.min(Math.max(1, refreshInterval ?? USUAL_INTERVAL) * 1000, LONGEST_INTERVAL);
    timers.set(_id, setInterval(read, interval, _id));
  };
  const listener = ({ collection, id, before, after }: Change) => {
    if (collection !== 'WeatherServiceConfig') return;
    if (!after?.isActive) clearInterval(timers.get(id));
    else if (!before?.isActive || before.refreshInterval !== after.refreshInterval) begin(after);
    // Whoever starts it sees at once that it works.
    if (after?.isActive && before && !before.isActive) read(id, true);
  };
  store.events.on('change', listener);
  for (const config of store.all('WeatherServiceConfig')) if (config.isActive) begin(config);
  return () => {
    store.events.off('change', listener);
    for (const timer of timers.values()) clearInterval(timer);
  };
}

/** Plans are late and races postponed, so the last time that is known counts, and a day more. */
function isLongOver(store: Store, eventID: string): boolean {
  const event = store.get('Event', eventID);
  const sessions = store.where('Session', 'eventID', eventID);
  const times = [
    event?.tEventEnd,
    ...sessions.flatMap(({ tSessionStart, tSessionEnd }) => [tSessionStart, tSessionEnd]),
  ];
  const last = Math.max(...times.flatMap((time) => (time ? Date.parse(time) : [])));
  return Number.isFinite(last) && last + DAY < Date.now();
}

/** Why nothing can be read for a configuration, if so. */
export function failureOf({ source, requestType, weatherStationID }: Fields): string | undefined {
  if (source === 'METEOMATICS') return 'Meteomatics is not implemented';
  return requestType === 'WEATHER_STATION' && !weatherStationID ? 'No weather station is given' : undefined;
}

/** What was measured grows reading by reading, and a forecast takes the place of the last one. */
function readFor(context: Context, config: Stored, eventIDs: string[]) {
  const { name, source, type, weatherStationID } = config;
  const failure = failureOf(config);
  if (failure) {
    create(context, 'Log', {
      serviceSource: 'WEATHER_STATION',
      logLevel: 'ERROR',
      message: `${name}: ${failure}`,
    });
    return;
  }
  const now = new Date();
  const time = now.toISOString();
  for (const eventID of eventIDs) {
    const document = context.store
      .all('Weather')
      .find((one) => one.eventIDs?.includes(eventID) && one.type === type && one.source === source);
    const before: Fields[] = document?.data ?? [];
    const data = type === 'PREDICTION' ? forecastFrom(now) : [...kept(before), readingAt(now)];
    // Written as it is: an update would go through all earlier readings again.
    if (document) context.store.put('Weather', { ...document, data, time });
    else create(context, 'Weather', { eventIDs: [eventID], source, type, weatherStationID, time, data });
  }
}

/** The last reading gives way to a newer one until it is far enough from the one before it. */
function kept(readings: Fields[]): Fields[] {
  const [before, last] = readings.slice(-2);
  return last && Date.parse(last.time) - Date.parse(before.time) < DENSEST ? readings.slice(0, -1) : readings;
}
