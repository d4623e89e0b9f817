/*
 * Renders the settings of one y channel: its name and label, then its numbers and its looks from
 * two tables. Values live in the form behind `control`, under `yChannel.<index>`.
 */
import type { Control } from 'react-hook-form';
import { plotLineModes, plotLineStyles, plotMarkerSymbols } from '../../domain/plot/plot-config.ts';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { ChannelSelect } from './ChannelSelect.tsx';
import { optionsOf } from './optionsOf.ts';
import type { PlotTabConfig } from './plot-tab-config.ts';

/**
 * `as const` keeps the field names literal, so that `yChannel.${index}.${field}` is typed as a
 * path of the form and not as any string.
 */
const numbers = [
  ['gain', 'Gain', {}],
  ['offset', 'Offset', {}],
  ['decimals', 'Decimals', { step: 1, min: 0 }],
] as const;
/**
 * These have no `required` rule and may stay unset; a plot of simulation results then draws solid
 * lines with circles.
 */
const looks = [
  ['lineStyle', 'Line Style', optionsOf<string>(plotLineStyles)],
  ['markerSymbol', 'Marker Style', optionsOf<string>(plotMarkerSymbols)],
  ['mode', 'Draw', optionsOf<string>(plotLineModes)],
] as const;

type Props = { control: Control<PlotTabConfig>; channels: TreeEntry[]; index: number };

/**
 * A fragment adds no element of its own, so the fields become direct children of whatever layout
 * surrounds them.
 */
export const YChannelFields = ({ control, channels, index }: Props) => (
  <>
    <ChannelSelect control={control} name={`yChannel.${index}.name`} label="y Channel" channels={channels} required />
    <TextField control={control} name={`yChannel.${index}.label`} label="Label" />
    {numbers.map(([field, label, kind]) => (
      <NumberField
        key={field}
        control={control}
        name={`yChannel.${index}.${field}`}
        label={label}
        rules={{ required: true }}
        {...kind}
      />
    ))}
    {looks.map(([field, label, options]) => (
      <SelectFieldSingle
        key={field}
        control={control}
        name={`yChannel.${index}.${field}`}
        label={label}
        options={options}
      />
    ))}
  </>
);
