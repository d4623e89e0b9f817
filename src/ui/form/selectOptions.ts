import { onceFor } from '../../domain/onceFor.ts';
import type { LucideIcon } from '../icons.ts';
import { leavesOf, type SelectionState } from './treeSelection.ts';

export type SelectOption<V = string> = {
  label: string;
  /** unique among the options of all levels */
  value: V;
  /** options one level deeper */
  children?: SelectOption<V>[];
  backgroundColor?: string | null;
  color?: string | null;
  actions?: { icon: LucideIcon; toolTip: string; handlerFunction: () => void }[];
};

export type DisplayRules = {
  /** what happens to values that are no option's */
  valuesNotInOptions?: 'remove' | 'show-value-as-label';
  selectionDisplayLabel?: 'selecteds' | 'selecteds-and-ancestors';
  /** null is a valid value, called "NONE" or by the given label */
  nullable?: boolean | { label: string };
};

/** One badge, or the text of a single choice, with the values that go when it is removed. */
export type ShownEntry<V> = { label: string; backgroundColor?: string | null; color?: string | null; values: V[] };

export type OptionIndex<V> = ReadonlyMap<V, { option: SelectOption<V>; path: string[] }>;

const makeIndex = onceFor((options: readonly SelectOption<unknown>[]): OptionIndex<unknown> => {
  const index = new Map<unknown, { option: SelectOption<unknown>; path: string[] }>();
  const add = (option: SelectOption<unknown>, above: string[]) => {
    const path = [...above, option.label];
    index.set(option.value, { option, path });
    for (const child of option.children ?? []) add(child, path);
  };
  for (const option of options) add(option, []);
  return index;
});

/**
 * The options of every level by value, each with the labels from the top level down to it. A hundred selects of a form may
 * offer the same thousands of them.
 */
export const indexOptions = <V>(options: readonly SelectOption<V>[]) =>
  makeIndex(options as readonly SelectOption<unknown>[]) as OptionIndex<V>;

export const nullLabel = (nullable: DisplayRules['nullable']) =>
  typeof nullable === 'object' ? nullable.label : 'NONE';

/** What the closed select shows for a value; nothing for one that it doesn't know. */
export function shownEntry<V>(value: V, index: OptionIndex<V>, rules: DisplayRules): ShownEntry<V> | undefined {
  const known = index.get(value);
  if (known) {
    const { label, backgroundColor, color } = known.option;
    const isPath = rules.selectionDisplayLabel === 'selecteds-and-ancestors';
    return { label: isPath ? known.path.join('.') : label, backgroundColor, color, values: [value] };
  }
  if (value === null) return { label: nullLabel(rules.nullable), values: [value] };
  if (rules.valuesNotInOptions === 'show-value-as-label' && value) return { label: String(value), values: [value] };
}

/** The outermost branches whose leaves are all selected, by the value of each of their leaves. */
export function fullBranches<V>(options: readonly SelectOption<V>[], states: ReadonlyMap<V, SelectionState>) {
  const branches = new Map<V, SelectOption<V>>();
  const visit = (option: SelectOption<V>) => {
    if (!option.children?.length) return;
    if (states.get(option.value) !== 'full') option.children.forEach(visit);
    else for (const leaf of leavesOf(option)) branches.set(leaf.value, option);
  };
  options.forEach(visit);
  return branches;
}
