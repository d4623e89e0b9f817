import { useEffect, useRef } from 'react';
import { useLocation } from 'react-router';

/**
 * Each page begins at its top, and the focus goes to its heading, where a screen reader begins to read and the next Tab goes on
 * from. What the page itself focuses keeps it, and so does a tab that led to its own page.
 */
export function useHeadingFocus() {
  const { pathname } = useLocation();
  const last = useRef(pathname);
  useEffect(() => {
    const screen = document.querySelector('main');
    if (!screen || last.current === pathname) return;
    last.current = pathname;
    screen.scrollTop = 0;

    const end = new AbortController();
    function take() {
      if (document.activeElement?.closest('main, [role$=dialog]')) return;
      const heading = screen?.querySelector('h1');
      if (!heading) return;
      heading.tabIndex = -1;
      heading.focus({ preventScroll: true });
    }
    // Many a heading comes with its record, or once more when that has loaded.
    const observer = new MutationObserver(take);
    observer.observe(screen, { childList: true, subtree: true });
    end.signal.addEventListener('abort', () => observer.disconnect());
    // Whoever goes on meanwhile isn't called back.
    for (const move of ['pointerdown', 'keydown'])
      addEventListener(move, () => end.abort(), { signal: end.signal, capture: true });
    take();
    return () => end.abort();
  }, [pathname]);
}
