/*
 * Turns the answer of the tracking source query into plain lists, and names the queries that a
 * write has to refresh. `trackingSourcesOf` serves both as the `select` of the cached query and on
 * the fresh read in `readTrackingSources`, so callers get the same shape from either. Null entries
 * are dropped and a missing list becomes an empty one.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetTrackingSourcesByChassisSpecIdDocument } from '../../api/generated/operations/GetTrackingSourcesByChassisSpecId.ts';
import type { ChassisSpecForGetTrackingSourcesByChassisSpecIdVars } from '../../api/generated/types.ts';
import type { Refresh } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';

/**
 * The types are derived from the generated query type by removing null first from the list and
 * then from its entries, matching what the functions below filter out.
 */
type Sources = NonNullable<ChassisSpecForGetTrackingSourcesByChassisSpecIdVars['trackingSources']>;
export type TrackingSource = NonNullable<Sources[number]>;
export type TrackingSourceAlias = NonNullable<NonNullable<TrackingSource['sources']>[number]>;

/** Sources belong to the first version of a specification, so that all versions have the same. */
export const trackingSourcesOf = ({ specification }: { specification: object | null }): TrackingSource[] =>
  specification && 'trackingSources' in specification
    ? ((specification as ChassisSpecForGetTrackingSourcesByChassisSpecIdVars).trackingSources ?? []).filter(notNullish)
    : [];

/** What the server has now. */
export const readTrackingSources = async (chassisSpecID: string) =>
  trackingSourcesOf(await fetcher(GetTrackingSourcesByChassisSpecIdDocument, { id: chassisSpecID })());

export const aliasesOf = ({ sources }: Pick<TrackingSource, 'sources'>): TrackingSourceAlias[] =>
  (sources ?? []).filter(notNullish);

/** All that shows them. */
export const trackingSourceQueries = [
  'GetTrackingSourcesByChassisSpecId',
  'GetCustomSpecificationById',
] as const satisfies Refresh;
