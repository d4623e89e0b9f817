/** Every entry of a list as `change` gives it back; the list itself if none has changed. */
export function replaced<Item>(list: readonly Item[], change: (item: Item) => Item): readonly Item[] {
  const next = list.map(change);
  return next.some((item, index) => item !== list[index]) ? next : list;
}
