import type { ReactNode } from 'react';
import { Opening } from './Opening.tsx';
import { useOpening } from './useOpening.ts';

type DialogProps = { open: boolean; setOpen: (open: boolean) => void };

/**
 * A dialog of which a page may have hundreds, such as one for each row of a list: it exists from its first opening on.
 * It stays when it is closed, since it has to fade out and to give the focus back, and is a new one at each opening.
 */
export function useDialog(draw: (dialog: DialogProps) => ReactNode) {
  const { count, isOpen, open, setOpen } = useOpening();
  return {
    isOpen,
    setOpen,
    open,
    dialog: count > 0 && (
      <Opening count={count} isOpen={isOpen}>
        {draw({ open: isOpen, setOpen })}
      </Opening>
    ),
  };
}
