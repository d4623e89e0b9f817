import type { CSSProperties } from 'react';

/** An item's share of its row: a fixed part in per cent, or as many shares of the rest as it spans. */
export const calculateFlexibleSetupSheetWidth = ({
  widthRatio,
  colSpan,
}: {
  widthRatio?: number | null;
  colSpan?: number | null;
}): CSSProperties =>
  widthRatio ? { flex: `0 0 ${widthRatio}%` } : { flexGrow: colSpan || 1, flexShrink: colSpan || 1, flexBasis: 0 };
