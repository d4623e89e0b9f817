import { focusManager } from '@tanstack/react-query';
import type { AgGridReact } from 'ag-grid-react';
import { type RefObject, useEffect } from 'react';
import { logger } from '../../frame/base/log.ts';
import type { ServerPagedRowSource } from './ServerPagedRowSource.ts';

const idOf = (row: unknown) => (row as { _id?: string } | undefined)?._id;

/**
 * Keeps the values of the rows in sight current, in their places, and reads them at once when the window comes back after
 * longer. What can't be read stays as it is.
 */
export function useRowsReadAgain<Row>(
  source: ServerPagedRowSource<Row>,
  grid: RefObject<AgGridReact<Row> | null>,
  refetchInterval: number | undefined,
) {
  useEffect(() => {
    if (!refetchInterval) return;
    let readAt = Date.now();
    const readAgain = async () => {
      const api = grid.current?.api;
      if (!api || !focusManager.isFocused()) return;
      readAt = Date.now();
      const start = api.paginationGetCurrentPage() * api.paginationGetPageSize();
      const rows = await source.readAgain(start, start + api.paginationGetPageSize());
      const known = new Map(rows.map((row) => [idOf(row), row]));
      if (api.isDestroyed()) return;
      api.forEachNode((node) => {
        const row = known.get(idOf(node.data));
        if (row) node.updateData(row);
      });
    };
    const read = () => void readAgain().catch((error) => logger.warn('Rows could not be read again', error));
    const clock = setInterval(read, refetchInterval);
    const stop = focusManager.subscribe(() => Date.now() - readAt > refetchInterval && read());
    return () => {
      clearInterval(clock);
      stop();
    };
  }, [source, grid, refetchInterval]);
}
