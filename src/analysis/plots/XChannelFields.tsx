/*
 * Lays out the settings of a plot's x channel and its axis type on one line. The fields share the
 * `control` of one react-hook-form form and find their values by path, so this component holds no
 * state.
 */
import type { Control, FieldPath } from 'react-hook-form';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { ChannelSelect } from './ChannelSelect.tsx';
import { FieldLine } from './FieldLine.tsx';
import type { PlotTabConfig } from './plot-tab-config.ts';

const required = { required: true };
const decimals = { step: 1, min: 0 };
const axisTypes = [
  { label: 'Time', value: 'TIME' },
  { label: 'Data', value: 'DATA' },
];

export const XChannelFields = ({ control, channels }: { control: Control<PlotTabConfig>; channels: TreeEntry[] }) => {
  // The numeric fields differ in path, label and limits only. A missing `kind` spreads to nothing,
  // so gain and offset get no step or minimum here, whereas decimals get a step of 1 and a minimum
  // of 0.
  const number = (name: FieldPath<PlotTabConfig>, label: string, kind?: { step: number; min: number }) => (
    <NumberField control={control} name={name} label={label} rules={required} {...kind} />
  );
  return (
    <FieldLine columns="minmax(12rem, 2fr) minmax(7rem, 1fr) repeat(3, 5rem) 7.5rem">
      <ChannelSelect control={control} name="xChannel.name" label="x Channel" channels={channels} required />
      <TextField control={control} name="xChannel.label" label="Label" />
      {number('xChannel.gain', 'Gain')}
      {number('xChannel.offset', 'Offset')}
      {number('xChannel.decimals', 'Decimals', decimals)}
      <SelectFieldSingle control={control} name="xAxisType" label="Axis Type" options={axisTypes} rules={required} />
    </FieldLine>
  );
};
