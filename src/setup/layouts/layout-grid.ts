import type { CSSProperties } from 'react';

/** Columns of the grid on which a layout's blocks stand. */
export const COLUMNS = 6;

interface Placed {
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

/** An item's share of its row: a fixed part in per cent, or as many shares of the rest as it spans. */
export const calculateFlexibleSetupSheetWidth = ({
  widthRatio,
  colSpan,
}: {
  widthRatio?: number | null;
  colSpan?: number | null;
}): CSSProperties =>
  widthRatio ? { flex: `0 0 ${widthRatio}%` } : { flexGrow: colSpan || 1, flexShrink: colSpan || 1, flexBasis: 0 };
