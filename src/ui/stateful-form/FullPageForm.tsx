import type { ReactNode } from 'react';
import { useEffect } from 'react';
import type { FieldValues } from 'react-hook-form';
import { useLocation } from 'react-router';
import { config_default } from '../../frame/base/settings.ts';
import { Button } from '../Button.tsx';
import { cn } from '../cn.ts';
import { HeldFields } from '../form/HeldFields.tsx';
import { Check } from '../icons.ts';
import { PageTitleHeader } from '../PageTitleHeader.tsx';
import { useUnsavedChanges } from '../unsaved.ts';
import { useGoBack } from '../useGoBack.ts';
import { StatefulForm, type StatefulFormProps, useStatefulFormStatus } from './StatefulForm.tsx';

type FooterProps = {
  submitButtonText?: string;
  /** Keeps the buttons in view under a long form. */
  stickyFooter?: boolean;
  /** Leaving the page with unsaved changes asks first, whatever way it is left. */
  denyNavigationWhenUnsavedChanges?: boolean;
  /** The path below which the form stays on the screen, as in an editor with tabs: moving there asks nothing. */
  staysWithin?: string;
  /** Changes that are held outside the form. */
  isDirtyExternal?: boolean;
  /** Mirrors whether there are unsaved changes into the settings. */
  unsavedChangesKey?: string;
  /** No buttons at all. */
  isReadOnly?: boolean;
  disabled?: boolean;
  disabledTooltip?: string;
  /** In place of Cancel's way back. */
  onClose?: () => void;
  /** Beside the buttons, in place of whether the form has changes. */
  status?: ReactNode;
};

type FullPageFormProps<Values extends FieldValues> = StatefulFormProps<Values> &
  FooterProps & {
    title?: ReactNode;
    backButton?: boolean;
    /** Its record is new, and the form goes when it is saved: until then it takes nothing more. */
    isNew?: boolean;
  };

/** A record on a page of its own, in a `StatefulForm`. */
export function FullPageForm<Values extends FieldValues>({
  title,
  backButton,
  isNew,
  children,
  className = 'max-w-144',
  submitButtonText,
  stickyFooter,
  denyNavigationWhenUnsavedChanges,
  staysWithin,
  isDirtyExternal,
  unsavedChangesKey,
  isReadOnly,
  disabled,
  disabledTooltip,
  onClose,
  status,
  ...form
}: FullPageFormProps<Values>) {
  const { pathname } = useLocation();
  return (
    // The same page may go on to another record, which must not get what was typed for this one.
    <StatefulForm key={staysWithin ?? pathname} {...form} className={cn('flex flex-col gap-2', className)}>
      {title && <FormHeader title={title} backButton={backButton} />}
      {isNew ? <NewFields>{children}</NewFields> : children}
      <Footer
        submitButtonText={submitButtonText}
        stickyFooter={stickyFooter}
        denyNavigationWhenUnsavedChanges={denyNavigationWhenUnsavedChanges}
        isDirtyExternal={isDirtyExternal}
        unsavedChangesKey={unsavedChangesKey}
        staysWithin={staysWithin}
        isReadOnly={isReadOnly}
        disabled={disabled}
        disabledTooltip={disabledTooltip}
        onClose={onClose}
        status={status}
      />
    </StatefulForm>
  );
}

function NewFields({ children }: { children: ReactNode }) {
  const { isSubmitting } = useStatefulFormStatus();
  return (
    <HeldFields isHeld={isSubmitting} className="flex flex-col gap-2">
      {children}
    </HeldFields>
  );
}

/** The buttons of a long form stay in view. */
export const keptFooter = 'sticky -bottom-2 z-10 border-t border-line bg-page py-2';

export const FormHeader = (header: { title: ReactNode; backButton?: boolean }) => (
  <PageTitleHeader {...header} testid="page-header" className="mb-2" />
);

function Footer({
  submitButtonText = 'Save',
  stickyFooter,
  denyNavigationWhenUnsavedChanges = false,
  staysWithin,
  isDirtyExternal = false,
  unsavedChangesKey,
  isReadOnly,
  disabled,
  disabledTooltip,
  onClose,
  status,
}: FooterProps) {
  const { isDirty, isSubmitting, hasErrors, isSaved } = useStatefulFormStatus();
  const goBack = useGoBack();
  const isChanged = isDirty || isDirtyExternal;
  const forgetChanges = useUnsavedChanges(denyNavigationWhenUnsavedChanges && isChanged, {
    within: staysWithin,
    isSaving: isSubmitting,
  });

  useEffect(() => {
    if (!unsavedChangesKey) return;
    const key = `unsavedChanges.${unsavedChangesKey}`;
    config_default.set(key, isChanged);
    return () => config_default.set(key, false);
  }, [unsavedChangesKey, isChanged]);

  if (isReadOnly) return null;
  const isBlocked = disabled || isSubmitting || hasErrors;
  const cancel = () => {
    if (!onClose) return goBack();
    // Its owner decides what becomes of the changes.
    forgetChanges();
    onClose();
  };
  return (
    <footer className={cn('mt-2 flex items-center gap-2 print:hidden', stickyFooter && keptFooter)}>
      <Button
        type="submit"
        primary
        testId="save-button"
        isLoading={isSubmitting}
        disabled={isBlocked}
        toolTip={isBlocked ? disabledTooltip : undefined}
      >
        {submitButtonText}
      </Button>
      <Button onClick={cancel}>Cancel</Button>
      <span role="status" className="ml-2 text-xs">
        {status ?? <ChangesStatus isChanged={isChanged} isSaved={isSaved} />}
      </span>
    </footer>
  );
}

function ChangesStatus({ isChanged, isSaved }: { isChanged: boolean; isSaved: boolean }) {
  if (isChanged) return <span className="text-error">Unsaved Changes</span>;
  if (!isSaved) return <span className="text-muted">No Changes</span>;
  return (
    <span className="inline-flex items-center gap-1 rounded-sm bg-success-soft px-1.5 py-0.5 text-success">
      <Check size={12} aria-hidden />
      Saved
    </span>
  );
}
