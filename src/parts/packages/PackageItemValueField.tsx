/*
 * Chooses the input for one value of a package from the kind that its key has on the given chassis
 * specification. Each input is bound to the form through the field name, so nothing is passed back
 * to the caller. Parts, booleans, choices and axes have their own branches, keys of unknown kind
 * get a text field that recognises numbers, and the remaining kinds share one field with an
 * optional unit.
 */
import { useMemo } from 'react';
import { useFormContext } from 'react-hook-form';
import { UnitTypedFormField } from '../../ui/form/UnitTypedFormField.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { InputFormFieldSmall } from '../../ui/stateful-form/InputFormFieldSmall.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { PackagePartSelect } from './PackagePartSelect.tsx';
import type { PackageChassisSpec } from './package-keys.ts';
import { type ValueKind, valueKindOf } from './package-value.ts';

interface PackageItemValueFieldProps {
  /** Where the form holds the value. */
  name: string;
  /** The key of the setup that it sets. */
  path: string;
  chassisSpec: PackageChassisSpec;
  disabled: boolean;
}

/** The value that a package sets, as the setup sheet edits it there. */
export function PackageItemValueField({ name, path, chassisSpec, disabled }: PackageItemValueFieldProps) {
  const kind = useMemo(() => valueKindOf(path, chassisSpec), [path, chassisSpec]);
  const field = { name, disabled, 'aria-label': 'Value', className: 'flex-1' };
  switch (kind.type) {
    case 'part':
      return <PackagePartSelect name={name} path={path} chassisSpec={chassisSpec} disabled={disabled} />;
    case 'boolean':
      return <BooleanField name={name} disabled={disabled} />;
    case 'select':
      return <ChoiceField {...field} kind={kind} />;
    // The value is an object with one entry per axis, so each input has a name of its own: an axis
    // x of items.2.value is items.2.value.x.
    case 'axes':
      return (
        <div className="flex gap-1">
          {kind.axes.map((axis) => (
            <UnitTypedFormField
              key={axis}
              name={`${name}.${axis}`}
              aria-label={axis}
              tooltip={axis}
              type="number"
              typedUnit={kind.typedUnit}
              disabled={disabled}
            />
          ))}
        </div>
      );
    case 'any':
      return <AnyField {...field} />;
  }
  // The kinds left after the switch serve directly as the type of the input, and only a number
  // brings a unit.
  const typedUnit = kind.type === 'number' ? kind.typedUnit : undefined;
  return <UnitTypedFormField {...field} type={kind.type} typedUnit={typedUnit} />;
}

type FieldProps = { name: string; disabled: boolean; className?: string };

function BooleanField({ name, disabled }: FieldProps) {
  const { value, onChange } = useStatefulField(name);
  // Null, undefined and the empty string count as off, so the first click writes true.
  const isOn = value === true;
  return <StyledCheckBox label="Boolean" checked={isOn} disabled={disabled} onChange={() => onChange(!isOn)} />;
}

function ChoiceField({ kind, ...field }: FieldProps & { kind: Extract<ValueKind, { type: 'select' }> }) {
  const { value } = useStatefulField(field.name);
  const { choices, former, typedUnit } = kind;
  // A stored value that is no longer among the choices gets an option of its own, or the select
  // couldn't show it. With choices 5 and 6 and a stored "7", a third option is added, labelled by
  // the former choice if there is one and otherwise by the value itself.
  const isOffered = !value || !!typedUnit || choices.some((choice) => choice.value === String(value));
  const kept = former?.find((choice) => choice.value === value) ?? { label: String(value), value: String(value) };
  return (
    <UnitTypedFormField {...field} type="select" savesChoice typedUnit={typedUnit} tyrePressureShorthand>
      <option value="" />
      {[...choices, ...(isOffered ? [] : [kept])].map((choice) => (
        <option key={choice.value} value={choice.value}>
          {choice.label}
        </option>
      ))}
    </UnitTypedFormField>
  );
}

/** Nobody knows what the key measures: what reads as a number is one. */
function AnyField({ name, ...field }: FieldProps) {
  const { getValues, setValue } = useFormContext();
  // Runs on blur, because converting while someone types would break a half-written number such as
  // "1,". "1,5" becomes 1.5 and "-3" becomes -3, while "5 mm" and an empty field stay as they are.
  const readNumber = () => {
    const text = String(getValues(name) ?? '').trim();
    if (/^-?\d+([.,]\d+)?$/.test(text)) setValue(name, Number(text.replace(',', '.')), { shouldDirty: true });
  };
  return <InputFormFieldSmall {...field} name={name} textAlign="left" onBlur={readNumber} />;
}
