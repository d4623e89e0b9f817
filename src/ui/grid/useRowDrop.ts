/*
 * A record dropped onto the grid shows as a row at once and is handed to `onRowDrop` afterwards.
 * If that answers `false` or fails, the row is taken out again. A drop without a readable record
 * changes nothing, and one whose id the grid already has brings a warning.
 */
import type { GridApi } from 'ag-grid-community';
import type { DragEvent } from 'react';
import { toast } from 'react-toastify';
import { logger } from '../../frame/base/log.ts';

interface RecordWithId {
  _id?: unknown;
  i?: unknown;
  id?: unknown;
}

/**
 * The first of the three that isn't null or undefined counts, so `{ i: 0, id: 7 }` gives "0".
 * Records without any of them share the id "undefined".
 */
export const rowIdOf = ({ _id, i, id }: RecordWithId) => String(_id ?? i ?? id);

/** The record that a drag carries, if it has an id. */
function readDroppedRecord(text: string): (RecordWithId & { _id: unknown }) | undefined {
  try {
    const record = JSON.parse(text);
    return record?._id == null ? undefined : record;
  } catch {
    return undefined;
  }
}

/** Lets a grid take records dropped onto it; one without an owner for them (`onRowDrop`) takes none. */
export function useRowDrop<Row>(getApi: () => GridApi<Row> | undefined, onRowDrop?: (record: Row) => unknown) {
  if (!onRowDrop) return {};
  return {
    onDragOver: (event: DragEvent) => {
      if (!event.dataTransfer.types.length) return;
      event.dataTransfer.dropEffect = 'copy';
      // Browsers allow a drop only where this event's default is prevented.
      event.preventDefault();
    },
    onDrop: async (event: DragEvent) => {
      event.preventDefault();
      const record = readDroppedRecord(event.dataTransfer.getData('application/json')) as Row | undefined;
      const api = getApi();
      if (!record || !api) return;
      if (api.getRowNode(rowIdOf(record as RecordWithId)))
        return void toast.warning('The data is already in the table. You cannot add duplicate data');

      api.applyTransaction({ add: [record] });
      // Starting from a resolved promise sends an error that `onRowDrop` throws at once to the
      // same `catch` as a rejected promise.
      const stored = await Promise.resolve()
        .then(() => onRowDrop(record))
        .catch((error) => {
          logger.error('A dropped record was not stored:', error);
          return false;
        });
      // An owner that returns nothing keeps the row. The grid may have gone during the wait.
      if (stored === false && !api.isDestroyed()) api.applyTransaction({ remove: [record] });
    },
  };
}
