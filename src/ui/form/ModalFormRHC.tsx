import type { ComponentProps, ReactNode } from 'react';
import { cn } from '../cn.ts';
import { DialogShell, type DialogWidth, dialogWidth } from '../dialog/DialogShell.tsx';
import { DialogFooter } from '../stateful-form/ModalForm.tsx';
import { CustomForm } from './CustomForm.tsx';
import type { CustomFormSettings } from './CustomFormContext.ts';
import { HeldFields } from './HeldFields.tsx';
import { PlainButton } from './PlainButton.tsx';

type ModalFormRHCProps = DialogWidth & {
  title?: ReactNode;
  /** Fields whose values the owner holds, such as `TextField`. */
  children?: ReactNode;
  open: boolean;
  onClose: () => void;
  /** The form library's submit wrapper. */
  onSubmit: ComponentProps<'form'>['onSubmit'];
  /** Among them `loading`, while the form is submitting. */
  formDefaultProps?: CustomFormSettings;
  /** Holds unsaved changes: closing it and leaving the page ask first. */
  isDirty?: boolean;
  confirmButtonLabel?: string;
  confirmButtonDisabled?: boolean;
  /** Takes the place of the two buttons. */
  footer?: ReactNode;
  testId?: string;
  className?: string;
};

/** As in every other dialog, also under a form with small fields. */
const footerButton = { skipBase: true, size: 'normal', spacing: 'normal' } as const;

/** A form in a dialog whose values its owner holds. Like `ModalForm`, it stays open until its owner closes it. */
export function ModalFormRHC({
  title,
  children,
  open,
  onClose,
  onSubmit,
  formDefaultProps,
  isDirty = false,
  confirmButtonLabel = 'Save',
  confirmButtonDisabled = false,
  footer,
  testId = typeof title === 'string' ? title : undefined,
  className,
  ...width
}: ModalFormRHCProps) {
  return (
    <DialogShell
      open={open}
      title={title}
      isDirty={isDirty && !formDefaultProps?.loading}
      onCloseRequest={onClose}
      closeButton={{ onClick: onClose, testId: `${testId}-modal-close` }}
      testId={testId && `${testId}-modal`}
      className={cn(dialogWidth('max-w-[80vw]', width), className)}
      bodyClassName="flex flex-col overflow-hidden p-0"
    >
      <CustomForm {...formDefaultProps} onSubmit={onSubmit} className="flex min-h-0 flex-1 flex-col">
        <HeldFields
          isHeld={!!(formDefaultProps?.loading || formDefaultProps?.disabled)}
          className="flex min-h-0 flex-1 flex-col gap-2 overflow-y-auto p-4"
        >
          {children}
        </HeldFields>
        <DialogFooter>
          {footer ?? (
            <>
              <PlainButton
                {...footerButton}
                type="submit"
                variant="primary"
                dataTestid="submit-btn"
                disabled={confirmButtonDisabled}
              >
                {confirmButtonLabel}
              </PlainButton>
              <PlainButton {...footerButton} dataTestid="cancel-btn" onClick={onClose}>
                Cancel
              </PlainButton>
            </>
          )}
        </DialogFooter>
      </CustomForm>
    </DialogShell>
  );
}
