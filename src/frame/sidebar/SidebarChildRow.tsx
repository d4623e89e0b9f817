/*
 * Draws a menu entry below its parent and, when it is open, its visible children by calling
 * itself. A closed entry with children offers them in a popup instead, so they appear in one of
 * the two places.
 */
import { Link, useLocation } from 'react-router';
import { cn } from '../../ui/cn.ts';
import { Play } from '../../ui/icons.ts';
import type { MenuEntry } from '../menu.ts';
import { useVisibleMenuEntries } from '../useVisibleMenuEntries.ts';
import { menuTarget } from './menuTarget.ts';
import { SidebarPopup } from './SidebarPopup.tsx';
import { useMenuEntryOpenState } from './useMenuEntryOpenState.ts';
import { usePopupRow } from './usePopupRow.ts';

/**
 * "nearest" leaves the scroll position alone if the row is already in view. Since the function
 * keeps its identity, React calls it when the row becomes the open page, not on each render; on
 * removal it gets null.
 */
export const bringIntoView = (node: HTMLElement | null) => node?.scrollIntoView({ block: 'nearest' });

type SidebarChildRowProps = { entry: MenuEntry; collapsed: boolean; isGrandchild?: boolean };

/** An entry below the open one it belongs to, and its own children once it is open itself. */
export function SidebarChildRow({ entry, collapsed, isGrandchild }: SidebarChildRowProps) {
  // An inactive entry is only dimmed and can still be followed.
  const { name, isactive } = entry;
  // Target for an entry that has none of its own: the link then leads to the current page.
  const here = useLocation();
  const { isOpen, isSelfOpen } = useMenuEntryOpenState(entry);
  const visible = useVisibleMenuEntries(entry.children);
  // Only visible children count, so an entry whose children are all hidden gets no popup.
  const hasPopup = visible.length > 0 && !isOpen;
  const { popup, row } = usePopupRow(hasPopup);
  return (
    <div {...row}>
      <Link
        to={menuTarget(entry, visible) || here}
        ref={isSelfOpen ? bringIntoView : undefined}
        aria-current={isSelfOpen ? 'page' : undefined}
        aria-haspopup={hasPopup ? 'menu' : undefined}
        aria-expanded={hasPopup ? !!popup : undefined}
        className={cn(
          'flex h-6 w-full items-center pl-9 outline-offset-[-2px] hover:bg-hover',
          isGrandchild && 'pl-14',
          !isactive && 'text-muted opacity-60',
          isSelfOpen && 'font-medium text-accent',
        )}
      >
        {isSelfOpen && <Play size={8} className="mr-1 -ml-3 fill-current" aria-hidden />}
        {name}
      </Link>
      {popup && <SidebarPopup entry={entry} {...popup} collapsed={collapsed} level="direct" />}
      {isOpen &&
        visible.map((child) => <SidebarChildRow key={child.name} entry={child} collapsed={collapsed} isGrandchild />)}
    </div>
  );
}
