/*
 * Narrows the parts fitted in the runs to those whose specification has a tracking field in the
 * settings, and returns their IDs.
 */
import { idInChassisSpec } from '../../domain/chassis-spec-search.ts';
import { notNullish } from '../../domain/guards.ts';
import { specificationOfPart } from '../../domain/setup-parts.ts';
import { partInstancesOf, VIRTUAL_PART } from '../../setup/runtime/part-instances.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import { type ReadFields, trackingSpecificationIDs } from './tracked-specifications.ts';

/** The parts in the cars of which the table shows what they have run, each once and in a constant order */
export function trackedPartIDs(config: ReadFields, runs: readonly LoadedRunSheet[]): string[] {
  const specificationIDs = trackingSpecificationIDs(config);
  // Without tracking fields no setup has to be searched.
  if (specificationIDs.length === 0) return [];
  const ids = runs
    .flatMap(({ runSheet: { setup } }) => {
      const chassisSpec = setup?.chassisSpec;
      // Resolved for each run, since each setup brings its own chassis specification.
      const wanted = new Set<string | null | undefined>(specificationIDs.map((id) => idInChassisSpec(id, chassisSpec)));
      return partInstancesOf(setup).filter((part) => wanted.has(specificationOfPart(part, chassisSpec)));
    })
    .filter(({ part }) => part?.reference !== VIRTUAL_PART)
    .map(({ partID }) => partID)
    .filter(notNullish);
  // The IDs become part of a query key in `useSetupReaders`, where another order would count as
  // another query.
  return [...new Set(ids)].sort();
}
