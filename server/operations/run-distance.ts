import { hasOtherLength, lapLength } from '../../src/domain/lap-length.ts';
import type { Change, Fields, Store, Stored } from '../store.ts';
import { buildOf, drivenCount, isStoredAsDriven } from './driven-runs.ts';
import { aliasesOf, runsOf } from './runs-of-assembly.ts';
import { definedFor } from './specifications.ts';
import { lapsDriven } from './stored-laps.ts';

/**
 * How far the car has come in a run, and by how many laps. All mileages go by this, and it is stored with the run: until
 * other laps, lengths or typed distances are known (`isMeasuredAnew`), a run keeps what it has driven, whatever its laps
 * would measure now.
 */
export function drivenIn(store: Store, run: Stored, isMeasuredAnew: boolean): Fields {
  const driven = lapsDriven(store, run);
  const isKnown = driven.length === drivenCount(run) && !isMeasuredAnew;
  return noted(run, { drivenLapCount: driven.length, mileage: isKnown ? run.mileage : distanceOf(store, run, driven) });
}

/** Laps that are deleted take their distance along. What was typed stays, though its setup has gone. */
function distanceOf(store: Store, run: Stored, laps: readonly Stored[]): number | undefined {
  const stays = laps.length || !drivenCount(run) ? run.mileage : undefined;
  return measure(store, run, laps) || (typedDistance(store, buildOf(store, run)) ?? stays);
}

/** Also when the first of it was noted, which isn't known of runs that were driven before this was stored. */
function noted(run: Stored, driven: Fields): Fields {
  const known = run.countsFrom ?? (isStoredAsDriven(run) ? undefined : new Date().toISOString());
  return { ...driven, countsFrom: isStoredAsDriven({ ...run, ...driven }) ? known : undefined };
}

/** Metres; 0 while nobody knows how long the laps are. */
const measure = (store: Store, run: Stored, laps: readonly Stored[]): number =>
  laps.reduce((sum, lap) => sum + lengthOf(store, run, lap), 0);

const lengthOf = (store: Store, run: Stored | undefined, { lapType, trackLayoutID }: Stored): number =>
  lapLength(lapType, layoutOf(store, trackLayoutID ?? usualLayoutID(store, run?.sessionID)));

const layoutOf = (store: Store, id: string): Fields => store.get('TrackLayout', id) ?? {};

/** That of the laps which name none. */
const usualLayoutID = (store: Store, sessionID: string | undefined): string | undefined =>
  store.get('Event', store.get('Session', sessionID ?? '')?.eventID)?.trackLayoutIDs?.[0];

/** What somebody typed as the distance of a car's run. */
function typedDistance(store: Store, assembly: Stored | undefined): number | undefined {
  if (!assembly?.manualTracking) return undefined;
  const chassisSpec = store.get('AnySpecification', assembly.chassisSpecID);
  const sources =
    chassisSpec && definedFor(store, 'TrackingSource', 'chassisSpecID', chassisSpec, chassisSpec.trackingSourceIDs);
  const source = sources?.find(({ name }) => name === 'RunDistance');
  const typed = source && aliasesOf(store, source).filter(({ aliasType }) => aliasType === 'Manual');
  return typed?.map(({ _id }) => assembly.manualTracking[_id]).find((value) => value != null);
}

/** A distance that is typed for a run without laps is what the run has driven, and nothing when it is emptied. */
export function takeTyped(store: Store, { collection, before, after }: Change) {
  if (collection !== 'AnyAssembly' || !after || before?.manualTracking === after.manualTracking) return;
  const typed = typedDistance(store, after);
  if (typed === typedDistance(store, before)) return;
  for (const run of runsOf(store, after)) {
    if (!measure(store, run, lapsDriven(store, run)))
      store.put('RunSheet', { ...run, ...noted(run, { mileage: typed }) });
  }
}

/** The runs whose laps are others since this change, or have another length. */
export function runsToMeasure(store: Store, { collection, id, before, after }: Change): string[] {
  switch (collection) {
    case 'Lap': {
      const run = store.get('RunSheet', after?.runSheetID);
      const isSame = before && after && before.runSheetID === after.runSheetID;
      if (isSame && lengthOf(store, run, before) === lengthOf(store, run, after)) return [];
      return [before, after].flatMap((lap) => lap?.runSheetID ?? []);
    }
    case 'CarSetup': {
      const isRebuilt = before?.chassisAssemblyID !== after?.chassisAssemblyID;
      return isRebuilt ? store.where('RunSheet', 'setupID', id).flatMap(typedOnly) : [];
    }
    case 'RunSheet': {
      if (!after) return [];
      // A form may send back a distance that it read before the last laps.
      if (before && before.mileage !== after.mileage && drivenCount(after)) return [id];
      const [from, to] = [before, after].map((run) => usualLayoutID(store, run?.sessionID));
      const hasMoved = before && from !== to;
      return [
        ...(before?.setupID === after.setupID ? [] : typedOnly(after)),
        ...(hasMoved ? withUnnamedLayout(store, [after]) : []),
      ];
    }
    case 'Event':
      return before?.trackLayoutIDs?.[0] === after?.trackLayoutIDs?.[0] ? [] : runsOnUsualLayout(store, id);
    case 'TrackLayout': {
      if (!after || !hasOtherLength((before ?? {}) as Fields, after as Fields)) return [];
      const events = store.all('Event').filter(({ trackLayoutIDs }) => trackLayoutIDs?.[0] === id);
      const named = store.where('Lap', 'trackLayoutID', id).map(({ runSheetID }) => runSheetID);
      return [...named, ...events.flatMap((event) => runsOnUsualLayout(store, event._id))];
    }
    default:
      return [];
  }
}

/** Only a run without laps goes by what was typed for its car. */
const typedOnly = (run: Stored): string[] => (drivenCount(run) ? [] : [run._id]);

const runsOnUsualLayout = (store: Store, eventID: string): string[] =>
  store
    .where('Session', 'eventID', eventID)
    .flatMap(({ _id }) => withUnnamedLayout(store, store.where('RunSheet', 'sessionID', _id)));

const withUnnamedLayout = (store: Store, runs: Stored[]): string[] =>
  runs
    .map(({ _id }) => _id)
    .filter((id) => store.where('Lap', 'runSheetID', id).some(({ trackLayoutID }) => !trackLayoutID));
