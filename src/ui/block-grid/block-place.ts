import type { CSSProperties } from 'react';

/** Columns of the grid on which blocks stand. */
export const COLUMNS = 6;

export interface Placed {
  x?: number | null;
  y?: number | null;
  width?: number | null;
  height?: number | null;
}

/** Where a block stands. One without a row has that of its place in the list. */
export const blockPlace = ({ x, y, width, height }: Placed, index: number): CSSProperties => ({
  gridColumn: `${(x ?? 0) + 1} / span ${width || COLUMNS}`,
  gridRow: `${(y ?? index) + 1} / span ${height || 1}`,
});
