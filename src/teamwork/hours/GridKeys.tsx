import type { GridApi } from 'ag-grid-community';
import { type ReactNode, useRef } from 'react';
import { keysOfFields } from '../../ui/grid/cellKeys.ts';
import { anyField } from '../../ui/grid/editing/cell-look.ts';
import { enterField } from '../../ui/grid/editing/enterField.ts';
import { goAlongColumn } from '../../ui/grid/editing/goAlongColumn.ts';
import { tabToNextField } from '../../ui/grid/editing/tabToNextField.ts';

interface GridKeysProps {
  getApi: () => GridApi | undefined;
  className?: string;
  children: ReactNode;
}

/** Lets the keyboard go through a grid of hours like through a spreadsheet. */
export function GridKeys({ getApi, className, children }: GridKeysProps) {
  const isPointed = useRef(false);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears of the keys in its fields
    <div
      className={className}
      onPointerDownCapture={() => {
        isPointed.current = true;
      }}
      onKeyDownCapture={() => {
        isPointed.current = false;
      }}
      onFocus={({ target }) => {
        // The keys of the grid go from cell to cell: one that holds a field hands the focus on.
        if (!isPointed.current && target.matches('.ag-cell')) enterField(target.querySelector(anyField));
      }}
      onKeyDown={(event) => {
        const api = getApi();
        if (!api || event.nativeEvent.isComposing) return;
        tabToNextField(event.currentTarget, api, event);
        goAlongColumn(event.currentTarget, api, event);
      }}
    >
      {children}
    </div>
  );
}

export const fieldKeys = keysOfFields('input:not([type=checkbox]), [data-field]');
