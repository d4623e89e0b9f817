/*
 * Each block of rows that the grid asks for goes through one datasource to a source made for the
 * current query, and what comes back drives the loading and failure flags. When the server refuses
 * a filter, the caller is told to reset it, and the next rows that arrive also empty the grid's
 * own filter inputs. The recovery state lives in a ref, so that the callbacks read it at once and
 * without a new render.
 */
import { isCancelledError } from '@tanstack/react-query';
import type { IDatasource, SortModelItem } from 'ag-grid-community';
import type { AgGridReact } from 'ag-grid-react';
import { type RefObject, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { FilterErrorException } from '../../api/fetcher.ts';
import { logger } from '../../frame/base/log.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { type PagedQuery, ServerPagedRowSource } from './ServerPagedRowSource.ts';
import { useRowsReadAgain } from './useRowsReadAgain.ts';

/** IDLE → the server refuses a filter → AWAITING_RECOVERY → rows arrive → SYNCING_UI → the grid's inputs are empty → IDLE */
type FilterRecoveryState = 'IDLE' | 'AWAITING_RECOVERY' | 'SYNCING_UI';

/**
 * Feeds a grid from the server and recovers from a filter that the server refuses. `sortOf` gives the server's word for
 * the grid's order; `name` is the grid's in the log.
 */
export function useServerRows<Row>(
  { queryKey, queryDoc, gqlVars, staleTime }: PagedQuery,
  sortOf: (sorted?: SortModelItem) => string,
  grid: RefObject<AgGridReact<Row> | null>,
  name: string,
  onFilterReset?: () => void,
  refetchInterval?: number,
) {
  const source = useMemo(
    () => new ServerPagedRowSource<Row>({ queryKey, queryDoc, gqlVars, staleTime }),
    [queryKey, queryDoc, gqlVars, staleTime],
  );
  useRowsReadAgain(source, grid, refetchInterval);
  const recovery = useRef<FilterRecoveryState>('IDLE');
  const [loadingBlocks, setLoadingBlocks] = useState(0);
  const [failedSource, setFailedSource] = useState<object>();

  useEffect(
    () =>
      source.watch(() => {
        setFailedSource(undefined);
        grid.current?.api?.refreshInfiniteCache();
      }),
    [source, grid],
  );

  // The first refused filter leads to a reset and isn't marked as a failure. If another is refused
  // before rows have arrived, it counts as a failure, so resets can't go round in circles. An
  // error of another kind ends the recovery.
  const fail = useEffectEvent((error: unknown) => {
    const isFilterError = error instanceof FilterErrorException;
    if (isFilterError && recovery.current === 'IDLE') {
      logger.warn(`Filter error detected for table ${name}, resetting filters and retrying...`);
      showErrorNotification('Table filters were reset due to invalid state.');
      recovery.current = 'AWAITING_RECOVERY';
      return onFilterReset?.();
    }
    if (!isFilterError) recovery.current = 'IDLE';
    logger.error(`Table data fetch failed for ${name}:`, error);
    setFailedSource(source);
  });

  // The datasource calls the latest `sortOf` without depending on it. Otherwise a function written
  // inline by the caller would make a new datasource at every render, and the grid would load
  // anew.
  const currentSortOf = useEffectEvent(sortOf);
  const datasource = useMemo<IDatasource>(
    () => ({
      async getRows({ startRow, endRow, sortModel, api, successCallback, failCallback }) {
        // Blocks may overlap: with two under way, the first to end leaves 1, and the grid still
        // counts as loading.
        setLoadingBlocks((count) => count + 1);
        try {
          const { rows, count } = await source.getRows(startRow, endRow, currentSortOf(sortModel[0]));
          if (api.isDestroyed()) return;
          if (recovery.current === 'AWAITING_RECOVERY') {
            recovery.current = 'SYNCING_UI';
            api.setFilterModel(null);
            // Behind the grid's report of that change, which is none of the user's.
            setTimeout(() => {
              recovery.current = 'IDLE';
            });
          }
          successCallback(rows, count);
        } catch (error) {
          if (!api.isDestroyed()) failCallback();
          // The grid hears of a cancelled request too, so that its block doesn't stay open, but it
          // is no failure to show or log.
          if (!isCancelledError(error)) fail(error);
        } finally {
          setLoadingBlocks((count) => count - 1);
        }
      },
    }),
    [source],
  );

  return {
    datasource,
    isLoading: loadingBlocks > 0,
    hasFailed: failedSource === source,
    isRecovering: () => recovery.current === 'SYNCING_UI',
  };
}
