import { groupBy } from 'es-toolkit';
import type { SearchedChassisSpec } from '../../domain/chassis-spec-search.ts';
import { specificationOfPart } from '../../domain/setup-parts.ts';
import { type PartInstance, partInstancesOf } from '../runtime/part-instances.ts';
import type { FlexSetup } from '../runtime/SetupContext.tsx';

/** Parts that stand twice at the same place, by what they are there for and that place. */
export type DuplicatePartInstances = ReadonlyMap<string, PartInstance[]>;

/** Of a group only one specification can be built in at a place: two people may have chosen one each. */
export function findDuplicatePartInstances(
  assembly: FlexSetup['chassisAssembly'] | undefined,
  chassisSpec?: SearchedChassisSpec | null,
): DuplicatePartInstances {
  const placed = partInstancesOf({ chassisAssembly: assembly ?? null }).filter(
    (one) => one.specificationID && one.readingLocation,
  );
  const groups = groupBy(
    placed,
    (one) => `${one.specificationGroupID ?? specificationOfPart(one, chassisSpec)} ${one.readingLocation}`,
  );
  const duplicates = Object.entries(groups).filter(([, group]) => group.length > 1);
  return new Map(duplicates.sort(([, a], [, b]) => placed.indexOf(a[1]) - placed.indexOf(b[1])));
}
