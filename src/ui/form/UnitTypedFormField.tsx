import { type FocusEvent, useState } from 'react';
import { useFormContext } from 'react-hook-form';
import { typedValue } from '../../domain/field-text.ts';
import { BaseFieldErrorBoundary } from '../live-field/BaseFieldErrorBoundary.tsx';
import type { RawBaseFieldProps } from '../live-field/RawBaseField.tsx';
import { typingMistake } from '../live-field/useFieldEdit.ts';
import { useStatefulField } from '../stateful-form/StatefulForm.tsx';
import { useUnsavedChanges } from '../unsaved.ts';

type UnitTypedFormFieldProps = Omit<
  RawBaseFieldProps,
  'currentServerValue' | 'updateValueOnServer' | 'valueSourceId' | 'testid'
> & { name: string };

/** The self-saving field in a `StatefulForm`: what it saves goes into the form, in SI. */
export function UnitTypedFormField({ name, label, ...field }: UnitTypedFormFieldProps) {
  const { value } = useStatefulField(name);
  const { setValue } = useFormContext();
  // The form hears of a text only when the field is left, and never of one that can't be read.
  const [isTyped, setTyped] = useState(false);
  useUnsavedChanges(isTyped);
  const leave = ({ target }: FocusEvent) =>
    setTyped(isTyped && !!typingMistake(typedValue((target as HTMLInputElement).value, field), field));
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the field inside is the control
    <label className="flex min-w-0 items-center gap-2" onBlur={leave}>
      {label && <span className="shrink-0 text-xs text-muted">{label}</span>}
      <BaseFieldErrorBoundary
        {...field}
        onChange={(text) => {
          setTyped(true);
          field.onChange?.(text);
        }}
        currentServerValue={value ?? ''}
        // One constant source: the field never starts over by itself.
        valueSourceId="form"
        testid={`unittypedfield-${name}`}
        updateValueOnServer={(next, { onSuccess, onError }) => {
          try {
            setValue(name, next, { shouldTouch: true, shouldDirty: true, shouldValidate: true });
            onSuccess();
          } catch (failure) {
            onError(failure);
          }
        }}
      />
    </label>
  );
}
