import { type ChangeEvent, type FocusEvent, useId, useState } from 'react';
import type { TypedUnit } from '../../domain/units.ts';
import { convertServerValueToDisplayString, parseInputStringToServerValue } from '../../domain/values.ts';
import { CustomTooltipWrapper } from '../CustomTooltipWrapper.tsx';
import { FieldLabel } from '../fieldLook.tsx';
import { Input, type InputProps } from '../Input.tsx';
import type { ToolTipPlace } from '../useToolTip.tsx';
import { useLegacyField } from './LegacyForm.tsx';

type InputFormFieldSmallProps = Omit<InputProps, 'inputSize' | 'tooltip' | 'name'> & {
  /** Dotted path of the value in the form. */
  name: string;
  label?: string;
  /** Shown and typed in this unit; the form holds SI. */
  typedUnit?: TypedUnit | null;
  tyrePressureShorthand?: boolean;
  toolTip?: string;
  toolTipPlace?: ToolTipPlace;
};

/** A compact field of the enclosing form, for tables of fields. */
export function InputFormFieldSmall({
  name,
  label,
  type = 'text',
  typedUnit,
  tyrePressureShorthand,
  textAlign = 'right',
  toolTip,
  toolTipPlace,
  state,
  ...rest
}: InputFormFieldSmallProps) {
  const { value, error, ref, onChange, onBlur } = useLegacyField(name);
  const ownId = useId();
  const id = rest.id ?? ownId;
  const isNumber = type === 'number';
  // Someone who types "1" on the way to "1.5" must not find "1.00" there. `stored` tells whether it is still their value.
  const [typing, setTyping] = useState<{ text: string; stored: unknown } | null>(null);
  const options = { type: 'number', typedUnit, tyrePressureShorthand } as const;

  const change = (event: ChangeEvent<HTMLInputElement>) => {
    if (!isNumber) return onChange(event);
    const text = event.target.value;
    const parsed = parseInputStringToServerValue({ ...options, input: text });
    const stored = Number.isFinite(parsed) ? parsed : null;
    setTyping({ text, stored });
    onChange(stored);
  };
  const leave = (event: FocusEvent<HTMLInputElement>) => {
    setTyping(null);
    onBlur();
    rest.onBlur?.(event);
  };
  const shown = isNumber ? convertServerValueToDisplayString({ ...options, value }) : (value ?? '');

  return (
    <CustomTooltipWrapper content={toolTip} place={toolTipPlace} className="block w-full cursor-auto">
      <div className="min-w-0">
        {label && (
          <label htmlFor={id}>
            <FieldLabel required={rest.required}>{label}</FieldLabel>
          </label>
        )}
        <Input
          inputSize="condensed"
          // A number input of the browser takes no decimal comma.
          type={isNumber ? 'text' : type}
          inputMode={isNumber ? 'decimal' : undefined}
          textAlign={textAlign}
          state={state ?? (error ? 'error' : 'idle')}
          tooltip={error}
          value={typing && Object.is(typing.stored, value) ? typing.text : shown}
          onChange={change}
          {...rest}
          id={id}
          name={name}
          ref={ref}
          onBlur={leave}
        />
      </div>
    </CustomTooltipWrapper>
  );
}
