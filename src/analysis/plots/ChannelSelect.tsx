import type { Control, FieldPath, FieldValues } from 'react-hook-form';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';

type Props<Config extends FieldValues> = {
  control: Control<Config>;
  name: FieldPath<Config>;
  label?: string;
  'aria-label'?: string;
  channels: TreeEntry[];
  required?: boolean | string;
};

/** A channel that isn't among those of the last search stays as it is. */
export const ChannelSelect = <Config extends FieldValues>({ channels, required, ...field }: Props<Config>) => (
  <SelectFieldSingle
    {...field}
    rules={{ required }}
    options={channels}
    nullable={!required}
    valuesNotInOptions="show-value-as-label"
    selectionDisplayLabel="selecteds-and-ancestors"
  />
);
