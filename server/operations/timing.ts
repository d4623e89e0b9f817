/*
 * Answers the operations that switch timing and car-data configurations, and tells which sessions
 * are being timed. A query works the status out from the store anew, while subscribers are sent
 * the copy that is put into the store.
 */
import type { Context, Operations, Subscriptions } from '../context.ts';
import type { Fields } from '../store.ts';
import { create, find, update } from '../write.ts';
import { statusOf } from './timing-service.ts';

export const operations: Operations = {
  timingServiceStatus: (_, { store }) => statusOf(store),
  applyMigration: () => ({ success: true }),
  updateMigrations: () => ({ success: true }),

  // Whoever connects the timing wants its data.
  addTimingServiceConfig({ record }, context) {
    // The default stands first, so that a `writeData: false` in the record wins over it.
    const added = create(context, 'TimingServiceConfig', { writeData: true, ...record });
    return { record: added, recordId: added._id };
  },

  setAllTimingServiceConfigsInactive(_, context) {
    // Of three configurations with two active, two are written and `modifiedCount` is 2.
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
      // `!!` makes a missing `active` count as false. Only those whose state changes are written,
      // and other race series stay as they are.
      if (!!active !== isChosen) update(context, 'CarDataServiceConfig', _id, { active: isChosen });
    }
    return { success: true };
  },
};

/** The sessions that are being timed now: their laps are not to be deleted. */
export const activeSessions = ({ store }: Context): string[] =>
  statusOf(store).activeConfigs.flatMap(({ sessionMatchID }: Fields) => sessionMatchID ?? []);

// The first status is news as well.
export const subscriptions: Subscriptions = {
  timingServiceStatusUpdated: ({ collection, after }) => collection === 'TimingServiceStatus' && after,
};
