/*
 * Binds a colour picker to one value of the enclosing form: while that value is empty the picker
 * shows the default colour, and a change that comes without a colour stores the default, never an
 * empty value.
 */
import { ColorPicker } from '../ColorPicker.tsx';
import { useLegacyField } from './LegacyForm.tsx';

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
  const { value, onChange } = useLegacyField(name);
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
