/*
 * Reads the list of timing configurations for a logged-in person and keeps it current. An added,
 * updated or removed event does not patch the cached list, but marks it stale so that it is
 * fetched again.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useGetTimingServiceConfigsQuery } from '../../api/generated/operations/GetTimingServiceConfigs.ts';
import { TimingServiceConfigAddedDocument } from '../../api/generated/operations/TimingServiceConfigAdded.ts';
import { TimingServiceConfigRemovedDocument } from '../../api/generated/operations/TimingServiceConfigRemoved.ts';
import { TimingServiceConfigUpdatedDocument } from '../../api/generated/operations/TimingServiceConfigUpdated.ts';
import type { GetTimingServiceConfigsQuery } from '../../api/generated/types.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { notNullish } from '../../domain/guards.ts';
import { useAuth } from '../../frame/AuthContext.tsx';

/**
 * The start of the query's key. Invalidation matches by prefix, so it reaches the list whatever
 * variables follow.
 */
export const showTimingConfigs = ['GetTimingServiceConfigs'] as const;

/**
 * Filtering makes a new array, so the sort leaves the cached answer untouched. Ids are compared
 * with each other directly.
 */
const byAge = ({ timingServiceConfigs }: GetTimingServiceConfigsQuery) =>
  (timingServiceConfigs?.items ?? []).filter(notNullish).sort((a, b) => (a._id < b._id ? -1 : 1));

export type TimingConfig = ReturnType<typeof byAge>[number];

/**
 * One shared array, so that the fallback keeps its identity between renders while there is no
 * data.
 */
const none: TimingConfig[] = [];

/** The configurations of the timing service, as anybody changes them. */
export function useTimingServiceConfigs() {
  const { isLoggedIn } = useAuth();
  const client = useQueryClient();
  const { data, error, isLoading } = useGetTimingServiceConfigsQuery({}, { enabled: isLoggedIn, select: byAge });
  const readAgain = () => void client.invalidateQueries({ queryKey: [...showTimingConfigs] });
  useSubscription({ query: TimingServiceConfigAddedDocument }, readAgain);
  useSubscription({ query: TimingServiceConfigUpdatedDocument }, readAgain);
  useSubscription({ query: TimingServiceConfigRemovedDocument }, readAgain);
  return { timingServiceConfigs: data ?? none, error, isLoading };
}
