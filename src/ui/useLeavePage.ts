import { useCallback, useLayoutEffect, useRef } from 'react';
import { type NavigateOptions, type To, useLocation, useNavigate } from 'react-router';

/** The router has it before the next page is drawn. */
const address = () => window.location.hash.split('?')[0];

/**
 * Tells whether the page of a press still shows: an answer may come when its person has gone on to another one. Ask the
 * function that was there at the press.
 */
export function useIsHere() {
  const { pathname } = useLocation();
  const shown = useRef<string>(undefined);
  const shownAt = useRef('');
  useLayoutEffect(() => {
    shown.current = pathname;
    shownAt.current = address();
    return () => {
      shown.current = undefined;
    };
  }, [pathname]);
  return useCallback(() => shown.current === pathname && shownAt.current === address(), [pathname]);
}

/** Like `useNavigate`, for what leads on after an answer: whoever has gone on meanwhile stays there. */
export function useLeavePage() {
  const isHere = useIsHere();
  const navigate = useNavigate();
  return (to: To | -1, options?: NavigateOptions) => {
    if (isHere()) void (to === -1 ? navigate(to) : navigate(to, options));
  };
}
