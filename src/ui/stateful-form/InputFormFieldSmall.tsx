/*
 * Ties one form value to a condensed input inside a tooltip. Numbers and times go through
 * ValueInput and are written by the form's own handler. Other types go to StyledInput, where a
 * caller's onChange replaces the form's and must then write the value itself.
 */
import type { FocusEvent } from 'react';
import type { TypedUnit } from '../../domain/units.ts';
import { CustomTooltipWrapper } from '../CustomTooltipWrapper.tsx';
import type { ToolTipPlace } from '../useToolTip.tsx';
import { useStatefulField } from './StatefulForm.tsx';
import { StyledInput, type StyledInputProps } from './StyledInput.tsx';
import { ValueInput } from './ValueInput.tsx';

type InputFormFieldSmallProps = Omit<StyledInputProps, 'inputSize' | 'tooltip' | 'name' | 'value' | 'errorMessage'> & {
  /** Dotted path of the value in the form. */
  name: string;
  /** Shown and typed in this unit; the form holds SI. */
  typedUnit?: TypedUnit | null;
  tyrePressureShorthand?: boolean;
  toolTip?: string;
  toolTipPlace?: ToolTipPlace;
};

/** A compact field of the enclosing form, for tables of fields. */
export function InputFormFieldSmall({
  name,
  type = 'text',
  typedUnit,
  tyrePressureShorthand,
  toolTip,
  toolTipPlace,
  ...rest
}: InputFormFieldSmallProps) {
  const { value, error, ref, onChange, onBlur } = useStatefulField(name);
  // Order matters: the caller may override the alignment, but not the name, ref, size or error,
  // which follow the spread.
  const input = {
    textAlign: 'right',
    ...rest,
    name,
    ref,
    inputSize: 'condensed',
    errorMessage: error,
    // Blurring must reach the form, which checks fields on blur by default, so the caller's
    // handler runs after the form's instead of replacing it.
    onBlur(event: FocusEvent<HTMLInputElement>) {
      onBlur();
      rest.onBlur?.(event);
    },
  } as const;
  return (
    <CustomTooltipWrapper content={toolTip} place={toolTipPlace} className="block w-full cursor-auto">
      {type === 'number' || type === 'time' ? (
        <ValueInput
          {...input}
          type={type as 'number' | 'time'}
          typedUnit={typedUnit}
          tyrePressureShorthand={tyrePressureShorthand}
          value={value}
          onChange={onChange}
        />
      ) : (
        <StyledInput {...input} type={type} value={value ?? ''} onChange={rest.onChange ?? onChange} />
      )}
    </CustomTooltipWrapper>
  );
}
