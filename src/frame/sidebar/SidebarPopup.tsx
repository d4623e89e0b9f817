/*
 * Shows an entry's children in a panel beside its row, and their children in a further panel
 * beside that. SidebarPopup and SidebarPopupRow call each other: a row that has visible children
 * registers through usePopupRow and renders the next panel inside its own element. This nesting
 * matters, because the key handlers and the shared list of open rows both rely on an inner panel
 * standing within its outer row. Choosing a row closes all panels, then navigates or runs the
 * action.
 */
import { type KeyboardEvent, useEffect, useLayoutEffect, useRef } from 'react';
import { useNavigate } from 'react-router';
import { cn } from '../../ui/cn.ts';
import { popup } from '../../ui/FloatingPopup.tsx';
import { ChevronRight } from '../../ui/icons.ts';
import type { MenuEntry } from '../menu.ts';
import { useVisibleMenuEntries } from '../useVisibleMenuEntries.ts';
import { menuTarget } from './menuTarget.ts';
import { closeAll } from './popupRows.ts';
import { useMenuEntryOpenState } from './useMenuEntryOpenState.ts';
import { usePopupRow } from './usePopupRow.ts';

/**
 * Goes with the panel's width of 14rem, so that neighbours overlap and leave no gap: expanded, the
 * first panel spans 13 to 27rem and the second begins at 26.5rem; collapsed, 1.75 to 15.75rem and
 * 15.5rem.
 */
const lefts = {
  direct: { expanded: '13rem', collapsed: '1.75rem' },
  sub: { expanded: '26.5rem', collapsed: '15.5rem' },
};

type SidebarPopupProps = {
  entry: MenuEntry;
  /** of the row that opened it, from the top of the window */
  top: number;
  collapsed: boolean;
  level: 'direct' | 'sub';
  /** opened by a key: the first row takes the focus */
  byKey: boolean;
};

function moveFocus(event: KeyboardEvent<HTMLElement>) {
  // Other keys pass on untouched, so the row's own handler still gets left, right and Escape.
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
  if (!step) return;
  // Direct rows only: the buttons of a panel nested in one of them are left out.
  const rows = [...event.currentTarget.querySelectorAll<HTMLElement>(':scope > div > button')];
  const at = rows.findIndex((row) => row.parentElement?.contains(event.target as Node));
  // Wraps at both ends. With three rows, down from the last gives 3 % 3 = 0, and up from the first
  // gives -1, which at() reads as the last.
  rows.at((at + step) % rows.length)?.focus();
  event.preventDefault();
  // A nested panel lies inside a row of the outer one, whose handler would otherwise move the
  // focus as well.
  event.stopPropagation();
}

/** The children of an entry beside it. */
export function SidebarPopup({ entry, top, collapsed, level, byKey }: SidebarPopupProps) {
  const { name, children = [] } = entry;
  const visible = useVisibleMenuEntries(children);
  const panel = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (byKey) panel.current?.querySelector('button')?.focus();
  }, [byKey]);
  // Beside its row, and higher only as far as the window needs: so it always touches the row.
  useLayoutEffect(() => {
    // Runs after every render, as the height changes with the rows. With top 700, a window of 800
    // and a panel of 150, it is placed at 650.
    if (panel.current) panel.current.style.top = `${Math.min(top, window.innerHeight - panel.current.offsetHeight)}px`;
  });

  // Collapsed, the sidebar shows just the icon, so the first panel begins with the entry itself as
  // a row that can be chosen.
  const hasTitle = collapsed && level === 'direct';
  if (visible.length === 0 && !hasTitle) return null;
  return (
    <div
      ref={panel}
      role="menu"
      tabIndex={-1}
      aria-label={name}
      onKeyDown={moveFocus}
      className={cn(popup, 'fixed z-20 w-[14rem]')}
      style={{ left: lefts[level][collapsed ? 'collapsed' : 'expanded'] }}
    >
      {hasTitle && (
        <SidebarPopupRow
          entry={{ ...entry, children: undefined }}
          collapsed={collapsed}
          className={cn('font-semibold text-strong', children.length > 0 && 'border-b border-line-soft')}
        />
      )}
      {visible.map((child) => (
        <SidebarPopupRow key={child.name} entry={child} collapsed={collapsed} />
      ))}
    </div>
  );
}

type SidebarPopupRowProps = { entry: MenuEntry; collapsed: boolean; className?: string };

function SidebarPopupRow({ entry, collapsed, className }: SidebarPopupRowProps) {
  const { name, action, isactive } = entry;
  const navigate = useNavigate();
  // Marks the row for its own screen alone; a row whose child is open stays plain, unlike a
  // top-level entry.
  const { isSelfOpen } = useMenuEntryOpenState(entry);
  const visible = useVisibleMenuEntries(entry.children);
  const hasChildren = visible.length > 0;
  const { popup, row } = usePopupRow(hasChildren);

  function choose() {
    closeAll();
    const target = menuTarget(entry, visible);
    if (target) navigate(target);
    else action?.();
  }
  return (
    <div {...row}>
      <button
        type="button"
        role="menuitem"
        tabIndex={-1}
        disabled={!isactive}
        aria-haspopup={hasChildren ? 'menu' : undefined}
        aria-expanded={hasChildren ? !!popup : undefined}
        onClick={choose}
        className={cn(
          'flex h-7 w-full items-center justify-between px-3 text-left outline-offset-[-2px] enabled:hover:bg-hover disabled:text-muted disabled:opacity-60',
          isSelfOpen && 'font-semibold text-accent',
          className,
        )}
      >
        {name}
        {hasChildren && <ChevronRight size={12} className="text-muted" aria-hidden />}
      </button>
      {popup && <SidebarPopup entry={entry} {...popup} collapsed={collapsed} level="sub" />}
    </div>
  );
}
