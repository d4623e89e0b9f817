import { type CSSProperties, type ReactNode, useCallback, useMemo, useRef, useState } from 'react';
import { Virtuoso, type VirtuosoHandle } from 'react-virtuoso';
import { cn } from '../cn.ts';
import { type LucideIcon, Square, SquareCheck, SquareMinus } from '../icons.ts';
import { scrollParentOf } from '../scrollParentOf.ts';
import type { Branch } from './treeSearch.ts';
import type { SelectionState } from './treeSelection.ts';
import type { ListKeys, TreeRow, useTreeList } from './useTreeList.ts';

type TreeListProps<T extends Branch<T>> = {
  list: ReturnType<typeof useTreeList<T>>['list'];
  /** Given where nothing else can have the focus: the list then takes it. */
  keys?: ListKeys;
  /** name for assistive technology */
  label?: string;
  multiple?: boolean;
  /** Rows hold controls of their own, or branches: they are read as a tree. */
  isTree?: boolean;
  /** px */
  rowHeight: number;
  /** Long names take several lines, unless there are too many rows. */
  wraps?: boolean;
  /** in place of the rows */
  emptyText?: string;
  stateOf: (item: T) => SelectionState | undefined;
  onRowClick: (row: TreeRow<T>) => void;
  rowLook: (row: TreeRow<T>) => {
    /** px */
    indent: number;
    /** the item's own, which the row under the pointer or the keyboard doesn't show */
    colours?: CSSProperties;
    disabled?: boolean;
  };
  children: (row: TreeRow<T>, isActive: boolean) => ReactNode;
};

/** Several rows may mean the same: their value alone doesn't tell them apart. */
function keysOf<T extends Branch<T>>(rows: readonly TreeRow<T>[]) {
  const counts = new Map<unknown, number>();
  return rows.map(({ item }) => {
    const { value } = item as { value?: unknown };
    const count = counts.get(value) ?? 0;
    counts.set(value, count + 1);
    return `${value} ${count}`;
  });
}

/** Up to here all rows are drawn, and the list is as wide as the widest. */
const allDrawn = 100;

