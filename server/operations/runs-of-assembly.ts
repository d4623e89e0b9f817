import { isDistance } from '../../src/domain/is-distance.ts';
import { inOrder } from '../list.ts';
import { remembered } from '../remembered.ts';
import type { Fields, Store, Stored } from '../store.ts';
import { timeOf } from './lap-times.ts';
import { lapsDriven } from './stored-laps.ts';

/** A run that a car was driven in, with the assembly that it was built by. */
export interface Drive {
  assembly: Stored;
  run: Stored;
}

/** A run whose setup was deleted stays with the assembly until it has another setup. */
export function runsOf(store: Store, { _id, drivenRunIDs = [] }: Stored): Stored[] {
  const setups = store.where('CarSetup', 'chassisAssemblyID', _id);
  const left: Stored[] = drivenRunIDs.flatMap((id: string) => store.get('RunSheet', id) ?? []);
  return [
    ...setups.flatMap((setup) => store.where('RunSheet', 'setupID', setup._id)),
    ...left.filter(({ setupID }) => !store.get('CarSetup', setupID)),
  ];
}

/** The way back: what a run was driven with. */
export function assemblyOfRun(store: Store, { _id, setupID }: Stored): Stored | undefined {
  const setup = store.get('CarSetup', setupID);
  if (setup) return store.get('AnyAssembly', setup.chassisAssemblyID);
  return leftWith(store, '', '').value.get(_id);
}

/** What the runs were driven with whose setup was deleted. */
const leftWith = remembered(
  (store) =>
    new Map<string, Stored>(
      store.all('AnyAssembly').flatMap((one) => (one.drivenRunIDs ?? []).map((id: string) => [id, one])),
    ),
);

/** The most trusted first. */
export const aliasesOf = (store: Store, { sources, sourceIDs }: Stored): Stored[] =>
  inOrder(
    (sources ?? (sourceIDs ?? []).flatMap((id: string) => store.get('TrackingSourceAlias', id) ?? [])).map(
      (alias: Stored) => ({ ...alias, priority: alias.priority ?? 0 }),
    ),
    'priority',
  );

/** Distances below zero were taken once, and counted. They are none. */
function typedValue(source: Fields, { manualTracking }: Stored, aliasID: string): number | null | undefined {
  const value = manualTracking?.[aliasID];
  return value < 0 && isDistance(source) ? null : value;
}

/** One value for each alias of a source. The first by priority that has one counts. */
export function sourceRecord(store: Store, source: Stored, assembly: Stored, run: Stored | undefined) {
  const sources = aliasesOf(store, source).map(({ _id, aliasString, aliasType }) => {
    const value: Record<string, () => number | null | undefined> = {
      CarDataKPI: () => run?.runKPI?.[aliasString],
      Manual: () => typedValue(source, assembly, _id),
      RunDistance: () => run?.mileage,
      RunTime: () => run && lapsDriven(store, run).reduce((sum, lap) => sum + (timeOf(lap) ?? 0), 0),
    };
    return { trackingSourceAliasID: _id, value: value[aliasType]?.() ?? null };
  });
  return { trackingSourceID: source._id, sources, value: sources.find(({ value }) => value != null)?.value ?? null };
}

/** What a run adds to each part that was on the car. */
export const valueOfDrive = (store: Store, source: Stored, { assembly, run }: Drive): number | null =>
  sourceRecord(store, source, assembly, run).value;
