import type { ComputedFields, Context, Operations } from '../context.ts';
import { corners } from '../corners.ts';
import { isSeen } from '../limits.ts';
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
    const { store } = context;
    const sets = (tyreSetIDs ?? []).flatMap((id: string) => store.get('TyreSet', id) ?? []);
    const history = inTime(store, [...store.all('Session').map(startOf), ...store.all('RunSheet')]);
    return {
      tyreSetMileages: sets.map((set: Stored) => ({
        tyreSetID: set._id,
        sessions: sessionMileages(context, set, history),
      })),
    };
  },

  tyreMileageGraph({ eventID, contestantID }, context) {
    const { store } = context;
    const event = find(context, 'Event', eventID);
    const sessions = inOrder(store.where('Session', 'eventID', eventID), 'tSessionStart');
    const runs = sessions
      .flatMap(({ _id }) => runsOf(store, _id).filter((run) => run.contestantID === contestantID))
      .filter((run) => isSeen(context, 'RunSheet', run));
    const entry = event.contestants?.find(({ _id }: Stored) => _id === contestantID);
    const ids = new Set<string>([...(entry?.tyreSetIDs ?? []), ...runs.flatMap(({ tyreSetID }) => tyreSetID ?? [])]);
    const sets = [...ids].flatMap((id) => store.get('TyreSet', id) ?? []);
    const history = historyOf(context);
    return { eventMileages: [{ tyreSets: sets.map((set) => eventMileage(context, set, runs, history)) }] };
  },
};

function recalculate(store: Store, runs: Stored[]): true {
  for (const { _id } of runs) derive(store, _id, true);
  keepMileage(store, new Set(store.all('Tyre').map(({ _id }) => _id)));
  return true;
}

const runsOf = (store: Store, sessionID: string) =>
  inOrder(store.where('RunSheet', 'sessionID', sessionID), 'NRunTiming');

/** Session by session, and there run by run. */
function inTime(store: Store, runs: Stored[]): Stored[] {
  const started = ({ sessionID }: Stored): string => store.get('Session', sessionID)?.tSessionStart ?? '';
  return inOrder(runs, 'NRunTiming').sort((a, b) => started(a).localeCompare(started(b)));
}

/** The start of a session, as a run without number that comes first: one sees there what tyres had run until then. */
const startOf = ({ _id }: Stored): Stored => ({ _id, sessionID: _id });

const historyOf = ({ store }: Context) => inTime(store, store.all('RunSheet'));

/**
 * The tyres of a set at each of these runs, which are in their order: those that it had on the car, and in between those
 * that it has the next time. A tyre may be swapped for one that has run elsewhere.
 */
function tyresAtRuns(context: Context, set: Stored, runs: readonly Stored[]) {
  let tyreIDs = tyresOf(context, set).map(({ _id }) => _id);
  const atRuns = new Map<string, string[]>();
  for (const run of runs.toReversed()) {
    const mounted = run.tyreSetID === set._id ? idsOn(run) : [];
    if (mounted.length) tyreIDs = mounted;
    atRuns.set(run._id, tyreIDs);
  }
  return { atRuns, atFirst: tyreIDs };
}

interface Step {
  startMileage: number;
  endMileage: number;
}

/** How far a set had gone before and after each of these runs: as far as its most used tyre. */
function mileagesAtRuns(context: Context, set: Stored, runs: readonly Stored[], history: readonly Stored[]) {
  const { store } = context;
  const { atRuns, atFirst } = tyresAtRuns(context, set, runs);
  const mileages = new Map(
    [...new Set([...atFirst, ...[...atRuns.values()].flat()])].map((id) => [
      id,
      store.get('Tyre', id)?.sRunInitial ?? 0,
    ]),
  );
  const furthest = (tyreIDs: readonly string[]) => Math.max(0, ...tyreIDs.map((id) => mileages.get(id) ?? 0));
  const steps = new Map<string, Step>();
  const isMeant = (run: Stored) => atRuns.has(run._id) || idsOn(run).some((id) => mileages.has(id));
  for (const run of history.filter(isMeant)) {
    const tyreIDs = atRuns.get(run._id) ?? [];
    const startMileage = furthest(tyreIDs);
    for (const id of idsOn(run)) if (mileages.has(id)) mileages.set(id, (mileages.get(id) ?? 0) + (run.mileage ?? 0));
    if (atRuns.has(run._id)) steps.set(run._id, { startMileage, endMileage: furthest(tyreIDs) });
  }
  return { stepOf: ({ _id }: Stored) => steps.get(_id) as Step, atFirst: furthest(atFirst) };
}