/** The rows of a select or a tree; a long list draws only what the scrolling element around it shows. */
export function TreeList<T extends Branch<T>>({
  list: { id, rows, active, setActive, scrollTo },
  keys,
  label,
  multiple,
  isTree,
  rowHeight,
  wraps,
  emptyText = 'No options',
  stateOf,
  onRowClick,
  rowLook,
  children,
}: TreeListProps<T>) {
  const isVirtual = rows.length > allDrawn;
  const growsRows = wraps && !isVirtual;
  const virtual = useRef<VirtuosoHandle>(null);
  const [scrollParent, setScrollParent] = useState<HTMLElement | 'window'>();
  const findScrollParent = useCallback((element: HTMLElement | null) => {
    if (element) setScrollParent(scrollParentOf(element) ?? 'window');
  }, []);
  scrollTo.current = (index) => {
    // The row itself knows of the search field that lies over the top of the list.
    const finish = () => document.getElementById(`${id}${index}`)?.scrollIntoView?.({ block: 'nearest' });
    if (isVirtual) virtual.current?.scrollIntoView({ index, done: finish });
    else finish();
  };

  const rowKeys = useMemo(() => keysOf(rows), [rows]);
  const drawRow = (index: number) => {
    const row = rows[index];
    const state = stateOf(row.item);
    const { indent, colours, disabled } = rowLook(row);
    const isActive = index === active;
    const semantics = {
      role: isTree ? 'treeitem' : 'option',
      'aria-selected': state === 'full',
      'aria-expanded': row.isOpen,
      'aria-disabled': disabled || undefined,
      ...(isTree && { 'aria-level': row.level + 1 }),
      ...(isTree && multiple && { 'aria-checked': state === 'partial' ? ('mixed' as const) : state === 'full' }),
      ...(isVirtual && { 'aria-setsize': rows.length, 'aria-posinset': index + 1 }),
    };
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: the role is among the semantics
      // biome-ignore lint/a11y/useKeyWithClickEvents: the keys are on the element that has the focus
      <div
        key={rowKeys[index]}
        {...semantics}
        id={`${id}${index}`}
        onMouseDown={(event) => event.preventDefault()}
        onPointerMove={() => isActive || setActive(index)}
        onClick={disabled ? undefined : () => onRowClick(row)}
        data-wraps={growsRows || undefined}
        style={{ [growsRows ? 'minHeight' : 'height']: rowHeight, paddingLeft: indent, ...(!isActive && colours) }}
        className={cn(
          'flex w-full scroll-mt-10 items-center gap-1.5 pr-2 whitespace-nowrap select-none',
          growsRows && 'py-0.5 leading-tight wrap-anywhere',
          state === 'full' && 'bg-accent-soft',
          disabled && 'opacity-50',
          isActive && 'bg-hover shadow-[inset_2px_0_var(--color-accent)]',
        )}
      >
        {children(row, isActive)}
      </div>
    );
  };

  if (!rows.length)
    return (
      <div id={id} className={cn(emptyText && 'px-3 py-1.5 text-muted')}>
        {emptyText}
      </div>
    );
  const semantics = {
    role: isTree ? 'tree' : 'listbox',
    'aria-label': label,
    'aria-multiselectable': multiple || undefined,
    ...(keys && { ...keys, 'aria-controls': undefined, tabIndex: 0 }),
  };
  return (
    <div
      ref={findScrollParent}
      id={id}
      {...semantics}
      className="min-w-full outline-none"
      style={
        isVirtual ? { minWidth: `${Math.min(60, Math.max(...rows.map((row) => row.item.label.length)))}ch` } : undefined
      }
    >
      {!isVirtual && rows.map((_, index) => drawRow(index))}
      {isVirtual && scrollParent && (
        <Virtuoso
          ref={virtual}
          customScrollParent={scrollParent === 'window' ? undefined : scrollParent}
          useWindowScroll={scrollParent === 'window'}
          totalCount={rows.length}
          fixedItemHeight={rowHeight}
          increaseViewportBy={200}
          initialItemCount={Math.min(rows.length, 40)}
          itemContent={drawRow}
        />
      )}
    </div>
  );
}

type FoldMarkProps = { level: number; isOpen?: boolean; openMark: LucideIcon; closedMark: LucideIcon };

/** Shows whether a branch is open; what lies in a branch leaves room for it, and so begins under the branch's name. */
export function FoldMark({ level, isOpen, openMark, closedMark }: FoldMarkProps) {
  const Glyph = isOpen ? openMark : closedMark;
  if (isOpen !== undefined) return <Glyph aria-hidden className="size-3.5 shrink-0 text-muted" />;
  return level > 0 && <span className="w-3.5 shrink-0 in-data-wraps:@max-[13rem]:w-0" />;
}

const marks = {
  none: { Glyph: Square, look: 'text-muted' },
  partial: { Glyph: SquareMinus, look: 'text-warning-line' },
  full: { Glyph: SquareCheck, look: 'text-accent' },
};

/** Shows how much of an item is selected; the row says the same to assistive technology. */
export function SelectionMark({ state = 'none', onClick }: { state?: SelectionState; onClick?: () => void }) {
  const { Glyph, look } = marks[state];
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Enter on the row does the same
    // biome-ignore lint/a11y/noStaticElementInteractions: a part of its row, which has the role
    <span
      data-testid="selection-mark"
      onClick={
        onClick &&
        ((event) => {
          event.stopPropagation();
          onClick();
        })
      }
      className={cn('grid shrink-0 place-items-center', onClick && 'cursor-pointer', look)}
    >
      <Glyph size={14} aria-hidden />
    </span>
  );
}
