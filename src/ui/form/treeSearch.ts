import { useMemo } from 'react';

/** An entry of a tree; a branch has `children`, and there may be none of them. */
export type Branch<T> = { label: string; children?: readonly T[] | null };
type Valued<T> = Branch<T> & { value: unknown };

/** What counts of a text. */
export const searchKey = (text: string) => text.replace(/\s+/g, '').toLowerCase();

function search<T extends Branch<T>>(tree: readonly T[], key: string): T[] {
  return tree.flatMap((item) => {
    const children = search(item.children ?? [], key);
    if (children.length) return [{ ...item, children }];
    return searchKey(item.label).includes(key) ? [item] : [];
  });
}

/** Each word stands anywhere on the way down to an item: "left camber" finds "aCamber" in "frontLeft". */
const searchPaths = <T extends Branch<T>>(tree: readonly T[], words: readonly string[], above = ''): T[] =>
  tree.flatMap((item) => {
    const path = `${above}.${searchKey(item.label)}`;
    if (!item.children) return words.every((word) => path.includes(word)) ? [item] : [];
    const children = searchPaths(item.children, words, path);
    return children.length ? [{ ...item, children }] : [];
  });

/** Blanks and capitals don't count; a branch that is found brings everything below it. */
export function useFilteredTreeNodeSearchResults<T extends Branch<T>>(
  tree: readonly T[],
  searchText: string,
  byPath = false,
) {
  return useMemo(() => {
    const key = searchKey(searchText);
    if (!key) return { userIsSearching: false, searchResultList: tree };
    const found = byPath ? searchPaths(tree, searchText.toLowerCase().trim().split(/\s+/)) : search(tree, key);
    return { userIsSearching: true, searchResultList: found };
  }, [tree, searchText, byPath]);
}

/** Every item, each before its children. */
export const flatten = <T extends Branch<T>>(tree: readonly T[]): T[] =>
  tree.flatMap((item) => [item, ...flatten(item.children ?? [])]);

/** The branches to show open: while searching, every branch of the result. */
export function useAllSearchResultNodesOpened<T extends Valued<T>>(
  userIsSearching: boolean,
  ownOpen: readonly T['value'][],
  searchResultList: readonly T[],
): readonly T['value'][] {
  return useMemo(
    () =>
      userIsSearching
        ? flatten(searchResultList)
            .filter((item) => item.children?.length)
            .map((item) => item.value)
        : ownOpen,
    [userIsSearching, ownOpen, searchResultList],
  );
}

export function useAllSearchResultNodesOpenedObj<T extends Valued<T>>(
  userIsSearching: boolean,
  ownOpen: readonly T['value'][],
  searchResultList: readonly T[],
): Record<string, true> {
  const open = useAllSearchResultNodesOpened(userIsSearching, ownOpen, searchResultList);
  return useMemo(() => Object.fromEntries(open.map((value) => [String(value), true as const])), [open]);
}
