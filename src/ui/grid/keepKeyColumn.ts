import type { ColDef, ColGroupDef, Column, GridApi } from 'ag-grid-community';

/** What the library gives a column that says nothing of its width. */
const USUAL = 200;
/** The part of a grid that its first column may take while it stays in sight. */
const SHARE = 0.4;

interface Size {
  flex: number | null;
  width: number;
}

/** How wide a column was before it had to make room, and the width that it got then. */
const narrowed = new WeakMap<Column, Size & { given: number }>();

/** The context of a column that isn't pinned by its screen. */
const forRoom = 'pinned for want of room';

const sum = (widths: readonly number[]) => widths.reduce((all, width) => all + width, 0);

/** Pins the first column of a grid that is to open in so little room: later that would draw all its rows again. */
export function pinKeyColumn<Definition extends ColDef | ColGroupDef>(
  columns: Definition[] | undefined,
  room: number,
): Definition[] | undefined {
  const [key, ...others] = columns ?? [];
  if (!key || !room || 'children' in key || 'pinned' in key || 'initialPinned' in key) return columns;
  const widthOf = (column: ColDef | ColGroupDef): number => {
    if ('children' in column) return sum(column.children.map(widthOf));
    const { hide, initialHide, flex, minWidth = 0, width, initialWidth } = column as ColDef;
    return hide || initialHide ? 0 : flex ? minWidth : (width ?? initialWidth ?? USUAL);
  };
  const isTooWide = sum([key, ...others].map(widthOf)) > room;
  return isTooWide ? [{ ...key, initialPinned: 'left', context: forRoom }, ...others] : columns;
}

/**
 * While the columns need more room than there is, the first one, which tells which row it is, stays in sight, and leaves
 * some for the others.
 */
export function keepKeyColumn(api: GridApi, room: number) {
  const [key, ...others] = api.getAllDisplayedColumns();
  if (!key || !room) return;
  const { pinned, initialPinned, context } = key.getColDef();
  if (pinned || (initialPinned && context !== forRoom)) return;

  const least = key.getMinWidth();
  const before = narrowed.get(key);
  // A person may have given it another width since.
  const size: Size =
    before?.given === key.getActualWidth() ? before : { flex: key.getFlex(), width: key.getActualWidth() };
  const needed = others.map((column) => (column.getFlex() ? column.getMinWidth() : column.getActualWidth()));
  const colId = key.getColId();
  if (sum(needed) + (size.flex ? least : size.width) > room) {
    const given = Math.max(least, size.flex ? 0 : Math.min(size.width, Math.round(room * SHARE)));
    if (key.isPinnedLeft() && key.getActualWidth() === given) return;
    narrowed.set(key, { ...size, given });
    api.applyColumnState({ state: [{ colId, pinned: 'left', width: given }] });
  } else if (key.isPinned()) {
    narrowed.delete(key);
    api.applyColumnState({ state: [{ colId, pinned: null }] });
    // In one step with the above it would get its share of the room only when that changes again.
    api.applyColumnState({ state: [{ colId, ...(size.flex ? { flex: size.flex } : { width: size.width }) }] });
  }
}
