/*
 * Lays out the whole sidebar: logo, badges and version warnings on top, a scrolling menu in the
 * middle, and the account entries and collapse button at the bottom. The collapsed state belongs
 * to the parent and is passed down to the parts, which choose their narrow form themselves. The
 * menu sections depend on whether the assistant answers. Effects here also connect the popup rows
 * with the pointer and with changes of the page.
 */
import { useEffect, useMemo } from 'react';
import { useLocation, useNavigationType } from 'react-router';
import { cn } from '../../ui/cn.ts';
import { ChevronLeft, ChevronRight } from '../../ui/icons.ts';
import { useAuth } from '../AuthContext.tsx';
import { hasRequiredRoles } from '../base/loginChecks.ts';
import { homeMenuEntry, menuSections } from '../menu.ts';
import { useShownSession } from '../pageSession.ts';
import { TarnholmLogo } from '../TarnholmLogo.tsx';
import { useAccountMenuSection } from '../useAccountMenuSection.ts';
import { VelmoraLogo } from '../VelmoraLogo.tsx';
import { closeWithPage, watchPointer } from './popupRows.ts';
import { SavingBadge } from './SavingBadge.tsx';
import { ServerBadge } from './ServerBadge.tsx';
import { SessionTimeRemaining, useShowsSessionTimeRemaining } from './SessionTimeRemaining.tsx';
import { SidebarItem } from './SidebarItem.tsx';
import { SidebarSection } from './SidebarSection.tsx';
import { TimingServiceSlot } from './TimingServiceSlot.tsx';
import { useAssistantAnswers } from './useAssistantAnswers.ts';
import { ApiVersionWarning, ClientVersionWarning } from './VersionWarning.tsx';

type SidebarProps = { collapsed: boolean; setCollapsed: (collapsed: boolean) => void };

export function Sidebar({ collapsed, setCollapsed }: SidebarProps) {
  // Only the menu in the middle waits for this; header and footer are drawn at once.
  const { isLoading } = useAuth();
  const assistantAnswers = useAssistantAnswers();
  // Built anew only when the answer of the assistant changes, so the sections keep their identity
  // over other renders.
  const sections = useMemo(() => menuSections(assistantAnswers), [assistantAnswers]);
  const { pathname } = useLocation();
  // POP stands for the browser's back and forward, and is also the type of the first page after
  // loading.
  const isBack = useNavigationType() === 'POP';
  // Runs once on mount. The function is passed directly, so whatever it returns serves as the
  // cleanup.
  useEffect(watchPointer, []);
  // Depends on the path alone: a change of only the query string or hash does not run it. isBack
  // is left out of the list on purpose of timing: it is read from the render in which the path
  // changed, and a new navigation type without a new path closes nothing.
  useEffect(() => closeWithPage(isBack), [pathname]);
  return (
    <>
      <header className="pb-2">
        <div className={cn('flex h-11 items-center px-3', collapsed && 'justify-center px-0')}>
          <VelmoraLogo collapsed={collapsed} classNames={collapsed ? 'size-[1rem]' : 'h-[1.5rem] w-[9rem]'} />
        </div>
        <Badges collapsed={collapsed} />
        <ApiVersionWarning collapsed={collapsed} />
        <ClientVersionWarning collapsed={collapsed} />
      </header>
      <div className="min-h-0 flex-1 overflow-x-hidden overflow-y-auto pb-2">
        {!isLoading && (
          <nav aria-label="Sidebar">
            <SidebarItem entry={homeMenuEntry} collapsed={collapsed} />
            {sections.map((section) => (
              <SidebarSection key={section.name} section={section} collapsed={collapsed} />
            ))}
          </nav>
        )}
      </div>
      <footer className={cn('border-t border-line px-3 pt-2 pb-1', collapsed && 'px-0')}>
        <TarnholmLogo
          collapsed={collapsed}
          classNames={collapsed ? 'mx-auto size-[1.5rem]' : 'h-[1.5rem] w-[6.5rem]'}
        />
        <Account collapsed={collapsed} />
        <SidebarCollapseButton collapsed={collapsed} setCollapsed={setCollapsed} />
      </footer>
    </>
  );
}

/**
 * The badges sit side by side and wrap, or stand in one column when collapsed.
 */
function Badges({ collapsed }: { collapsed: boolean }) {
  // May be missing, and is then passed on as an empty string, for which the time display shows its
  // "No session selected" icon.
  const sessionID = useShownSession();
  // Asked here rather than inside the display, so that while it is hidden neither its clock nor
  // its refresh runs.
  const showsTime = useShowsSessionTimeRemaining();
  return (
    <div className={cn('flex flex-wrap gap-1 px-3', collapsed && 'flex-col flex-nowrap items-center px-0')}>
      <TimingServiceSlot collapsed={collapsed} />
      {showsTime && <SessionTimeRemaining sessionID={sessionID ?? ''} collapsed={collapsed} />}
      <ServerBadge collapsed={collapsed} />
      <SavingBadge collapsed={collapsed} />
    </div>
  );
}

/**
 * Entries whose roles the person lacks are filtered out before drawing. baseURL is the key, so it
 * has to be unique among the account entries.
 */
function Account({ collapsed }: { collapsed: boolean }) {
  const { children } = useAccountMenuSection();
  return (
    <div className={cn('my-2 border border-line', collapsed && 'mx-1')}>
      {children
        .filter(({ restrictToRoles }) => hasRequiredRoles(restrictToRoles))
        .map((entry) => (
          <SidebarItem key={entry.baseURL} entry={entry} collapsed={collapsed} />
        ))}
    </div>
  );
}

/**
 * Holds no state: it asks the parent for the opposite of the current value. When collapsed the
 * word is gone, so the aria-label names the button instead; otherwise the visible text does.
 */
function SidebarCollapseButton({ collapsed, setCollapsed }: SidebarProps) {
  const Chevron = collapsed ? ChevronRight : ChevronLeft;
  return (
    <button
      type="button"
      aria-label={collapsed ? 'Expand' : undefined}
      onClick={() => setCollapsed(!collapsed)}
      className={cn('flex h-6 items-center gap-2 text-muted hover:text-strong', collapsed && 'mx-auto')}
    >
      <Chevron size={14} aria-hidden />
      {!collapsed && 'Collapse'}
    </button>
  );
}
