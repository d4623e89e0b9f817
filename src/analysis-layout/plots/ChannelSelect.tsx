import type { Control, FieldPath } from 'react-hook-form';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import type { PlotTabConfig } from './plot-tab-config.ts';

type Props = {
  control: Control<PlotTabConfig>;
  name: FieldPath<PlotTabConfig>;
  label: string;
  channels: TreeEntry[];
  required?: boolean;
};

/** A channel that isn't among those of the last search stays as it is. */
export const ChannelSelect = ({ channels, required, ...field }: Props) => (
  <SelectFieldSingle
    {...field}
    rules={{ required }}
    options={channels}
    nullable={!required}
    valuesNotInOptions="show-value-as-label"
    selectionDisplayLabel="selecteds-and-ancestors"
  />
);
