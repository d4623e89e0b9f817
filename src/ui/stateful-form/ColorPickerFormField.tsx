/*
 * Shows one form value in a colour picker: an empty or missing value appears as the default colour
 * without being stored, while an update that carries no colour does store that default.
 */
import { ColorPicker } from '../ColorPicker.tsx';
import { useStatefulField } from './StatefulForm.tsx';

type ColorPickerFormFieldProps = {
  /** Dotted path of the value in the form. */
  name: string;
  label?: string;
  labelPosition?: 'left' | 'right';
  defaultColor?: string;
};

export function ColorPickerFormField({
  name,
  label,
  labelPosition,
  defaultColor = '#FFFFFF',
}: ColorPickerFormFieldProps) {
  const { value, onChange } = useStatefulField(name);
  return (
    <ColorPicker
      currentColor={value || defaultColor}
      defaultColor={defaultColor}
      label={label}
      labelPosition={labelPosition}
      updateFunction={(color) => onChange(color?.hex ?? defaultColor)}
    />
  );
}
