import { type Remembered, remembered } from '../remembered.ts';
import type { Store, Stored } from '../store.ts';
import { rootOf } from './assemblies.ts';
import { countsAt } from './driven-runs.ts';
import { type Drive, runsOf, valueOfDrive } from './runs-of-assembly.ts';
import { definedFor } from './specifications.ts';

/** A run, and what it adds to each part that was on the car. */
export interface Addition extends Drive {
  /** When it counts. */
  date: string;
  value: number;
  /** The same for all cars that the run was driven with: the last sum that it was counted in. */
  counted: { in: number };
}

const countOf = remembered(() => ({ in: 0 }));
let counts = 0;

/** What the runs add that a part was on the car for. A car may name it at two places, which doesn't make it run twice. */
export function additionsTo(store: Store, part: Stored, sourceID = ''): Addition[] {
  const additions: Addition[] = [];
  counts++;
  for (const ofCar of carsOf(store, sourceID, part._id).value.additions) {
    for (const addition of ofCar.value) {
      if (addition.counted.in === counts) continue;
      addition.counted.in = counts;
      additions.push(addition);
    }
  }
  return additions;
}

interface Cars {
  instances: Stored[];
  additions: Remembered<readonly Addition[]>[];
}

/** The cars of a part: a list that stays when something is driven with them. */
const carsOf = remembered((store, sourceID, partID, before?: Cars): Cars => {
  const instances = store.where('PartInstance', 'partID', partID);
  // A new run brings one more. The others are where they were.
  const additions = instances.map((instance, place) =>
    instance === before?.instances[place] ? before.additions[place] : additionsOf(store, sourceID, instance.parentID),
  );
  return { instances, additions };
});

/** What the runs of an assembly's car add by a tracking source; without one, how far the car came. */
const additionsOf = remembered((store, sourceID, assemblyID): readonly Addition[] => {
  const assembly = rootOf({ store }, assemblyID);
  if (!assembly) return [];
  if (assembly._id !== assemblyID) return additionsOf(store, sourceID, assembly._id).value;
  const source = store.get('TrackingSource', sourceID);
  if (sourceID && !source) return [];
  return runsOf(store, assembly).flatMap((run) => {
    const value = source ? valueOfDrive(store, source, { assembly, run }) : distanceOfRun(store, { assembly, run });
    const counted = countOf(store, '', run._id).value;
    return value == null ? [] : [{ assembly, run, date: countsAt(store, run), value, counted }];
  });
});

/** What the runs of a car are measured by. */
export function sourcesOf(store: Store, { chassisSpecID }: Stored): Stored[] {
  const chassisSpec = store.get('AnySpecification', chassisSpecID);
  const listed = chassisSpec?.trackingSourceIDs;
  return chassisSpec ? definedFor(store, 'TrackingSource', 'chassisSpecID', chassisSpec, listed) : [];
}

/** How far a car has come in a run. */
export function distanceOfRun(store: Store, drive: Drive): number {
  const source = sourcesOf(store, drive.assembly).find(({ name }) => name === 'RunDistance');
  return (source ? valueOfDrive(store, source, drive) : drive.run.mileage) ?? 0;
}
