import type { ChangeEventHandler, FocusEventHandler, ReactNode } from 'react';
import type { TypedUnit } from '../../domain/units.ts';
import { CustomTooltipWrapper } from '../CustomTooltipWrapper.tsx';
import { StyledCheckBox } from '../StyledCheckBox.tsx';
import type { ToolTipPlace } from '../useToolTip.tsx';
import { FormTextArea } from './FormTextArea.tsx';
import { useStatefulField, type ValidateField } from './StatefulForm.tsx';
import { StyledInput } from './StyledInput.tsx';
import { StyledSelect } from './StyledSelect.tsx';
import { ValueInput } from './ValueInput.tsx';

type Control = HTMLInputElement & HTMLSelectElement & HTMLTextAreaElement;

type InputFormFieldProps = {
  /** Dotted path of the value in the form. */
  name: string;
  /** "textarea", "checkbox", "select", "number", "time" for lap times in seconds, or the type of an input. */
  as?: string;
  validate?: ValidateField;
  label?: ReactNode;
  labelClassName?: string;
  required?: boolean;
  disabled?: boolean;
  pattern?: string;
  min?: string | number;
  max?: string | number;
  step?: string | number;
  id?: string;
  placeholder?: string;
  autoFocus?: boolean;
  className?: string;
  containerClassName?: string;
  toolTip?: string;
  toolTipPlace?: ToolTipPlace;
  testid?: string;
  /** These two take the place of the form's own handlers: the caller then writes the value. */
  onBlur?: FocusEventHandler<Control>;
  onChange?: ChangeEventHandler<Control>;
  /** Of a check box, over the form's value. */
  checked?: boolean;
  /** Of a text area. */
  rows?: number;
  isJSON?: boolean;
  autoScaleHeight?: boolean;
  /** Of a number: shown and typed in this unit; the form holds SI. */
  typedUnit?: TypedUnit | null;
  prefix?: ReactNode;
  suffix?: ReactNode;
  /** Of a number whose label tells it: it may be typed behind it. */
  unit?: string;
  /** The options of a select. */
  children?: ReactNode;
};

/** The browser takes blanks for a filled field. */
const notBlank: ValidateField = (value) =>
  typeof value === 'string' && value && !value.trim() ? 'Please fill out this field.' : undefined;

/** A labelled field of the enclosing form. */
export function InputFormField({
  name,
  as = 'text',
  validate,
  testid = `inputformfield-${name}`,
  toolTip,
  toolTipPlace,
  checked,
  rows,
  isJSON,
  autoScaleHeight,
  typedUnit,
  children,
  ...rest
}: InputFormFieldProps) {
  const isFilledText = rest.required && (as === 'text' || as === 'textarea');
  const { value, error, ref, onChange, onBlur } = useStatefulField(
    name,
    validate ?? (isFilledText ? notBlank : undefined),
  );
  const { label, labelClassName, className, disabled, required, id, prefix, suffix, ...inputOnly } = rest;
  const common = { name, id, ref, disabled, required, labelClassName, className, 'data-testid': testid };
  const handlers = { onChange: rest.onChange ?? onChange, onBlur: rest.onBlur ?? onBlur };

  function draw() {
    if (as === 'checkbox') {
      return <StyledCheckBox {...common} {...handlers} label={label} checked={checked ?? !!value} />;
    }
    const labelled = { ...common, ...inputOnly, ...handlers, label, errorMessage: error, canFail: true };
    if (as === 'select') {
      return (
        <StyledSelect {...labelled} value={value ?? ''}>
          {children}
        </StyledSelect>
      );
    }
    if (as === 'textarea')
      return (
        <FormTextArea {...labelled} rows={rows} isJSON={isJSON} autoScaleHeight={autoScaleHeight} value={value ?? ''} />
      );
    if (as === 'number' || as === 'time') {
      const keep = (next: number | null) => onChange(next ?? '');
      // Like the browser's own number field, it takes whole numbers unless told otherwise.
      const step = as === 'number' ? (rest.step ?? 1) : undefined;
      const aside = suffix === undefined ? { prefix } : { prefix, suffix };
      return (
        <ValueInput<number | null>
          {...labelled}
          {...aside}
          step={step}
          typedUnit={typedUnit}
          value={value}
          type={as}
          onChange={keep}
        />
      );
    }
    return <StyledInput {...labelled} prefix={prefix} suffix={suffix} type={as} value={value ?? ''} />;
  }
  return (
    <CustomTooltipWrapper content={toolTip} place={toolTipPlace} className="block w-full cursor-auto">
      {draw()}
    </CustomTooltipWrapper>
  );
}
