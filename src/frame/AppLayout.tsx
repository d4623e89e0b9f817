import type { ReactNode } from 'react';
import { goBeside } from '../ui/besideField.ts';
import { cn } from '../ui/cn.ts';
import { AppErrorBoundary } from './AppErrorBoundary.tsx';
import { useAuth } from './AuthContext.tsx';
import { useLocalStorage } from './base/storage.ts';
import { LazySidebar } from './LazySidebar.tsx';
import { SkipLink } from './SkipLink.tsx';
import { useHeadingFocus } from './useHeadingFocus.ts';
import { useMenuShortcuts } from './useMenuShortcuts.ts';

/** It has its width before the menu is there, so that the screen beside it stays where it is. */
function MenuFrame() {
  const [isCollapsed, setCollapsed] = useLocalStorage('sidebarIsCollapsed', false);
  const collapsed = !!isCollapsed;
  return (
    <aside
      className={cn(
        'relative z-20 flex h-full shrink-0 flex-col border-r border-line bg-surface print:hidden',
        collapsed ? 'w-[3rem]' : 'w-[230px]',
      )}
    >
      <LazySidebar collapsed={collapsed} setCollapsed={setCollapsed} />
    </aside>
  );
}

/** The window: what leads everywhere at the left, the screen beside it. */
export function AppLayout({ children }: { children: ReactNode }) {
  const { isLoggedIn } = useAuth();
  useMenuShortcuts();
  useHeadingFocus();
  return (
    <div className="flex h-screen overflow-hidden bg-page print:h-auto print:overflow-visible">
      {isLoggedIn && <SkipLink />}
      {isLoggedIn && <MenuFrame />}
      <main
        tabIndex={-1}
        onKeyDown={goBeside}
        // What is positioned in it, such as words for screen readers, must not make the window longer.
        // What has the focus isn't under the buttons of a long form either.
        className="relative outline-none min-w-0 flex-1 overflow-x-hidden overflow-y-auto p-2 has-[footer]:scroll-pb-16 print:overflow-visible"
      >
        <AppErrorBoundary>{children}</AppErrorBoundary>
      </main>
    </div>
  );
}
