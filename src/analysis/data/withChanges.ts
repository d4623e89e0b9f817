/** Every entry of a map as `change` gives it back. A map in which none has changed stays the same object. */
export function withChanges<Entry>(
  map: Readonly<Record<string, Entry>>,
  change: (entry: Entry, key: string) => Entry,
): Readonly<Record<string, Entry>> {
  let next: Record<string, Entry> | undefined;
  for (const key of Object.keys(map)) {
    const entry = change(map[key], key);
    if (entry === map[key]) continue;
    next ??= { ...map };
    next[key] = entry;
  }
  return next ?? map;
}
