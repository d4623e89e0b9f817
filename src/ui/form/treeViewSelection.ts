import { flatten } from './treeSearch.ts';
import { leavesOf } from './treeSelection.ts';

export type TreeViewItemData = {
  label: string;
  /** unique in the tree */
  value: string;
  /** only on a branch */
  children?: readonly TreeViewItemData[] | null;
  disabled?: boolean;
};

/** A chosen item, or a free text with label and value alike; entries are compared by value. */
export type SelectedEntry = { label: string; value: string };

/** The items that stand for the selected part of a tree: a branch with all its children selected is one of them. */
function standingItems(item: TreeViewItemData, selected: ReadonlySet<string>): TreeViewItemData[] {
  if (selected.has(item.value)) return [item];
  const children = item.children ?? [];
  const parts = children.map((child) => standingItems(child, selected));
  const isFull = children.length > 0 && parts.every(([first, second], i) => first === children[i] && !second);
  return isFull ? [item] : parts.flat();
}

/** The entries that the pills show; with `keepFreeText` also, and first, those that are no items of the tree. */
export function findAllSelectedNodes(
  tree: readonly TreeViewItemData[],
  selection: readonly SelectedEntry[],
  keepFreeText = false,
): SelectedEntry[] {
  const selected = new Set(selection.map((entry) => entry.value));
  const shown = new Map<string, SelectedEntry>();
  if (keepFreeText) {
    const known = new Set(flatten(tree).map((item) => item.value));
    for (const { label, value } of selection)
      if (!known.has(value) && (!label || label === value)) shown.set(value, { label: value, value });
  }
  for (const item of tree.flatMap((top) => standingItems(top, selected)))
    if (!shown.has(item.value)) shown.set(item.value, item);
  shown.delete('');
  return [...shown.values()];
}

/** The labels from the top level down to the item with a value. */
export function labelPath(tree: readonly TreeViewItemData[], value: string): string[] | undefined {
  for (const item of tree) {
    if (item.value === value) return [item.label];
    const below = labelPath(item.children ?? [], value);
    if (below) return [item.label, ...below];
  }
}

export function withoutLeavesOf(item: TreeViewItemData | SelectedEntry, selection: readonly SelectedEntry[]) {
  const gone = new Set(leavesOf<TreeViewItemData>(item).map((leaf) => leaf.value)).add(item.value);
  return selection.filter((entry) => !gone.has(entry.value));
}

export function withLeavesOf(item: TreeViewItemData, selection: readonly SelectedEntry[]): SelectedEntry[] {
  const selected = new Set(selection.map((entry) => entry.value));
  return [...selection, ...leavesOf(item).filter((leaf) => !selected.has(leaf.value))];
}
