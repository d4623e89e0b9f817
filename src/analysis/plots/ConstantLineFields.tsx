/*
 * Edits the constant lines and ranges that a plot draws. `FieldRows` handles the list in the form
 * and calls back with an index for each row, and `Line` renders the fields of that row. The chosen
 * layout decides which of them are needed, so `Line` watches it and relabels, requires or disables
 * the others.
 */
import { type Control, useWatch } from 'react-hook-form';
import { plotLineStyles } from '../../domain/plot/plot-config.ts';
import { ColorPickerField } from '../../ui/form/ColorPickerField.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { ConfigSection } from './ConfigSection.tsx';
import { FieldRows } from './FieldRows.tsx';
import { optionsOf } from './optionsOf.ts';
import { newConstantLine, type PlotTabConfig } from './plot-tab-config.ts';

/**
 * `Line` compares the stored value with 'LINE' and 'RANGE', so these strings must stay the same in
 * both places.
 */
const layouts = [
  { label: 'Range', value: 'RANGE' },
  { label: 'Line', value: 'LINE' },
  { label: 'Lower', value: 'LOWER' },
  { label: 'Upper', value: 'UPPER' },
];
const orientations = optionsOf(['X', 'Y']);
const lineStyles = optionsOf<string>(plotLineStyles);

type Form = { control: Control<PlotTabConfig> };

export const ConstantLineFields = ({ control }: Form) => (
  <ConfigSection title="Channel Limits / Constant Lines:">
    <FieldRows
      control={control}
      name="constantLines"
      item="line"
      add="Add Constant Line / Range"
      newRow={newConstantLine}
      columns="6rem 7.5rem 7rem 7rem 7rem 7rem minmax(7.5rem, 1fr)"
    >
      {(index) => <Line control={control} index={index} />}
    </FieldRows>
  </ConfigSection>
);

function Line({ control, index }: Form & { index: number }) {
  // `as const` keeps the literal type, so that the names built from it still count as paths of the
  // form. Index 2 gives `constantLines.2.limit`, for example.
  const name = `constantLines.${index}` as const;
  const limit = useWatch({ control, name: `${name}.limit` });
  const [isLine, isRange] = [limit === 'LINE', limit === 'RANGE'];
  // RANGE needs both numbers, as Min and Max, and locks width and style. LINE needs one number
  // together with width and style. LOWER and UPPER need the one number alone, as they fill an area
  // up to or from it.
  return (
    <>
      <ColorPickerField control={control} name={`${name}.color`} label="Color" />
      <SelectFieldSingle
        control={control}
        name={`${name}.limit`}
        label="Layout"
        options={layouts}
        toolTipText="Lower fills everything below the value, Upper everything above it."
      />
      <NumberField
        control={control}
        name={`${name}.value.0`}
        label={isRange ? 'Min' : 'Value'}
        rules={{ required: true }}
      />
      <NumberField
        control={control}
        name={`${name}.value.1`}
        label={isRange ? 'Max' : '-'}
        rules={{ required: isRange }}
        disabled={!isRange}
      />
      <SelectFieldSingle
        control={control}
        name={`${name}.orientation`}
        label="Orientation"
        options={orientations}
        rules={{ required: true }}
      />
      <NumberField
        control={control}
        name={`${name}.lineWidth`}
        label="Line Width"
        rules={{ required: isLine }}
        disabled={!isLine}
      />
      <SelectFieldSingle
        control={control}
        name={`${name}.lineStyle`}
        label="Line Style"
        options={lineStyles}
        rules={{ required: isLine }}
        disabled={!isLine}
      />
    </>
  );
}
