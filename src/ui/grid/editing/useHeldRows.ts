import { replaceEqualDeep } from '@tanstack/react-query';
import type { GridApi } from 'ag-grid-community';
import { type RefObject, useCallback, useEffect, useRef, useState } from 'react';
import { anyField } from './cell-look.ts';

/** `rowID` tells rows of one record apart. */
export interface GridRow {
  _id: string;
  rowID?: string;
}

export const rowID = (row: GridRow) => row.rowID ?? String(row._id);

/** A row that is as it was stays the same object, or the grid would draw all its fields again. */
function withSameRows<One extends GridRow>(before: readonly One[], rows: readonly One[]): readonly One[] {
  const known = new Map(before.map((row) => [rowID(row), row]));
  const same = rows.map((row) => {
    const last = known.get(rowID(row));
    return last ? replaceEqualDeep(last, row) : row;
  });
  return same.length === before.length && same.every((row, index) => row === before[index]) ? before : same;
}

/** The rows that are here stay, in their order, with what they hold now. */
function holdRows<One extends GridRow>(before: readonly One[], rows: readonly One[]): readonly One[] {
  const now = new Map(rows.map((row) => [rowID(row), row]));
  return before.map((row) => now.get(rowID(row)) ?? row);
}

/**
 * While somebody goes from field to field, no row comes, goes or changes its place: a code that has just been scanned would
 * take its tyre out of a filter for those without one, and the rest of the row with it. That waits until the fields are
 * left. `events` go to the element around the grid, which is `area`, `options` to the grid.
 */
export function useHeldRows<One extends GridRow>(
  rows: readonly One[],
  getApi: () => GridApi | undefined,
  area: RefObject<HTMLElement | null>,
) {
  const [isInFields, setInFields] = useState(false);
  const shown = useRef<readonly One[]>([]);
  const next = withSameRows(shown.current, isInFields ? holdRows(shown.current, rows) : rows);
  useEffect(() => {
    shown.current = next;
    // The grid itself doesn't filter and sort anew when only values have changed.
    if (!isInFields) getApi()?.refreshClientSideRowModel('filter');
  }, [next, isInFields, getApi]);

  const look = useCallback(() => {
    const field = document.activeElement?.closest(`.ag-row ${anyField}`);
    setInFields(!!field && !!area.current?.contains(field));
  }, [area]);
  const later = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(later.current), []);
  return {
    rows: next,
    events: {
      onFocus: look,
      // The next field gets the focus a moment later, or some frames if its row has yet to be drawn.
      onBlur() {
        clearTimeout(later.current);
        later.current = setTimeout(look, 300);
      },
    },
    options: { suppressModelUpdateAfterUpdateTransaction: true },
  };
}
