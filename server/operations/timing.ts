import type { Context, Operations, Subscriptions } from '../context.ts';
import { inOrder } from '../list.ts';
import type { Fields, Follower, Store, Stored } from '../store.ts';
import { find, update } from '../write.ts';

/** No timing service runs here. An active configuration is shown as connected to the session of its event that is on. */
export const operations: Operations = {
  timingServiceStatus: (_, { store }) => statusOf(store),
  applyMigration: () => ({ success: true }),
  updateMigrations: () => ({ success: true }),

  setAllTimingServiceConfigsInactive(_, context) {
    const active = context.store.all('TimingServiceConfig').filter(({ active }) => active);
    for (const { _id } of active) update(context, 'TimingServiceConfig', _id, { active: false });
    return { modifiedCount: active.length };
  },

  activateCarDataServiceConfig({ carDataServiceConfigID }, context) {
    const { raceSeriesID } = find(context, 'CarDataServiceConfig', carDataServiceConfigID);
    for (const { _id, active } of context.store
      .all('CarDataServiceConfig')
      .filter((one) => one.raceSeriesID === raceSeriesID)) {
      const isChosen = _id === carDataServiceConfigID;
      if (!!active !== isChosen) update(context, 'CarDataServiceConfig', _id, { active: isChosen });
    }
    return { success: true };
  },
};

function statusOf(store: Store): Stored {
  const active = store.all('TimingServiceConfig').filter(({ active }) => active);
  const activeConfigs = active.map(({ _id, eventID }): Fields => {
    const session = currentSession(store, eventID);
    const lastMessage = session && new Date().toISOString();
    return {
      timingServiceConfigID: _id,
      ...(session && {
        sessionMatchID: session._id,
        declaredSession: session.name,
        sessionMatchInfo: session.name,
        lastMessage,
      }),
    };
  });
  return { _id: 'timing', activeConfigs, failedConfigs: [] };
}

function currentSession(store: Store, eventID: string): Stored | undefined {
  const now = new Date().toISOString();
  return inOrder(store.where('Session', 'eventID', eventID), 'tSessionStart').find(
    ({ tSessionStart, tSessionEnd }) => tSessionStart <= now && now < tSessionEnd,
  );
}

/** The sessions that are being timed now: their laps are not to be deleted. */
export const activeSessions = ({ store }: Context): string[] =>
  statusOf(store).activeConfigs.flatMap(({ sessionMatchID }: Fields) => sessionMatchID ?? []);

/** The status follows the configurations. It is stored only to be sent to whoever subscribes to it. */
export const keepTimingStatus =
  (store: Store): Follower =>
  (changes) => {
    if (changes.some(({ collection }) => collection === 'TimingServiceConfig')) {
      store.put('TimingServiceStatus', statusOf(store));
    }
  };

// The first status is news as well.
export const subscriptions: Subscriptions = {
  timingServiceStatusUpdated: ({ collection, after }) => collection === 'TimingServiceStatus' && after,
};
