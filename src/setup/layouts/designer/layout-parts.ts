import { distinctIDs, newID } from '../../../ui/block-grid/part-ids.ts';
import type { LayoutBlock, LayoutGroup, LayoutItem, LayoutRow, LayoutTab } from '../../flex/layout-field.ts';

type Named = { _id?: string | null };

/** Every part can be told from all others, wherever the blocks come from. */
export function withIDs(blocks: readonly (object | null)[] | null | undefined): LayoutBlock[] {
  const idOf = distinctIDs();
  const each = <Part>(list: unknown, complete: (part: Part) => object): Part[] =>
    ((list as (Part | null)[] | null | undefined) ?? [])
      .filter((part) => part !== null)
      .map((part) => ({ ...part, ...complete(part) }));
  const identity = (part: Named) => ({ _id: idOf(part) });
  const completeRow = (row: LayoutRow) => ({ ...identity(row), items: each<LayoutItem>(row.items, identity) });
  const completeGroup = (group: LayoutGroup) => ({ ...identity(group), rows: each(group.rows, completeRow) });
  const completeTab = (tab: LayoutTab) => ({ groups: each(tab.groups, completeGroup) });
  return each<LayoutBlock>(blocks, (block) => ({ ...identity(block), tabs: each(block.tabs, completeTab) }));
}

// Made from what they say: the rest is left open, as the server stores it.
export const newItem = (item: Partial<LayoutItem> = { type: 'INPUT' }) => ({ _id: newID(), ...item }) as LayoutItem;

export const newRow = () =>
  ({ _id: newID(), items: [newItem({ type: 'LABEL', label: 'unnamed' }), newItem()] }) as LayoutRow;

export const newGroup = () => ({ _id: newID(), header: 'Group', rows: [newRow()] }) as LayoutGroup;

export const newTab = () => ({ title: 'Unnamed', type: 'CUSTOM', groups: [], rows: [] }) as unknown as LayoutTab;

export const newBlock = () => ({ _id: newID(), tabs: [newTab()] }) as unknown as LayoutBlock;

const lists = ['tabs', 'groups', 'rows', 'items'] as const;
type Part = Named & Partial<Record<(typeof lists)[number], readonly (Part | null)[] | null>>;

/**
 * The same with other parts in the place of the one with this id, wherever in it that stands: none takes it out, itself
 * with another adds that after it. What holds no such part stays the same object.
 */
export function replacePart<Whole extends object, Kind extends Named>(
  whole: Whole,
  id: string,
  replace: (part: Kind) => readonly Kind[],
): Whole {
  for (const name of lists) {
    const list = (whole as Part)[name];
    const next = list?.flatMap((part): readonly (Part | null)[] => {
      if (part?._id === id) return replace(part as Kind) as readonly Part[];
      return [part && replacePart(part, id, replace)];
    });
    if (next && (next.length !== list?.length || next.some((part, index) => part !== list[index])))
      return { ...whole, [name]: next };
  }
  return whole;
}

export const changePart = <Whole extends object, Kind extends Named>(
  whole: Whole,
  id: string,
  change: Partial<Kind>,
): Whole => replacePart<Whole, Kind>(whole, id, (part) => [{ ...part, ...change }]);

/** Is it as it came? */
export const isUntouched = ({ items }: LayoutRow) =>
  items?.length === 2 && items[0]?.label === 'unnamed' && items[1]?.type === 'INPUT' && !items[1].fieldKey;

/** The keys of all fields of these blocks. */
export const keysIn = (blocks: readonly LayoutBlock[]) =>
  new Set(
    blocks
      .flatMap(({ tabs }) => tabs ?? [])
      .flatMap((tab) => tab?.groups ?? [])
      .flatMap((group) => (group ? itemsOf(group) : []))
      .flatMap(({ fieldKey }) => fieldKey ?? []),
  );

/** Every item of a group, in reading order. */
export const itemsOf = ({ rows }: LayoutGroup): LayoutItem[] =>
  (rows ?? []).flatMap((row) => row?.items ?? []).filter((item) => item !== null);
