import { type KeyboardEvent, useRef } from 'react';
import { fieldSuffix } from '../../domain/field-text.ts';
import { notNullish } from '../../domain/guards.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { StyledInput } from '../../ui/stateful-form/StyledInput.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { listMistake, listText, type NumberList, typedList } from './number-list.ts';

interface NumberListFieldProps {
  name: string;
  label: string;
  /** Shown and typed in this unit; the form holds SI. */
  typedUnit?: TypedUnit;
  /** What is no number leaves no place behind: the figures belong to no others. */
  skipsGaps?: boolean;
}

/** A row of figures, separated by commas. The form holds their text while it is typed, and then the list. */
export function NumberListField({ name, label, typedUnit, skipsGaps }: NumberListFieldProps) {
  const { isReadOnly } = useChassisSpecContext();
  const kind = { typedUnit };
  const mistakeIn = (typed: unknown) => (typeof typed === 'string' ? listMistake(typed, kind) : undefined);
  const { value, ref, error, onChange, onBlur } = useStatefulField(name, mistakeIn);
  const isTyped = typeof value === 'string';
  const before = useRef<NumberList>([]);
  const finish = () => {
    if (!isTyped || mistakeIn(value)) return;
    const list = typedList(value, kind, before.current);
    onChange(skipsGaps ? list.filter(notNullish) : list);
  };
  return (
    <StyledInput
      ref={ref}
      name={name}
      label={label}
      errorMessage={mistakeIn(value) ?? error}
      canFail
      suffix={fieldSuffix(kind) || undefined}
      textAlign="left"
      tooltip="Numbers, separated by commas"
      disabled={isReadOnly}
      data-testid={`inputformfield-${name}`}
      value={isTyped ? value : listText(value ?? [], kind)}
      onChange={({ currentTarget }) => {
        if (!isTyped) before.current = value ?? [];
        onChange(currentTarget.value);
      }}
      onBlur={() => {
        finish();
        onBlur();
      }}
      // The form around it is sent by this key, and must find the list.
      onKeyDown={({ key }: KeyboardEvent) => key === 'Enter' && finish()}
    />
  );
}
