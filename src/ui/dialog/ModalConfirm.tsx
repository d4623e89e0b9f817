import { Dialog } from '@base-ui/react/dialog';
import { type ComponentProps, type ReactNode, type RefObject, useRef, useState } from 'react';
import { isPromise } from '../../domain/guards.ts';
import { Button } from '../Button.tsx';
import { cn } from '../cn.ts';
import { DialogBase } from './DialogBase.tsx';

type ModalConfirmProps = {
  title?: ReactNode;
  children?: ReactNode;
  open: boolean;
  setOpen: (open: boolean) => void;
  /** Does the work and then closes. A promise keeps the button from being pressed again. */
  onConfirm: () => unknown;
  /** Called by Cancel alone. */
  onCancel?: () => void;
  confirmButtonLabel?: string;
  cancelButtonLabel?: string;
  disableSaveButton?: boolean;
  successButton?: boolean;
  primaryButton?: boolean;
  removeCancelButton?: boolean;
  isSaving?: boolean;
  modalGrowHorizontal?: boolean;
  modalClassName?: string;
  /** A style class that lifts it above another dialog. */
  layer?: string;
  testID?: string;
  /** What has the focus first, where that isn't a button. */
  initialFocus?: RefObject<HTMLElement | null>;
  /** What has the focus afterwards, where that isn't what had it before. */
  finalFocus?: () => HTMLElement | null | undefined;
  whileTyping?: ComponentProps<typeof DialogBase>['whileTyping'];
};

/** A question before something that can't be taken back, or that deserves a second look. */
export function ModalConfirm({
  title,
  children,
  open,
  setOpen,
  onConfirm,
  onCancel,
  confirmButtonLabel = 'Save',
  cancelButtonLabel = 'Cancel',
  disableSaveButton = false,
  successButton = false,
  primaryButton = false,
  removeCancelButton = false,
  isSaving = false,
  modalGrowHorizontal = false,
  modalClassName,
  layer,
  testID = 'confirmation-modal',
  initialFocus,
  finalFocus,
  whileTyping,
}: ModalConfirmProps) {
  const [isPending, setPending] = useState(false);
  const cancel = useRef<HTMLButtonElement>(null);
  const isDestructive = !successButton && !primaryButton;
  const isBusy = isSaving || isPending;

  // A question without a title is its own name.
  const Message = title ? Dialog.Description : Dialog.Title;

  const confirm = () => {
    const work = onConfirm();
    if (!isPromise(work)) return;
    setPending(true);
    const end = () => setPending(false);
    work.then(end, end);
  };

  return (
    <DialogBase
      open={open}
      isQuestion
      layer={layer}
      onCloseRequest={() => setOpen(false)}
      closeButton={isBusy ? undefined : { onClick: () => setOpen(false), testId: 'close-modal-button' }}
      testId={testID}
      // A key pressed a moment too late must not delete anything.
      initialFocus={initialFocus ?? (isDestructive && !removeCancelButton ? cancel : undefined)}
      finalFocus={finalFocus}
      whileTyping={whileTyping}
      className={cn('w-120', modalGrowHorizontal && 'w-fit', modalClassName)}
      bodyClassName="flex flex-col items-center gap-2 px-8 pt-6 pb-4 text-center"
    >
      {title && <Dialog.Title className="text-lg font-semibold text-strong">{title}</Dialog.Title>}
      <Message className="w-full" render={<div />}>
        {children}
      </Message>
      <div className="mt-4 flex justify-center gap-2">
        <Button
          testId="delete-btn"
          primary={primaryButton}
          destructive={isDestructive}
          className={cn(
            successButton &&
              'border-transparent bg-success-fill text-white enabled:hover:bg-success-fill enabled:hover:brightness-90',
          )}
          isLoading={isBusy}
          disabled={disableSaveButton || isBusy}
          onClick={confirm}
        >
          {confirmButtonLabel}
        </Button>
        {!removeCancelButton && (
          <Button
            ref={cancel}
            onClick={() => {
              onCancel?.();
              setOpen(false);
            }}
          >
            {cancelButtonLabel}
          </Button>
        )}
      </div>
    </DialogBase>
  );
}
