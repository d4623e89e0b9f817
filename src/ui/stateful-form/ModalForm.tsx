import type { ReactNode } from 'react';
import type { FieldValues } from 'react-hook-form';
import { Button } from '../Button.tsx';
import { cn } from '../cn.ts';
import { DialogShell, type DialogWidth, dialogWidth } from '../dialog/DialogShell.tsx';
import { HeldFields } from '../form/HeldFields.tsx';
import { useUnsavedChanges } from '../unsaved.ts';
import { StatefulForm, type StatefulFormProps, useStatefulFormStatus } from './StatefulForm.tsx';

type ModalFormProps<Values extends FieldValues> = DialogWidth &
  Pick<
    StatefulFormProps<Values>,
    'onSubmit' | 'onSaved' | 'initialValues' | 'validationSchema' | 'validate' | 'enableReinitialize' | 'mergeRules'
  > & {
    title?: ReactNode;
    /** Fields that the form holds the values of, such as `InputFormField`. */
    children?: ReactNode;
    open: boolean;
    setOpen: (open: boolean) => void;
    confirmButtonLabel?: string;
    disableSave?: boolean;
    isLoading?: boolean;
    /** Called by Cancel and the close button, before they close. */
    onClose?: () => void;
    testId?: string;
    modalClassNames?: string;
    /** What has the focus afterwards, where that isn't what had it before. */
    finalFocus?: () => HTMLElement | null | undefined;
  };

/**
 * A form in a dialog. It stays open until its owner closes it, so a refused save loses nothing. Where `onSaved` closes it,
 * people can go on typing while it is saved.
 */
export function ModalForm<Values extends FieldValues>({
  title,
  children,
  open,
  setOpen,
  confirmButtonLabel = 'Save',
  disableSave = false,
  isLoading = false,
  onClose,
  testId = typeof title === 'string' ? title : undefined,
  fullWidth,
  modalGrowHorizontal,
  modalClassNames,
  finalFocus,
  ...form
}: ModalFormProps<Values>) {
  const cancel = () => {
    onClose?.();
    setOpen(false);
  };
  return (
    <DialogShell
      open={open}
      title={title}
      onCloseRequest={() => setOpen(false)}
      closeButton={{ onClick: cancel, testId: `${testId}-modal-close` }}
      testId={testId && `${testId}-modal`}
      finalFocus={finalFocus}
      className={cn(dialogWidth('max-w-[95vw]', { fullWidth, modalGrowHorizontal }), modalClassNames)}
      bodyClassName="flex flex-col overflow-hidden p-0"
    >
      <StatefulForm {...form} className="flex min-h-0 flex-1 flex-col">
        <Fields isHeldBySave={!form.onSaved}>{children}</Fields>
        <Buttons label={confirmButtonLabel} disabled={disableSave} isLoading={isLoading} onCancel={cancel} />
      </StatefulForm>
    </DialogShell>
  );
}

function Fields({ isHeldBySave, children }: { isHeldBySave: boolean; children: ReactNode }) {
  const { isSubmitting } = useStatefulFormStatus();
  return (
    <HeldFields
      isHeld={isHeldBySave && isSubmitting}
      className="flex min-h-0 flex-1 flex-col gap-2 overflow-y-auto p-4"
    >
      {children}
    </HeldFields>
  );
}

type ButtonsProps = { label: string; disabled: boolean; isLoading: boolean; onCancel: () => void };

function Buttons({ label, disabled, isLoading, onCancel }: ButtonsProps) {
  const { isDirty, isSubmitting, hasErrors } = useStatefulFormStatus();
  const isBusy = isLoading || isSubmitting;
  useUnsavedChanges(isDirty, { isSaving: isBusy });
  return (
    <DialogFooter>
      <Button type="submit" primary testId="submit-btn" isLoading={isBusy} disabled={disabled || hasErrors || isBusy}>
        {label}
      </Button>
      <Button testId="cancel-btn" onClick={onCancel}>
        Cancel
      </Button>
    </DialogFooter>
  );
}

/** The line of buttons under a form in a dialog, the main one first. */
export const DialogFooter = ({ children }: { children: ReactNode }) => (
  <div className="flex shrink-0 items-center gap-2 border-t border-line-soft px-4 py-3">{children}</div>
);
