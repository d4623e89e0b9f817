/*
 * Shows the axis settings of a plot, one line for x and one for y. Both lines come from `Axis`,
 * which builds its field names from the `axis` and `scale` it is given and watches the scaling
 * method to decide whether limits can be entered.
 */
import { type Control, useWatch } from 'react-hook-form';
import { AxisScalingOptions } from '../../domain/plot/plot-config.ts';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { ConfigSection } from './ConfigSection.tsx';
import { FieldLine } from './FieldLine.tsx';
import { optionsOf } from './optionsOf.ts';
import type { PlotTabConfig } from './plot-tab-config.ts';

const scalings = optionsOf(Object.values(AxisScalingOptions));

type Form = { control: Control<PlotTabConfig> };

export const AxesFields = ({ control }: Form) => (
  <ConfigSection title="Axes Settings:">
    <Axis control={control} axis="xAxis" scale="xScale" label="X AxisLabel" />
    <Axis control={control} axis="yAxis" scale="yScale" label="Y Axis Label" />
  </ConfigSection>
);

/**
 * `axis` and `scale` must name the same axis, since the types would also allow a mixed pair.
 */
type AxisProps = Form & { axis: 'xAxis' | 'yAxis'; scale: 'xScale' | 'yScale'; label: string };

function Axis({ control, axis, scale, label }: AxisProps) {
  // Watched rather than read once, so the limits lock or unlock as soon as another method is
  // chosen.
  const isManual = useWatch({ control, name: `${scale}.method` }) === 'MANUAL';
  // An open end of the x axis follows the data.
  const rules = { required: isManual && scale === 'yScale' };
  // With MANUAL, y needs both Min and Max while x may leave either empty. With another method both
  // are disabled and not required.
  return (
    <FieldLine columns="minmax(12rem, 1fr) repeat(3, 7.5rem)">
      <TextField control={control} name={`${axis}.label`} label={label} />
      <SelectFieldSingle
        control={control}
        name={`${scale}.method`}
        label="Scaling Method"
        options={scalings}
        rules={{ required: true }}
      />
      <NumberField control={control} name={`${scale}.min`} label="Min" rules={rules} disabled={!isManual} />
      <NumberField control={control} name={`${scale}.max`} label="Max" rules={rules} disabled={!isManual} />
    </FieldLine>
  );
}
