import { createContext, type ReactNode, use, useCallback, useState } from 'react';
import { useDialog } from './useDialog.tsx';

type Draw = Parameters<typeof useDialog>[0];

const OpenOutside = createContext<((draw: Draw) => void) | undefined>(undefined);

/**
 * Holds the dialogs of `useOuterDialog`. It stands around what may leave the page by itself, such as the card of a run
 * that a colleague deletes: what somebody is writing about it stays.
 */
export function OuterDialogs({ children }: { children: ReactNode }) {
  const [draw, setDraw] = useState<Draw>();
  const { open, dialog } = useDialog((props) => draw?.(props));
  const openOutside = useCallback(
    (draw: Draw) => {
      setDraw(() => draw);
      open();
    },
    [open],
  );
  return (
    <OpenOutside value={openOutside}>
      {children}
      {dialog}
    </OpenOutside>
  );
}

/** A dialog that outlives the component. It goes on with what it was given when it was opened. */
export function useOuterDialog(draw: Draw) {
  const openOutside = use(OpenOutside);
  const own = useDialog(draw);
  return openOutside ? { open: () => openOutside(draw), dialog: null } : { open: own.open, dialog: own.dialog };
}
