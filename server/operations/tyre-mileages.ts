import type { ComputedFields, Context, Operations } from '../context.ts';
import { corners } from '../corners.ts';
import { inOrder } from '../list.ts';
import type { Fields, Follower, Store, Stored } from '../store.ts';
import { find } from '../write.ts';
import { derive } from './run-values.ts';
import { tyresOf } from './tyres.ts';

export const operations: Operations = {
  calculateAllMileages: (_, { store }) => recalculate(store, store.all('RunSheet')),
  calculateMileagesByRunSheetIDs: ({ runSheetIDs }, { store }) =>
    recalculate(
      store,
      runSheetIDs.flatMap((id: string) => store.get('RunSheet', id) ?? []),
    ),

  tyreMileageAtSessionStart({ tyreSetIDs }, context) {
    const sets = (tyreSetIDs ?? []).flatMap((id: string) => context.store.get('TyreSet', id) ?? []);
    return {
      tyreSetMileages: sets.map((set: Stored) => ({ tyreSetID: set._id, sessions: sessionMileages(context, set) })),
    };
  },

  tyreMileageGraph({ eventID, contestantID }, context) {
    const { store } = context;
    const event = find(context, 'Event', eventID);
    const sessions = inOrder(store.where('Session', 'eventID', eventID), 'tSessionStart');
    const runs = sessions.flatMap(({ _id }) => runsOf(store, _id).filter((run) => run.contestantID === contestantID));
    const entry = event.contestants?.find(({ _id }: Stored) => _id === contestantID);
    const ids = new Set<string>([...(entry?.tyreSetIDs ?? []), ...runs.flatMap(({ tyreSetID }) => tyreSetID ?? [])]);
    const sets = [...ids].flatMap((id) => store.get('TyreSet', id) ?? []);
    return { eventMileages: [{ tyreSets: sets.map((set) => eventMileage(context, set, event, runs)) }] };
  },
};

function recalculate(store: Store, runs: Stored[]): true {
  for (const { _id } of runs) derive(store, _id, new Set());
  keepMileage(store, new Set(store.all('Tyre').map(({ _id }) => _id)));
  return true;
}

const runsOf = (store: Store, sessionID: string) =>
  inOrder(store.where('RunSheet', 'sessionID', sessionID), 'NRunTiming');

/** What the set had run before its first run here. */
const initialOf = (context: Context, set: Stored) =>
  Math.max(0, ...tyresOf(context, set).map(({ sRunInitial }) => sRunInitial ?? 0));

/** Every session of the events that the set is taken to, and of those where it ran, in the order of their start. */
function sessionMileages(context: Context, set: Stored) {
  const { store } = context;
  const runs = store.where('RunSheet', 'tyreSetID', set._id);
  const events = store
    .all('Event')
    .filter(({ contestants }) => contestants?.some(({ tyreSetIDs }: Fields) => tyreSetIDs?.includes(set._id)));
  const ids = new Set<string>([
    ...events.flatMap(({ _id }) => store.where('Session', 'eventID', _id).map(({ _id }) => _id)),
    ...runs.flatMap(({ sessionID }) => sessionID ?? []),
  ]);
  let mileage = initialOf(context, set);
  return inOrder(
    [...ids].flatMap((id) => store.get('Session', id) ?? []),
    'tSessionStart',
  ).map(({ _id: sessionID }) => {
    const startMileage = mileage;
    const own = runsOf(store, sessionID).filter(({ tyreSetID }) => tyreSetID === set._id);
    const steps = own.map((run) => {
      const startMileage = mileage;
      mileage += run.mileage ?? 0;
      return { runSheetID: run._id, startMileage, endMileage: mileage };
    });
    return { sessionID, startMileage, endMileage: mileage, runs: steps };
  });
}

