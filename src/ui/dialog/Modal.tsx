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
  /** It holds a form that tells nothing about its changes: closing asks once something is typed there. */
  countsTyping?: boolean;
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
  countsTyping,
  children,
  ...width
}: ModalProps) => (
  <DialogShell
    open={open}
    label={label}
    onCloseRequest={onClose}
    countsTyping={countsTyping}
    closeButton={showCloseButton ? { onClick: onClose, testId: `${testid}-modal-close` } : undefined}
    testId={testid && `${testid}-modal`}
    className={cn(dialogWidth('max-w-192', width), modalClassNames)}
  >
    {children}
  </DialogShell>
);
