import { groupBy } from 'es-toolkit';
import { type PartInstance, partInstancesOf } from '../runtime/part-instances.ts';
import type { FlexSetup } from '../runtime/SetupContext.tsx';

/** Parts that stand twice at the same place, by their specification and that place. */
export type DuplicatePartInstances = ReadonlyMap<string, PartInstance[]>;

export function findDuplicatePartInstances(assembly: FlexSetup['chassisAssembly'] | undefined): DuplicatePartInstances {
  const placed = partInstancesOf({ chassisAssembly: assembly ?? null }).filter(
    (one) => one.specificationID && one.readingLocation,
  );
  const groups = groupBy(placed, (one) => `${one.specificationID} ${one.readingLocation}`);
  const duplicates = Object.entries(groups).filter(([, group]) => group.length > 1);
  return new Map(duplicates.sort(([, a], [, b]) => placed.indexOf(a[1]) - placed.indexOf(b[1])));
}
