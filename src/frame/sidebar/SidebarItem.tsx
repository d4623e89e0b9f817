/*
 * Draws one top-level row of the sidebar and decides where its children appear. The open state and
 * the visible children settle whether the row has a pop-up; usePopupRow then gives the pop-up's
 * data while it is open, and the handlers for the outer element. That element has to hold both the
 * head and the pop-up, because blur and the arrow keys are judged by what it contains. Head turns
 * the address from menuTarget into a link or a button.
 */
import type { ReactNode } from 'react';
import { Link } from 'react-router';
import { cn } from '../../ui/cn.ts';
import { ChevronRight } from '../../ui/icons.ts';
import type { MenuEntry } from '../menu.ts';
import { useVisibleMenuEntries } from '../useVisibleMenuEntries.ts';
import { menuTarget } from './menuTarget.ts';
import { OpenJobsBadge } from './OpenJobsBadge.tsx';
import { bringIntoView, SidebarChildRow } from './SidebarChildRow.tsx';
import { SidebarPopup } from './SidebarPopup.tsx';
import { useMenuEntryOpenState } from './useMenuEntryOpenState.ts';
import { usePopupRow } from './usePopupRow.ts';

type SidebarItemProps = { entry: MenuEntry; collapsed: boolean };

/** A top-level entry: open, its children stand below it; closed or collapsed, they show beside it. */
export function SidebarItem({ entry, collapsed }: SidebarItemProps) {
  const { name, icon: Icon, isactive, openChildrenWithHoverOnly, children = [] } = entry;
  const { isOpen } = useMenuEntryOpenState(entry);
  const visible = useVisibleMenuEntries(entry.children);
  // An open entry in the wide sidebar needs no pop-up, as its children already stand below it,
  // unless they show on hover only. Collapsed, even an entry without children gets one: its title
  // row is where the name can be read.
  const hasPopup = isactive && (openChildrenWithHoverOnly || collapsed || (visible.length > 0 && !isOpen));
  const { popup, row } = usePopupRow(hasPopup);
  // Sits on the icon when collapsed and after the name otherwise, so it is built once here and
  // placed in one of two spots.
  const badge = name === 'Jobs' && <OpenJobsBadge collapsed={collapsed} />;
  return (
    // Where it has children, the open one of them comes into view.
    <div ref={isOpen && !visible.length ? bringIntoView : undefined} className="relative" {...row}>
      {isOpen && <span className="absolute inset-y-0 left-0 w-1 bg-accent" />}
      <Head
        entry={entry}
        target={menuTarget(entry, visible)}
        hasPopup={hasPopup}
        expanded={!!popup}
        label={collapsed ? name : undefined}
        className={cn(
          'flex h-7 w-full items-center gap-2 px-3 text-left outline-offset-[-2px]',
          isactive ? 'hover:bg-hover' : 'cursor-default text-muted opacity-60',
          isOpen && 'font-semibold text-strong',
          collapsed && 'justify-center px-0',
        )}
      >
        <span className="relative">
          {Icon && <Icon size={16} className={cn('text-muted', isOpen && 'text-accent')} />}
          {collapsed && badge}
        </span>
        {!collapsed && (
          <>
            <span className="truncate">{name}</span>
            {badge}
            {isactive && children.length > 0 && (
              <ChevronRight size={12} className={cn('ml-auto text-muted', isOpen && 'invisible')} aria-hidden />
            )}
          </>
        )}
      </Head>
      {popup && <SidebarPopup entry={entry} {...popup} collapsed={collapsed} level="direct" />}
      {isOpen &&
        !collapsed &&
        !openChildrenWithHoverOnly &&
        visible.map((child) => <SidebarChildRow key={child.name} entry={child} collapsed={collapsed} />)}
    </div>
  );
}

type HeadProps = {
  entry: MenuEntry;
  /**
   * Empty where the entry leads nowhere, which makes Head fall back to a button that runs the
   * action.
   */
  target: string;
  hasPopup: boolean;
  /**
   * Speaks of the pop-up, not of children that stand below the entry.
   */
  expanded: boolean;
  /** in place of the text, where only the icon shows */
  label?: string;
  className: string;
  children: ReactNode;
};

/** A link where the entry leads somewhere, so that it also opens in a window of its own. */
function Head({ entry: { action, isactive }, target, hasPopup, expanded, label, children, className }: HeadProps) {
  const common = {
    className,
    'aria-label': label,
    'aria-haspopup': hasPopup ? ('menu' as const) : undefined,
    'aria-expanded': hasPopup ? expanded : undefined,
  };
  // An inactive entry becomes a button even if it has a target, since a link can't be disabled.
  if (isactive && target)
    return (
      <Link to={target} {...common}>
        {children}
      </Link>
    );
  return (
    <button type="button" disabled={!isactive} onClick={action} {...common}>
      {children}
    </button>
  );
}
