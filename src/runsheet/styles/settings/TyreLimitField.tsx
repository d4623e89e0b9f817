import { useWatch } from 'react-hook-form';
import { NumberField } from '../../../ui/form/NumberField.tsx';
import { tyreFormats } from '../../tyres/tyre-formats.ts';
import type { SettingProps } from './setting.ts';

/** The unit of a row's limits goes by the first part of its field's name. */
export function typedUnitForTyreTableField(field: string, block: Parameters<typeof tyreFormats>[0]) {
  // Theirs are the units of the boxes, whatever the block shows its values in.
  const formats = tyreFormats({ ...block, pressureUnit: null, temperatureUnit: null });
  const quantities = { P: formats.pressure, T: formats.temperature, H: formats.tread, PRE: formats.mileage };
  return quantities[field.split('_')[0] as keyof typeof quantities]?.typedUnit;
}

export function TyreLimitField({ form: { control }, name, label }: SettingProps) {
  const [row] = name.split(/\.\w+\.limit$/);
  const field: string | null = useWatch({ control, name: `${row}.field` });
  const block = useWatch({ control }) as Parameters<typeof tyreFormats>[0];
  return (
    <NumberField
      control={control}
      name={name}
      aria-label={label}
      typedUnit={typedUnitForTyreTableField(field ?? '', block)}
      maxDecimals={3}
      tyrePressureShorthand
    />
  );
}
