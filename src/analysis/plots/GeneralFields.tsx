/*
 * Lets the user choose what a plot is about and what it shows beside its traces. The fields write
 * straight into the form behind control, so no state is kept here, and the chosen time base
 * decides which of the scope fields appear. Both groups are exported, so they can also be placed
 * without the section around them.
 */
import { type Control, useWatch } from 'react-hook-form';
import { availablePlotTimeBase } from '../../domain/plot/plot-config.ts';
import { CheckboxField } from '../../ui/form/CheckboxField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import { ConfigSection } from './ConfigSection.tsx';
import { type PlotTabConfig, simResultTypeOptions } from './plot-tab-config.ts';

const required = { required: true };
/**
 * The key of an entry becomes the stored value and its text the label. The list is built once,
 * when the module loads.
 */
const timeBases = Object.entries(availablePlotTimeBase).map(([value, label]) => ({ label, value }));

type Props = { control: Control<PlotTabConfig> };

export const GeneralFields = ({ control }: Props) => (
  <ConfigSection title="General:">
    <ScopeFields control={control} />
    <ShownFields control={control} />
  </ConfigSection>
);

/** What a plot is about. */
export function ScopeFields({ control }: Props) {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  // useWatch renders these fields again when the time base changes, so the ones that depend on it
  // come and go at once.
  const isSim = useWatch({ control, name: 'timeBase' }) === 'Sim';
  // In a SIMULATION layout with time base 'Lap' the result type shows but the group doesn't; with
  // 'Sim' both show, whatever the layout.
  return (
    <div className="flex flex-wrap items-end gap-2 *:w-60">
      <SelectFieldSingle control={control} name="timeBase" label="Time Base" options={timeBases} rules={required} />
      {(isSim || intendedFor === 'SIMULATION') && (
        <SelectFieldSingle
          control={control}
          name="dataScope"
          label="Sim Result Type"
          options={simResultTypeOptions}
          rules={required}
        />
      )}
      {isSim && <TextField control={control} name="dataGroup" label="Data Selection Group" />}
    </div>
  );
}

/** What a plot shows beside its traces. */
export const ShownFields = ({ control }: Props) => (
  <div className="flex flex-wrap gap-x-6 gap-y-1 *:w-fit">
    <CheckboxField control={control} name="options.showDataInLegend" label="Show Legend" labelPosition="after" />
    <CheckboxField control={control} name="options.showAllToolTips" label="Show All Tool Tips" labelPosition="after" />
  </div>
);
