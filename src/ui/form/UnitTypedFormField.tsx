import { useFormContext } from 'react-hook-form';
import { BaseFieldErrorBoundary } from '../live-field/BaseFieldErrorBoundary.tsx';
import type { RawBaseFieldProps } from '../live-field/RawBaseField.tsx';
import { useLegacyField } from '../older-form/LegacyForm.tsx';

type UnitTypedFormFieldProps = Omit<
  RawBaseFieldProps,
  'currentServerValue' | 'updateValueOnServer' | 'valueSourceId' | 'testid'
> & { name: string };

/** The self-saving field in a form of the older generation: what it saves goes into the form, in SI. */
export function UnitTypedFormField({ name, label, ...field }: UnitTypedFormFieldProps) {
  const { value } = useLegacyField(name);
  const { setValue } = useFormContext();
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the field inside is the control
    <label className="flex min-w-0 items-center gap-2">
      {label && <span className="shrink-0 text-xs text-muted">{label}</span>}
      <BaseFieldErrorBoundary
        tyrePressureShorthand
        {...field}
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