/**
 * Every session of the events that the set is taken to, and of those where it ran, in the order of their start. The
 * history holds the starts of all sessions, too.
 */
function sessionMileages(context: Context, set: Stored, history: readonly Stored[]) {
  const { store } = context;
  const events = store
    .all('Event')
    .filter(({ contestants }) => contestants?.some(({ tyreSetIDs }: Fields) => tyreSetIDs?.includes(set._id)));
  const own = history.filter(({ tyreSetID }) => tyreSetID === set._id);
  const ids = new Set<string>([
    ...events.flatMap(({ _id }) => store.where('Session', 'eventID', _id).map(({ _id }) => _id)),
    ...own.flatMap(({ sessionID }) => sessionID ?? []),
  ]);
  const isMeant = (run: Stored) => run.tyreSetID === set._id || ids.has(run._id);
  const { stepOf } = mileagesAtRuns(context, set, history.filter(isMeant), history);
  const sessions = inOrder(
    [...ids].flatMap((id) => store.get('Session', id) ?? []),
    'tSessionStart',
  );
  return sessions
    .filter((session) => isSeen(context, 'Session', session))
    .map((session) => {
      const { startMileage } = stepOf(session);
      const runs = own
        .filter(({ sessionID }) => sessionID === session._id)
        .map((run) => ({ runSheetID: run._id, ...stepOf(run) }));
      return { sessionID: session._id, startMileage, endMileage: runs.at(-1)?.endMileage ?? startMileage, runs };
    });
}

function eventMileage(context: Context, set: Stored, runs: Stored[], history: readonly Stored[]): Fields {
  const { stepOf, atFirst } = mileagesAtRuns(context, set, runs, history);
  const runMileages = runs.map((run, index) => ({
    runSheetID: run._id,
    sessionID: run.sessionID,
    NRun: run.NRun,
    NRunTiming: run.NRunTiming,
    NRunConsecutive: index + 1,
    ...stepOf(run),
    runMileage: run.tyreSetID === set._id ? (run.mileage ?? 0) : 0,
  }));
  const spanOf = (ofSpan: readonly Step[]) => {
    const startMileage = ofSpan[0]?.startMileage ?? atFirst;
    const endMileage = ofSpan.at(-1)?.endMileage ?? atFirst;
    return { startMileage, endMileage, totalMileage: endMileage - startMileage };
  };
  const atEvent = spanOf(runMileages);
  return {
    _id: set._id,
    name: set.name,
    eventStartMileage: atEvent.startMileage,
    eventEndMileage: atEvent.endMileage,
    eventTotalMileage: atEvent.totalMileage,
    runMileages,
    sessionMileages: [...new Set(runMileages.map(({ sessionID }) => sessionID))].map((sessionID) => ({
      sessionID,
      ...spanOf(runMileages.filter((run) => run.sessionID === sessionID)),
    })),
  };
}

const PLACES = corners.map((corner) => `tyre${corner}`);
const idsOn = (run: Fields | undefined): string[] => PLACES.flatMap((place) => run?.[place]?.tyreID ?? []);
/** Each lap looks through all runs for those of its tyres. */
const isOn = (run: Fields, ids: Set<string>) => PLACES.some((place) => ids.has(run[place]?.tyreID));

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
  const runs = store.all('RunSheet').filter((run) => isOn(run, ids));
  for (const run of inTime(store, runs)) {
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
