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
    const takeNewRow = () => {
      const node = awaited.current && api.current?.getRowNode(awaited.current);
      if (!node) return undefined;
      awaited.current = undefined;
      api.current?.ensureNodeVisible(node);
      const cell = document.querySelector<HTMLElement>(`[row-id="${node.id}"] [col-id="${column}"]`);
      return cell?.querySelector('input') ?? cell;
    };
    return {
      awaitRow(id: string) {
        awaited.current = id;
      },
      finalFocus: () => takeNewRow() ?? adder.current,
      onRowDataUpdated(event: RowDataUpdatedEvent) {
        api.current = event.api;
        const { activeElement } = document;
        if (activeElement !== adder.current && activeElement !== document.body) return;
        const target = takeNewRow();
        target?.focus();
        if (target instanceof HTMLInputElement) target.select();
      },
    };
  });
  return { adder, ...handlers };
}
