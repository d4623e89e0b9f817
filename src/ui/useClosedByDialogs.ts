import { useEffect, useEffectEvent } from 'react';

/**
 * Lists and menus close when a dialog opens, which takes the focus: they would lie over it. Not for the dialog that their
 * own element stands in.
 */
export function useClosedByDialogs(isOpen: boolean, close: () => void, ownElement: () => Element | null | undefined) {
  const look = useEffectEvent(({ target }: FocusEvent) => {
    const dialog = target instanceof Element && target.closest('[data-dialog-layer]');
    if (dialog && !dialog.contains(ownElement() ?? null)) close();
  });
  useEffect(() => {
    if (!isOpen) return;
    const listen = (event: FocusEvent) => look(event);
    document.addEventListener('focusin', listen);
    return () => document.removeEventListener('focusin', listen);
  }, [isOpen]);
}
