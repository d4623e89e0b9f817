import type { Context } from '../context.ts';
import { inOrder } from '../list.ts';
import type { Fields, Follower, Store, Stored } from '../store.ts';

/** Milliseconds between two messages of the stream. A real one sends several a second. */
const INTERVAL = 5000;

/**
 * Stands in for the timing service: an active configuration is shown as connected to a stream, which declares the session
 * of its event that is on.
 */
export function statusOf(store: Store): Stored {
  const active = store.all('TimingServiceConfig').filter(({ active }) => active);
  const followed = active.filter((config) => !failureOf(store, config));
  return {
    _id: 'timing',
    activeConfigs: followed.map(({ _id, eventID }) => ({
      timingServiceConfigID: _id,
      lastMessage: new Date().toISOString(),
      ...declaration(store, eventID),
    })),
    failedConfigs: active.flatMap((config) => {
      const message = failureOf(store, config);
      return message ? [{ timingServiceConfigID: config._id, message }] : [];
    }),
  };
}

/** Why the service can't work for a configuration, if so. */
function failureOf(store: Store, { eventID, timingURL, timingPort }: Fields): string | undefined {
  // It may come from another server, or be deleted since.
  if (!eventID || !store.get('Event', eventID))
    return 'No event is chosen, so there is nowhere to write the timing data to';
  return timingURL && timingPort ? undefined : 'The address and port of the timing stream are missing';
}

/** What the stream says of its session, and how that was found among those of the event. */
function declaration(store: Store, eventID: string): Fields | undefined {
  const now = new Date().toISOString();
  const sessions = inOrder(store.where('Session', 'eventID', eventID), 'tSessionStart');
  const current = sessions.find(({ tSessionStart, tSessionEnd }) => tSessionStart <= now && now < tSessionEnd);
  if (!current) return undefined;
  const lines = sessions.map(({ name, shortName }) => {
    return `${name ?? shortName ?? 'A session without a name'}: ${name === current.name ? 'Match (100%)' : 'No match'}`;
  });
  return {
    sessionMatchID: current._id,
    declaredSession: `SessionName=${current.name ?? ''},SessionType=${current.sessionType ?? ''}`,
    // Its lines are cut at these two characters, not at a line break.
    sessionMatchInfo: [`Declared by the stream: ${current.name}`, ...lines].join('/n'),
  };
}

/** The status follows the configurations. It is stored only to be sent to whoever subscribes to it. */
export const keepTimingStatus =
  (store: Store): Follower =>
  (changes) => {
    if (changes.some(({ collection }) => collection === 'TimingServiceConfig')) {
      store.put('TimingServiceStatus', statusOf(store));
    }
  };

/** While a configuration is active, its status lives. Gives the function that ends it. */
export function runTimingService({ store }: Context): () => void {
  const timer = setInterval(() => {
    if (!store.all('TimingServiceConfig').some(({ active }) => active)) return;
    try {
      store.transaction(() => store.put('TimingServiceStatus', statusOf(store)));
    } catch (error) {
      // Nobody waits for an answer here, and an error would end the server.
      console.error(error);
    }
  }, INTERVAL);
  return () => clearInterval(timer);
}
