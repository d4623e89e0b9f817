import type { ReactNode } from 'react';
import { AppErrorBoundary } from './AppErrorBoundary.tsx';
import { useAuth } from './AuthContext.tsx';
import { LazySidebar } from './LazySidebar.tsx';
import { SkipLink } from './SkipLink.tsx';
import { useHeadingFocus } from './useHeadingFocus.ts';
import { useMenuShortcuts } from './useMenuShortcuts.ts';

/** The window: what leads everywhere at the left, the screen beside it. */
export function AppLayout({ children }: { children: ReactNode }) {
  const { isLoggedIn } = useAuth();
  useMenuShortcuts();
  useHeadingFocus();
  return (
    <div className="flex h-screen overflow-hidden bg-page print:h-auto print:overflow-visible">
      {isLoggedIn && <SkipLink />}
      {isLoggedIn && <LazySidebar />}
      <main
        tabIndex={-1}
        className="outline-none min-w-0 flex-1 overflow-x-hidden overflow-y-auto p-2 print:overflow-visible"
      >
        <AppErrorBoundary>{children}</AppErrorBoundary>
      </main>
    </div>
  );
}
