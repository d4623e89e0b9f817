import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { mayOpen } from './mayOpen.ts';

/**
 * For buttons and menus that lead to a page: gives what a press does, or nothing where the person may not open the page,
 * so that the button can be left away.
 */
export function usePageOpener() {
  const navigate = useNavigate();
  return useCallback(
    (path: string, state?: unknown) => (mayOpen(path) ? () => void navigate(path, { state }) : undefined),
    [navigate],
  );
}
