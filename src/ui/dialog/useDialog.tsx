import { type ReactNode, useState } from 'react';
import { Opening } from './Opening.tsx';

type DialogProps = { open: boolean; setOpen: (open: boolean) => void };

/**
 * A dialog of which a page may have hundreds, such as one for each row of a list: it exists from its first opening on.
 * It stays when it is closed, since it has to fade out and to give the focus back, and is a new one at each opening.
 */
export function useDialog(draw: (dialog: DialogProps) => ReactNode) {
  const [{ count, isOpen }, setState] = useState({ count: 0, isOpen: false });
  const setOpen = (open: boolean) => setState((now) => ({ count: now.count + Number(open), isOpen: open }));
  return {
    isOpen,
    setOpen,
    open: () => setOpen(true),
    dialog: count > 0 && (
      <Opening count={count} isOpen={isOpen}>
        {draw({ open: isOpen, setOpen })}
      </Opening>
    ),
  };
}
