import type { GridApi, RowDataUpdatedEvent } from 'ag-grid-community';
import { useRef, useState } from 'react';

/**
 * Brings an added row into focus as soon as the list has it, unless the person has gone on to something else. `adder` is
 * the button that it was added by; `finalFocus` is for the dialog in between, which may close before or after that. Where
 * `column` is edited in place, its field has the focus, and what one types replaces its text.
 */
export function useNewRow(column = 'name') {
  const adder = useRef<HTMLButtonElement>(null);
  const awaited = useRef<string>(undefined);
  const api = useRef<GridApi>(undefined);

  const [handlers] = useState(() => {
    const nodeOfNew = () => (awaited.current ? api.current?.getRowNode(awaited.current) : undefined);
    const takeNewRow = () => {
      const node = nodeOfNew();
      if (!node) return undefined;
      api.current?.ensureNodeVisible(node);
      const cell = document.querySelector<HTMLElement>(`[row-id="${node.id}"] [col-id="${column}"]`);
      if (!cell?.hasChildNodes()) return undefined;
      awaited.current = undefined;
      return cell.querySelector('input') ?? cell;
    };
    /** The cells of a row are drawn some frames after it is in the list. */
    const focusNewRow = (tries = 60) => {
      const { activeElement } = document;
      if (!nodeOfNew() || (activeElement !== adder.current && activeElement !== document.body)) return;
      const target = takeNewRow();
      target?.focus();
      if (target instanceof HTMLInputElement) target.select();
      if (!target && tries) requestAnimationFrame(() => focusNewRow(tries - 1));
    };
    return {
      awaitRow(id: string) {
        awaited.current = id;
        focusNewRow();
      },
      finalFocus() {
        const target = takeNewRow();
        if (!target) requestAnimationFrame(() => focusNewRow());
        return target ?? adder.current;
      },
      onRowDataUpdated(event: RowDataUpdatedEvent) {
        api.current = event.api;
        focusNewRow();
      },
    };
  });
  return { adder, ...handlers };
}
