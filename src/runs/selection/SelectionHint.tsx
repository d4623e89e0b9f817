import { notifyManager, type Query, useIsFetching, useQueryClient } from '@tanstack/react-query';
import { type ReactNode, useCallback, useSyncExternalStore } from 'react';
import type { QueryName } from '../../api/generated/types.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Info } from '../../ui/icons.ts';
import { useIsLate } from '../../ui/useIsLate.ts';

/** The lists from which a selection is made, one after another. */
const choices: readonly unknown[] = [
  'GetRaceSeriesListForContextMenu',
  'GetSeasonsFromRaceSeries',
  'GetSeasonForContextMenu',
  'GetEventForContextMenu',
] satisfies QueryName[];
const isMissing = ({ queryKey, state }: Query) => state.data === undefined && choices.includes(queryKey[0]);

function useHasFailed() {
  const cache = useQueryClient().getQueryCache();
  const subscribe = useCallback((tell: () => void) => cache.subscribe(notifyManager.batchCalls(tell)), [cache]);
  return useSyncExternalStore(subscribe, () =>
    cache.findAll({ type: 'active', predicate: isMissing }).some(({ state }) => state.status === 'error'),
  );
}

/** What is to be chosen or made first. Nobody knows before the lists are here, and each may be followed by the next. */
export function SelectionHint({ children }: { children: ReactNode }) {
  const isKnown = useIsLate(useIsFetching({ predicate: isMissing }) === 0);
  const hasFailed = useHasFailed();
  if (hasFailed || !isKnown) return <DataState data={undefined} isError={hasFailed} loading="Loading" />;
  return (
    <p className="flex items-center justify-center gap-2 p-6 text-muted">
      <Info size={16} aria-hidden />
      {children}
    </p>
  );
}
