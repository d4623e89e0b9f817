import type { CSSProperties } from 'react';

/** Columns of the grid on which blocks stand. */
export const COLUMNS = 6;

export interface Placed {
  x?: number | null;
  y?: number | null;
  width?: number | null;
  height?: number | null;
}

/** Where a block stands. One without a width covers all columns, and one without a row has that of its place in the list. */
export const placeOf = ({ x, y, width, height }: Placed, index: number) => ({
  x: x ?? 0,
  y: y ?? index,
  width: width || COLUMNS,
  height: height || 1,
});

/** The same for an element in a CSS grid. */
export function blockPlace(block: Placed, index: number): CSSProperties {
  const { x, y, width, height } = placeOf(block, index);
  return { gridColumn: `${x + 1} / span ${width}`, gridRow: `${y + 1} / span ${height}` };
}
