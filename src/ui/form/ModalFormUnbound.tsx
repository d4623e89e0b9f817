import type { ReactNode } from 'react';
import { cn } from '../cn.ts';
import { DialogShell, type DialogWidth, dialogWidth } from '../dialog/DialogShell.tsx';
import { PlainButton } from './PlainButton.tsx';

type ModalFormUnboundProps = DialogWidth & {
  title?: ReactNode;
  /** The form, with `ModalFormUnboundButtons` as its last line. */
  children?: ReactNode;
  open: boolean;
  onClose?: () => void;
  testId?: string;
  className?: string;
};

/** The dialog around a form that its owner draws. */
export const ModalFormUnbound = ({
  title,
  children,
  open,
  onClose,
  testId = typeof title === 'string' ? title : undefined,
  className,
  ...width
}: ModalFormUnboundProps) => (
  <DialogShell
    open={open}
    title={title}
    countsTyping
    onCloseRequest={onClose}
    closeButton={{ onClick: onClose, testId: `${testId}-modal-close` }}
    testId={testId && `${testId}-modal`}
    className={cn(dialogWidth('max-w-192', width), className)}
    // What has the focus isn't under the buttons.
    bodyClassName="scroll-pb-16"
  >
    {children}
  </DialogShell>
);

/** Cancel tells the window; whoever owns the dialog listens there and closes it. */
export const unboundCloseEvent = 'unbound-modal-close-button-clicked';

export const ModalFormUnboundButtons = ({
  confirmButtonLabel = 'Save',
  isSubmitting,
}: {
  confirmButtonLabel?: string;
  isSubmitting?: boolean;
}) => (
  <div className="sticky -bottom-4 z-10 -mx-4 mt-4 -mb-4 flex items-center gap-2 border-t border-line-soft bg-raised px-4 py-3">
    <PlainButton type="submit" variant="primary" dataTestid="submit-btn" loading={isSubmitting} skipBase>
      {confirmButtonLabel}
    </PlainButton>
    <PlainButton
      dataTestid="cancel-btn"
      skipBase
      onClick={() => {
        window.dispatchEvent(new CustomEvent(unboundCloseEvent, { bubbles: true, cancelable: true }));
      }}
    >
      Cancel
    </PlainButton>
  </div>
);
