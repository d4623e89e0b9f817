import type { ColDef, ColGroupDef, ColumnState } from 'ag-grid-community';

export interface ColumnLayoutEntry {
  colId: string;
  hide: boolean;
  pinned: 'left' | 'right' | null;
}

/** Every column of a grid, in the order in which they stand. */
export type ColumnLayout = readonly ColumnLayoutEntry[];

/** The columns that a screen adds to a grid: one entry stands for all of them. */
export interface PageColumnGroup {
  id: string;
  colIds: ReadonlySet<string>;
}

export type Columns<Row> = readonly (ColDef<Row> | ColGroupDef<Row>)[];

// biome-ignore lint/suspicious/noExplicitAny: what a row holds doesn't matter here
type Definitions = Columns<any>;

const pinOf = (pinned: ColDef['pinned']): ColumnLayoutEntry['pinned'] =>
  pinned === true || pinned === 'left' ? 'left' : pinned === 'right' ? 'right' : null;

/** All columns, those in groups too. */
export const leafColumns = <Row>(definitions: Columns<Row>): (ColDef<Row> & { colId: string })[] =>
  definitions.flatMap((column) => {
    if ('children' in column) return leafColumns(column.children);
    const colId = column.colId ?? column.field;
    return colId ? [{ ...column, colId }] : [];
  });

export const defaultLayoutOf = (definitions: Definitions): ColumnLayoutEntry[] =>
  leafColumns(definitions).map(({ colId, initialHide, initialPinned }) => ({
    colId,
    hide: !!initialHide,
    pinned: pinOf(initialPinned),
  }));

export const withDefaultVisibility = <Definition extends Definitions[number]>(
  definitions: readonly Definition[],
  visible: ReadonlySet<string>,
): Definition[] =>
  definitions.map((column) =>
    'children' in column
      ? { ...column, children: withDefaultVisibility(column.children, visible) }
      : { ...column, initialHide: !visible.has(leafColumns([column])[0]?.colId) },
  );

export const headerNamesOf = (definitions: Definitions): Record<string, string> =>
  Object.fromEntries(leafColumns(definitions).map(({ colId, headerName }) => [colId, headerName || colId]));

const regions = ['left', null, 'right'] as const;
const regionOf = ({ pinned }: Pick<ColumnLayoutEntry, 'pinned'>) => regions.indexOf(pinned);

export const sortLayoutByPin = <Entry extends ColumnLayoutEntry>(layout: readonly Entry[]): Entry[] =>
  layout.toSorted((a, b) => regionOf(a) - regionOf(b));

export const layoutFromColumnState = (state: readonly ColumnState[]): ColumnLayoutEntry[] =>
  sortLayoutByPin(state.map(({ colId, hide, pinned }) => ({ colId, hide: !!hide, pinned: pinOf(pinned) })));

/** One entry in place of the group's columns. It is hidden when all of them are. */
export function collapseLayoutColumns(
  layout: ColumnLayout,
  colIds: ReadonlySet<string>,
  groupID: string,
): ColumnLayoutEntry[] {
  const members = layout.filter(({ colId }) => colIds.has(colId));
  if (!members.length) return [...layout];
  const group = { colId: groupID, hide: members.every(({ hide }) => hide), pinned: members[0].pinned };
  return layout.flatMap((entry) => (entry === members[0] ? [group] : colIds.has(entry.colId) ? [] : [entry]));
}

/** The group's columns in place of its entry. What was changed there holds for all, else each stays as it was. */
export function expandLayoutColumns(
  layout: ColumnLayout,
  fullLayout: ColumnLayout,
  colIds: ReadonlySet<string>,
  groupID: string,
): ColumnLayoutEntry[] {
  const before = collapseLayoutColumns(fullLayout, colIds, groupID).find(({ colId }) => colId === groupID);
  return layout.flatMap((entry) => {
    if (entry.colId !== groupID) return [entry];
    return fullLayout
      .filter(({ colId }) => colIds.has(colId))
      .map((member) => ({
        colId: member.colId,
        hide: entry.hide === before?.hide ? member.hide : entry.hide,
        pinned: entry.pinned === before?.pinned ? member.pinned : entry.pinned,
      }));
  });
}

/** What the person has saved, with the columns that have come since beside their neighbours. */
export function mergeSavedLayout(defaults: ColumnLayout, saved?: ColumnLayout | null): ColumnLayoutEntry[] {
  if (!saved?.length) return [...defaults];
  const known = new Set(defaults.map(({ colId }) => colId));
  const merged = saved.filter(({ colId }) => known.has(colId));
  const kept = new Set(merged.map(({ colId }) => colId));
  defaults.forEach((entry, index) => {
    if (kept.has(entry.colId)) return;
    const place = merged.findIndex(({ colId }) => colId === defaults[index - 1]?.colId);
    merged.splice(place + 1, 0, entry);
  });
  return sortLayoutByPin(merged);
}

export function mergeGroupedLayout(
  defaults: ColumnLayout,
  saved: ColumnLayout | null | undefined,
  { id, colIds }: PageColumnGroup,
): ColumnLayoutEntry[] {
  const merged = mergeSavedLayout(collapseLayoutColumns(defaults, colIds, id), saved);
  return sortLayoutByPin(expandLayoutColumns(merged, defaults, colIds, id));
}

/** A column that is dropped among the pinned ones is pinned like them. */
export function moveLayoutColumn<Entry extends ColumnLayoutEntry>(
  layout: readonly Entry[],
  colId: string,
  index: number,
): Entry[] {
  const moved = layout.find((entry) => entry.colId === colId);
  if (!moved) return [...layout];
  const others = layout.filter((entry) => entry !== moved);
  const before = others[index - 1]?.pinned ?? (index > 0 ? null : 'left');
  const after = index < others.length ? others[index].pinned : 'right';
  const region = regionOf(moved);
  const pinned =
    region < regionOf({ pinned: before }) ? before : region > regionOf({ pinned: after }) ? after : moved.pinned;
  return others.toSpliced(index, 0, { ...moved, pinned });
}
