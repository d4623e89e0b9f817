import { useCallback, useState } from 'react';

/**
 * Whether a dialog is open, in place of `useState`. Each opening closes only itself: what it has begun may end when its
 * person has closed it and is typing into the next one. `count` is the number of the opening, and `open` always the same.
 */
export function useOpening() {
  const [{ count, isOpen }, setState] = useState({ count: 0, isOpen: false });
  const open = useCallback(() => setState((now) => ({ count: now.count + 1, isOpen: true })), []);
  const close = useCallback(() => setState((now) => (now.count === count ? { ...now, isOpen: false } : now)), [count]);
  const setOpen = useCallback((isOpen: boolean) => (isOpen ? open() : close()), [open, close]);
  return { count, isOpen, open, setOpen };
}

/** The same in place of a state that holds what the dialog is about: nothing closes it. */
export function useOpeningOf<What>() {
  const [what, setWhat] = useState<What>();
  const { isOpen, open, setOpen } = useOpening();
  const show = useCallback(
    (next: What | undefined) => {
      if (next === undefined) return setOpen(false);
      setWhat(() => next);
      open();
    },
    [open, setOpen],
  );
  return [isOpen ? what : undefined, show] as const;
}