function eventMileage(context: Context, set: Stored, event: Stored, runs: Stored[]): Fields {
  const isEarlier = ({ sessionID }: Stored) =>
    (context.store.get('Session', sessionID)?.tSessionStart ?? '') < (event.tEventStart ?? '');
  const earlier = context.store.where('RunSheet', 'tyreSetID', set._id).filter(isEarlier);
  const eventStartMileage = earlier.reduce((sum, run) => sum + (run.mileage ?? 0), initialOf(context, set));
  let mileage = eventStartMileage;
  const runMileages = runs.map(({ _id: runSheetID, sessionID, NRun, NRunTiming, tyreSetID, ...run }, index) => {
    const runMileage = tyreSetID === set._id ? (run.mileage ?? 0) : 0;
    const startMileage = mileage;
    mileage += runMileage;
    return {
      runSheetID,
      sessionID,
      NRun,
      NRunTiming,
      NRunConsecutive: index + 1,
      startMileage,
      endMileage: mileage,
      runMileage,
    };
  });
  const sessionMileages = [...new Set(runMileages.map(({ sessionID }) => sessionID))].map((sessionID) => {
    const ofSession = runMileages.filter((run) => run.sessionID === sessionID);
    const [startMileage, endMileage] = [ofSession[0].startMileage, ofSession[ofSession.length - 1].endMileage];
    return { sessionID, startMileage, endMileage, totalMileage: endMileage - startMileage };
  });
  const { _id, name } = set;
  const eventTotalMileage = mileage - eventStartMileage;
  return { _id, name, eventStartMileage, eventEndMileage: mileage, eventTotalMileage, runMileages, sessionMileages };
}

const idsOn = (run: Fields | undefined): string[] => corners.flatMap((corner) => run?.[`tyre${corner}`]?.tyreID ?? []);

/** A tyre's mileage is what it had at first and what its runs added. */
export const keepTyreMileages =
  (store: Store): Follower =>
  (changes) => {
    const touched = changes.flatMap(({ collection, id, before, after }) => {
      if (collection === 'Tyre') return after && (!before || before.sRunInitial !== after.sRunInitial) ? [id] : [];
      if (collection !== 'RunSheet') return [];
      const [old, now] = [idsOn(before), idsOn(after)];
      return before?.mileage === after?.mileage && old.join() === now.join() ? [] : [...old, ...now];
    });
    for (const { collection, id, before } of changes) if (collection === 'RunSheet') clearBare(store, id, before);
    if (touched.length) keepMileage(store, new Set(touched));
  };

/** A corner from which the tyre was taken has run nothing. That of a deleted tyre keeps what was measured there. */
function clearBare(store: Store, runSheetID: string, before: Fields | undefined) {
  const run = store.get('RunSheet', runSheetID);
  const bare = corners.filter((corner) => {
    const tyre: Fields | undefined = run?.[`tyre${corner}`];
    return tyre?.mileagePreRun != null && !tyre.tyreID && store.get('Tyre', before?.[`tyre${corner}`]?.tyreID);
  });
  const cleared = bare.map((corner) => [`tyre${corner}`, { ...run?.[`tyre${corner}`], mileagePreRun: null }]);
  if (run && bare.length) store.put('RunSheet', { ...run, ...Object.fromEntries(cleared) });
}

/** Also what a tyre had run before each of its runs: another set on the car brings its own. */
function keepMileage(store: Store, ids: Set<string>) {
  const mileages = new Map([...ids].map((id) => [id, store.get('Tyre', id)?.sRunInitial ?? 0]));
  const started = ({ sessionID }: Stored): string => store.get('Session', sessionID)?.tSessionStart ?? '';
  const runs = store.all('RunSheet').filter((run) => idsOn(run).some((id) => ids.has(id)));
  for (const run of inOrder(runs, 'NRunTiming').sort((a, b) => started(a).localeCompare(started(b)))) {
    const moved = corners.flatMap((corner) => {
      const tyre: Fields | undefined = run[`tyre${corner}`];
      const mileagePreRun = store.get('Tyre', tyre?.tyreID) && mileages.get(tyre?.tyreID);
      if (mileagePreRun == null || tyre?.mileagePreRun === mileagePreRun) return [];
      return [[`tyre${corner}`, { ...tyre, mileagePreRun }]];
    });
    if (moved.length) store.put('RunSheet', { ...run, ...Object.fromEntries(moved) });
    for (const id of idsOn(run)) if (ids.has(id)) mileages.set(id, (mileages.get(id) ?? 0) + (run.mileage ?? 0));
  }
  for (const [id, mileage] of mileages) {
    const tyre = store.get('Tyre', id);
    if (tyre && tyre.mileage !== mileage) store.put('Tyre', { ...tyre, mileage });
  }
}

export const fields: ComputedFields = {
  // Tyres are swapped between sets, so the most used one tells how far the set has gone.
  'TyreSet.totalMileage': (set, _, context) => Math.max(0, ...tyresOf(context, set).map(({ mileage }) => mileage ?? 0)),
};
