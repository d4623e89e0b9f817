import type { ReactNode } from 'react';
import { cn } from '../cn.ts';
import { DialogShell, type DialogWidth, dialogWidth } from './DialogShell.tsx';

type ModalProps = DialogWidth & {
  open: boolean;
  onClose: () => void;
  /** Its name for assistive technology, unless there is a `Dialog.Title` inside. */
  label?: string;
  modalClassNames?: string;
  showCloseButton?: boolean;
  testid?: string;
  /** Holds changes that a click beside the panel must not throw away. */
  isDirty?: boolean;
  children?: ReactNode;
};

/** A dialog without title and buttons, which its owner opens and closes. */
export const Modal = ({
  open,
  onClose,
  label,
  modalClassNames,
  showCloseButton,
  testid,
  isDirty,
  children,
  ...width
}: ModalProps) => (
  <DialogShell
    open={open}
    label={label}
    onCloseRequest={onClose}
    isDirty={isDirty}
    closeButton={showCloseButton ? { onClick: onClose, testId: `${testid}-modal-close` } : undefined}
    testId={testid && `${testid}-modal`}
    className={cn(dialogWidth('max-w-192', width), modalClassNames)}
  >
    {children}
  </DialogShell>
);
