/*
 * Reduces the flat list of versions to one row for each that has no successor, with its last
 * release date and the ids of its whole chain.
 */
import type { GetAllChassisSpecsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

type Items = NonNullable<GetAllChassisSpecsQuery['specifications']>['items'];
export type Version = Extract<NonNullable<NonNullable<Items>[number]>, { _id: string }>;

/**
 * Drops null items and those without an `_id`, to match the type above.
 */
const versionsIn = ({ specifications }: GetAllChassisSpecsQuery): Version[] =>
  (specifications?.items ?? []).filter(notNullish).filter((one): one is Version => '_id' in one);

/** The newest version of each specification. A draft shows when the version before it was released. */
export function newestVersions(answer: GetAllChassisSpecsQuery) {
  const versions = versionsIn(answer);
  const byID = new Map(versions.map((one) => [one._id, one]));
  // With a released version 1 followed by a draft 2, the result is one row for 2: `latestRelease`
  // comes from 1, and `iterationIDs` holds both.
  return versions
    .filter(({ nextIterationID }) => !nextIterationID)
    .map((one) => ({
      ...one,
      latestRelease: one.released ? one.releaseDate : byID.get(one.prevIterationID ?? '')?.releaseDate,
      iterationIDs: versions
        .filter((other) => other.rootSpecificationID === one.rootSpecificationID)
        .map(({ _id }) => _id),
    }));
}
