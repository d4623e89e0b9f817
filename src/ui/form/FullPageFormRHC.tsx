import type { ComponentProps, ReactNode } from 'react';
import { cn } from '../cn.ts';
import { RotateCcw, TriangleAlert } from '../icons.ts';
import { FormHeader, keptFooter } from '../stateful-form/FullPageForm.tsx';
import { useLeaveGuard } from '../useLeaveGuard.ts';
import { CustomForm } from './CustomForm.tsx';
import { HeldFields } from './HeldFields.tsx';
import { PlainButton } from './PlainButton.tsx';

type FullPageFormRHCProps = {
  title?: ReactNode;
  className?: string;
  footerClassName?: string;
  backButton?: boolean;
  /** The form library's submit wrapper. */
  onSubmit: ComponentProps<'form'>['onSubmit'];
  isDirty?: boolean;
  isSubmitting?: boolean;
  /** Its record is new, and the form goes when it is saved: until then it takes nothing more. */
  isNew?: boolean;
  submitDisabled?: boolean;
  /** Takes the changes back; without it there is Cancel, which leaves the page. */
  onRevert?: () => void;
  /** What a save asks first. */
  question?: ReactNode;
  children?: ReactNode;
};

/** A record on a page of its own, in a form whose values its owner holds. */
export function FullPageFormRHC({
  title,
  className = 'max-w-144',
  footerClassName,
  backButton,
  onSubmit,
  isDirty = false,
  isSubmitting = false,
  isNew = false,
  submitDisabled = false,
  onRevert,
  question,
  children,
}: FullPageFormRHCProps) {
  const { leave } = useLeaveGuard(isDirty, isSubmitting);
  return (
    <>
      <CustomForm onSubmit={onSubmit} className={cn('flex flex-col gap-2', className)}>
        {title && <FormHeader title={title} backButton={backButton} />}
        {isNew ? (
          <HeldFields isHeld={isSubmitting} className="flex flex-col gap-2">
            {children}
          </HeldFields>
        ) : (
          children
        )}
        <footer className={cn('mt-2 flex items-center gap-2 print:hidden', keptFooter, footerClassName)}>
          <PlainButton
            type="submit"
            variant="primary"
            dataTestid="save-button"
            skipBase
            disabled={!isDirty || submitDisabled}
            loading={isSubmitting}
          >
            Save
          </PlainButton>
          {onRevert ? (
            <PlainButton faIcon={RotateCcw} dataTestid="revert-button" skipBase disabled={!isDirty} onClick={onRevert}>
              Revert
            </PlainButton>
          ) : (
            <PlainButton dataTestid="cancel-button" skipBase onClick={() => leave(-1)}>
              Cancel
            </PlainButton>
          )}
          <span role="status" data-testid="unsaved-changes-hint" className="ml-2 min-h-4 text-xs text-warning">
            {isDirty && (
              <span className="inline-flex items-center gap-1">
                <TriangleAlert size={12} aria-hidden />
                Unsaved changes
              </span>
            )}
          </span>
        </footer>
      </CustomForm>
      {question}
    </>
  );
}
