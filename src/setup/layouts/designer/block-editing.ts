/*
 * Holds a block while it is edited, together with the open tab and the selected part, in one state
 * object so that they change in a single step. Parts are found by their IDs, and changes build new
 * objects and leave the stored block untouched. The functions in `edit` work only through state
 * updaters, while `goOn` and `row` are made anew on each render because they read the current
 * state.
 */
import { useMemo, useState } from 'react';
import { notNullish } from '../../../domain/guards.ts';
import type { LayoutBlock, LayoutGroup, LayoutItem, LayoutRow } from '../../flex/layout-field.ts';
import { changePart, itemsOf, newGroup, newItem, newRow, replacePart } from './layout-parts.ts';

/** What is being edited: the tab that is open, or a part in it. */
export type Selected = { kind: 'tab' } | { kind: 'group' | 'item'; id: string } | undefined;

export type BlockEditing = ReturnType<typeof useBlockEditing>['edit'];

/**
 * An absent or empty ID matches nothing. Without the first check, `undefined` would match every
 * part that has no ID.
 */
const isIn = (id: string | undefined) => (part: { _id?: string | null } | null) => !!id && part?._id === id;
const idOf = ({ _id }: { _id?: string | null }) => _id ?? '';

/** The groups of a tab without what a stored list may have lost. */
export const groupsOf = (block: LayoutBlock, tabIndex: number) =>
  (block.tabs?.[tabIndex]?.groups ?? []).filter(notNullish);

/** A block while it is edited. `edit` stays the same, so that only the row that changes is drawn again. */
export function useBlockEditing(stored: LayoutBlock) {
  const [{ block, tabIndex, selected }, setState] = useState({
    block: stored,
    tabIndex: 0,
    selected: { kind: 'tab' } as Selected,
  });

  // The empty dependency list is right only as long as nothing in here reads `block`, `tabIndex`
  // or `selected` from the render. What is needed of them has to come from the updater's argument,
  // or it would stay at its first value.
  const edit = useMemo(() => {
    // The selection is wrapped so that two cases can be told apart: without the argument it stays
    // as it is, and `{ now: undefined }` clears it.
    const change = (next: (block: LayoutBlock) => LayoutBlock, selected?: { now: Selected }) =>
      setState((state) => ({
        ...state,
        block: next(state.block),
        selected: selected ? selected.now : state.selected,
      }));
    const selectItem = (item?: LayoutItem | null) => ({
      now: item ? { kind: 'item' as const, id: idOf(item) } : undefined,
    });
    const addRow = (groupID: string, after?: string) => {
      // Made outside the updater, which React may run twice. That way the row put into the block
      // and the item that gets selected carry the same IDs.
      const row = newRow();
      change(
        (block) =>
          replacePart<LayoutBlock, LayoutGroup>(block, groupID, (group) => {
            const rows = [...(group.rows ?? [])];
            // `after` may be the ID of a row or of an item in it. With rows A, B and C and an item
            // of B, `place` is 1 and the new row goes in at 2, between B and C. If nothing
            // matches, it goes to the end.
            const place = rows.findIndex((other) => isIn(after)(other) || other?.items?.some(isIn(after)));
            rows.splice(place < 0 ? rows.length : place + 1, 0, row);
            return [{ ...group, rows }];
          }),
        selectItem(row.items?.[0]),
      );
    };
    const addGroup = () => {
      const group = newGroup();
      setState(({ block, tabIndex }) => ({
        tabIndex,
        selected: { kind: 'group', id: idOf(group) },
        block: {
          ...block,
          tabs: (block.tabs ?? []).map((tab, index) =>
            index === tabIndex && tab ? { ...tab, groups: [...(tab.groups ?? []), group] } : tab,
          ),
        },
      }));
    };
    return {
      change,
      addRow,
      addGroup,
      select: (selected: Selected) => setState((state) => ({ ...state, selected })),
      // The selection goes back to the tab, since a part selected before belongs to the tab that
      // was left.
      openTab: (tabIndex: number) => setState((state) => ({ ...state, tabIndex, selected: { kind: 'tab' } })),
      addItem: (rowID: string) => {
        const item = newItem();
        change(
          (block) =>
            replacePart<LayoutBlock, LayoutRow>(block, rowID, (row) => [
              { ...row, items: [...(row.items ?? []), item] },
            ]),
          selectItem(item),
        );
      },
      changePart: <Part extends object>(id: string, values: Partial<Part>) =>
        change((block) => changePart(block, id, values)),
      // An empty list in place of the part removes it. The selection is cleared whichever part was
      // selected.
      remove: (id: string) => change((block) => replacePart(block, id, () => []), { now: undefined }),
      /** −1 moves a row up, 1 down. */
      moveRow: (groupID: string, rowID: string, by: -1 | 1) =>
        change((block) =>
          replacePart<LayoutBlock, LayoutGroup>(block, groupID, (group) => {
            const rows = [...(group.rows ?? [])];
            const from = rows.findIndex(isIn(rowID));
            const to = from + by;
            // A row that is not found or would leave the list changes nothing: moving the first
            // row up gives `to` = −1, and the group is returned as it was.
            if (from < 0 || to < 0 || to >= rows.length) return [group];
            [rows[from], rows[to]] = [rows[to], rows[from]];
            return [{ ...group, rows }];
          }),
        ),
    };
  }, []);

  /** To what comes next in reading order; behind the last item of a group begins a new row. */
  function goOn() {
    // With the tab selected this starts at its first group, otherwise at the group that is
    // selected or holds the selected item. If there is none, a new group is added.
    const groups = groupsOf(block, tabIndex);
    const id = selected && 'id' in selected ? selected.id : undefined;
    const group =
      selected?.kind === 'tab' ? groups[0] : groups.find((one) => isIn(id)(one) || itemsOf(one).some(isIn(id)));
    if (!group) return edit.addGroup();
    const items = itemsOf(group);
    // If the tab or a group is selected, no item matches, so −1 + 1 gives 0 and the first item
    // comes next. Behind the last item the index is past the end and a row is added at the end of
    // the group.
    const next = items[items.findIndex(isIn(id)) + 1];
    if (next) edit.select({ kind: 'item', id: idOf(next) });
    else edit.addRow(idOf(group));
  }

  // The row that holds the selected item; it is undefined while a tab, a group or nothing is
  // selected.
  const row = groupsOf(block, tabIndex)
    .flatMap(({ rows }) => rows ?? [])
    .find((row) => selected?.kind === 'item' && row?.items?.some(isIn(selected.id)));

  return { block, tabIndex, selected, row: row ?? undefined, edit, goOn };
}
