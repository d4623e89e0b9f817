import { notifyManager, type Query, useQueryClient } from '@tanstack/react-query';
import { useCallback, useSyncExternalStore } from 'react';
import type { QueryName } from '../../api/generated/types.ts';

/** The lists from which a selection is made, one after another. */
const choices: readonly unknown[] = [
  'GetRaceSeriesListForContextMenu',
  'GetSeasonsFromRaceSeries',
  'GetSeasonForContextMenu',
  'GetEventForContextMenu',
] satisfies QueryName[];
export const isMissingChoice = ({ queryKey, state }: Query) =>
  state.data === undefined && choices.includes(queryKey[0]);

/** Whether nothing is selected because nobody could read what there is. */
export function useHasSelectionFailed(): boolean {
  const cache = useQueryClient().getQueryCache();
  const subscribe = useCallback((tell: () => void) => cache.subscribe(notifyManager.batchCalls(tell)), [cache]);
  return useSyncExternalStore(subscribe, () =>
    cache.findAll({ type: 'active', predicate: isMissingChoice }).some(({ state }) => state.status === 'error'),
  );
}
