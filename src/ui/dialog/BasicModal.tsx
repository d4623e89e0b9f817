import type { ReactNode } from 'react';
import { Button } from '../Button.tsx';
import { cn } from '../cn.ts';
import { DialogShell } from './DialogShell.tsx';

type BasicModalProps = {
  title?: ReactNode;
  children?: ReactNode;
  open: boolean;
  setOpen: (open: boolean) => void;
  /** A style class that lifts it above another dialog. */
  customZIndex?: string;
  /** "Confirm" and "Cancel", which both only close: for content that is edited in place. */
  customButtons?: boolean;
  /** A style class. */
  modalWidth?: string;
  modalClassName?: string;
};

export function BasicModal({
  title,
  children,
  open,
  setOpen,
  customZIndex,
  customButtons,
  modalWidth = 'w-[80vw]',
  modalClassName,
}: BasicModalProps) {
  const close = () => setOpen(false);
  return (
    <DialogShell
      open={open}
      title={title}
      isQuestion
      onCloseRequest={close}
      closeButton={{ onClick: close, testId: 'close-modal-button' }}
      layer={customZIndex}
      testId="confirmation-modal"
      className={cn(modalWidth, modalClassName)}
      footer={
        customButtons && (
          <>
            <Button primary onClick={close}>
              Confirm
            </Button>
            <Button onClick={close}>Cancel</Button>
          </>
        )
      }
    >
      {children}
    </DialogShell>
  );
}
