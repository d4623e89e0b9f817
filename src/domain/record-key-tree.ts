/*
 * Walks a record recursively and gives a tree of its keys, each entry holding the dotted path to
 * its value. The shared walker filters, joins paths and sorts one level, and a callback decides
 * what stands beneath an object, which is where the two builders differ. Prefixes can be added to
 * a finished tree afterwards.
 */
import type { TreeEntry } from './reading-positions.ts';

/**
 * Compares lower-cased text, not numbers, so index 10 comes before 2.
 */
const byLabel = (a: TreeEntry, b: TreeEntry) => {
  const [first, second] = [a.label.toLowerCase(), b.label.toLowerCase()];
  return first < second ? -1 : first > second ? 1 : 0;
};

/**
 * Its result is used as it comes: channels under data keep their order, while deeper levels are
 * sorted by their own walk.
 */
type ChildrenOf = (key: string, value: object, path: string) => TreeEntry[];

function treeOf(record: object | null | undefined, prefix: string, without: readonly string[], childrenOf: ChildrenOf) {
  return Object.entries(record ?? {})
    .filter(([key]) => !without.includes(key))
    .map(([label, value]): TreeEntry => {
      const path = prefix ? `${prefix}.${label}` : label;
      // The check for null is needed because typeof null is 'object' too.
      return typeof value === 'object' && value !== null
        ? { label, value: path, children: childrenOf(label, value, path) }
        : { label, value: path };
    })
    .sort(byLabel);
}

/** The paths to all values of a record, at every depth without the given keys. */
export const buildKeyTree = (
  record: object | null | undefined,
  prefix = '',
  without: readonly string[] = [],
): TreeEntry[] => treeOf(record, prefix, without, (_, value, path) => buildKeyTree(value, path, without));

/** The same of simulation results, whose data channels stand under their own names. */
export const buildSimResultKeyTree = (
  record: object | null | undefined,
  prefix = '',
  without: readonly string[] = [],
): TreeEntry[] =>
  treeOf(record, prefix, without, (key, value, path) =>
    key === 'data'
      ? Object.values(value as Record<string, { channelName?: string | null } | null>).flatMap((channel) =>
          channel?.channelName ? [{ label: channel.channelName, value: channel.channelName }] : [],
        )
      : buildSimResultKeyTree(value, path, without),
  );

/**
 * The prefix includes its dot, so runSheetX.a still gets one. Each entry is tested by itself,
 * whatever its parent begins with.
 */
const withPrefix =
  (prefix: string) =>
  (tree: readonly TreeEntry[]): TreeEntry[] =>
    tree.map(({ children, label, value }) => ({
      label,
      value: value.startsWith(prefix) ? value : prefix + value,
      ...(children && { children: withPrefix(prefix)(children) }),
    }));

export const prefixRunSheetKeys = withPrefix('runSheet.');
export const prefixSetupKeys = withPrefix('setup.');
