import { type ComponentProps, useMemo } from 'react';
import { cn } from '../cn.ts';
import { formFields } from '../fieldLook.tsx';
import { CustomFormContext, type CustomFormSettings } from './CustomFormContext.ts';

type CustomFormProps = Omit<ComponentProps<'form'>, keyof CustomFormSettings> & CustomFormSettings;

/** The form element that hands its settings to every plain control inside it. */
export function CustomForm({
  size,
  spacing,
  disabled,
  loading,
  preserveLabelSpaceWhenEmpty,
  className,
  ...form
}: CustomFormProps) {
  // One record for as long as nothing changes, or every keystroke on the page redraws every control.
  const settings = useMemo(
    () => ({ size, spacing, disabled, loading, preserveLabelSpaceWhenEmpty }),
    [size, spacing, disabled, loading, preserveLabelSpaceWhenEmpty],
  );
  return (
    <CustomFormContext value={settings}>
      <form className={cn(formFields, className)} {...form} />
    </CustomFormContext>
  );
}
