import { type ReactNode, useCallback, useState } from 'react';

/** The bottom bar of long editor pages. It stays in the window while the page scrolls, and beside the sidebar. */
export function FormFooter({ children }: { children?: ReactNode }) {
  const [left, setLeft] = useState(0);
  const follow = useCallback((element: HTMLElement | null) => {
    const screen = element?.closest('main');
    if (!screen || !window.ResizeObserver) return;
    const observer = new ResizeObserver(() => setLeft(screen.getBoundingClientRect().left));
    observer.observe(screen);
    return () => observer.disconnect();
  }, []);
  return (
    <>
      {/* keeps the end of the page from lying under the bar */}
      <div aria-hidden className="h-14.5 shrink-0" />
      <footer
        ref={follow}
        style={{ left }}
        className="fixed right-0 bottom-0 z-10 flex h-14.5 items-center gap-2 border-t border-line-soft bg-page px-4 print:hidden"
      >
        {children}
      </footer>
    </>
  );
}
