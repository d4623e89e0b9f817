// The fields of a table within a form: compact, and named for assistive technology by the head of their column.

import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { InputFormFieldSmall } from '../../ui/stateful-form/InputFormFieldSmall.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { type UnitChoice, useSpecUnit } from '../version/units.ts';

interface CellProps {
  /**
   * The full path in the form, such as the path that `RowsField` hands to a cell, followed by the
   * name of the field.
   */
  name: string;
  label: string;
  required?: boolean;
  /** Stays open on a released version. */
  isAlwaysOpen?: boolean;
}

export function TextCell({ name, label, required }: CellProps) {
  const { isReadOnly } = useChassisSpecContext();
  return (
    <InputFormFieldSmall name={name} aria-label={label} required={required} textAlign="left" disabled={isReadOnly} />
  );
}

type NumberCellProps = CellProps & { unit?: UnitChoice; fallbackUnit?: string; prefix?: string };

export function NumberCell({ name, label, required, unit, fallbackUnit, prefix }: NumberCellProps) {
  const { isReadOnly } = useChassisSpecContext();
  // The hook has to run on each render, so without a `unit` it is asked for 'lengths' and the
  // answer is dropped below: the input then gets no typed unit.
  const typedUnit = useSpecUnit(unit ?? 'lengths', fallbackUnit);
  return (
    <InputFormFieldSmall
      type="number"
      name={name}
      aria-label={label}
      required={required}
      prefix={prefix}
      typedUnit={unit && typedUnit}
      disabled={isReadOnly}
    />
  );
}

export function BoxCell({ name, label, isAlwaysOpen }: CellProps) {
  const isReadOnly = useChassisSpecContext().isReadOnly && !isAlwaysOpen;
  // The text and number cells pass their name on to a form input; this one wires the checkbox to
  // the form itself. An unset value shows as unchecked without being written to the form.
  const { value, onChange, onBlur } = useStatefulField(name);
  return (
    <StyledCheckBox aria-label={label} checked={!!value} disabled={isReadOnly} onChange={onChange} onBlur={onBlur} />
  );
}
