import { isEqual } from 'es-toolkit';
import { memo } from 'react';
import { type Control, type FieldPath, useForm, useWatch } from 'react-hook-form';
import { availablePlotTimeBase } from '../../domain/plot/plot-config.ts';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { CheckboxField } from '../../ui/form/CheckboxField.tsx';
import { CustomForm } from '../../ui/form/CustomForm.tsx';
import { ModalFormUnboundButtons } from '../../ui/form/ModalFormUnbound.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import { useFlexLayoutContext } from '../../workspace/FlexLayoutContext.ts';
import type { ControlledPanelSettingsProps } from '../../workspace/panel-settings.ts';
import { AxesFields } from './AxesFields.tsx';
import { ChannelSearch } from './ChannelSearch.tsx';
import { ChannelSelect } from './ChannelSelect.tsx';
import { ConfigSection } from './ConfigSection.tsx';
import { ConstantLineFields } from './ConstantLineFields.tsx';
import { FILTER_OPERATOR_LIST } from './custom-filter.ts';
import { FieldLine } from './FieldLine.tsx';
import { FieldRows } from './FieldRows.tsx';
import { optionsOf } from './optionsOf.ts';
import {
  newMarkerSizeRow,
  newPlotCustomFilter,
  newPlotYChannel,
  type PlotTabConfig,
  simResultTypeOptions,
} from './plot-tab-config.ts';
import { useChannelKeyTree } from './useChannelKeyTree.ts';
import { YChannelFields } from './YChannelFields.tsx';

const required = { required: true };
const timeBases = Object.entries(availablePlotTimeBase).map(([value, label]) => ({ label, value }));
const axisTypes = [
  { label: 'Time', value: 'TIME' },
  { label: 'Data', value: 'DATA' },
];
const operators = optionsOf(FILTER_OPERATOR_LIST);

type Form = { control: Control<PlotTabConfig> };

/** The settings of a plot. What they hold beside these fields stays. */
export const KpiPlotConfig = memo(function KpiPlotConfig({
  nodeConfig,
  onNodeConfigChange,
}: ControlledPanelSettingsProps<PlotTabConfig>) {
  const { control, formState, handleSubmit } = useForm<PlotTabConfig>({ defaultValues: nodeConfig });
  const [channels, setChannels] = useChannelKeyTree();
  useUnsavedChanges(formState.isDirty && !formState.isSubmitSuccessful);
  return (
    <CustomForm size="sm" spacing="tight" onSubmit={handleSubmit((config) => onNodeConfigChange(config))}>
      <GeneralFields control={control} />
      <ConfigSection title="Channels:">
        <ChannelSearch channels={channels} setChannels={setChannels} />
        <XChannelFields control={control} channels={channels} />
        <FieldRows
          control={control}
          name="yChannel"
          item="y channel"
          add="Add Y Channel"
          newRow={newPlotYChannel}
          columns="minmax(12rem, 2fr) minmax(7rem, 1fr) repeat(3, 5rem) repeat(3, 7.5rem)"
        >
          {(index) => <YChannelFields control={control} channels={channels} index={index} />}
        </FieldRows>
      </ConfigSection>
      <ConfigSection title="Marker Size Definition:">
        <ChannelSelect
          control={control}
          name="markerSizeConfig.referenceChannel"
          label="Reference Channel"
          channels={channels}
        />
        <FieldRows
          control={control}
          name="markerSizeConfig.data"
          item="marker size"
          add="Add Marker Size"
          newRow={newMarkerSizeRow}
          columns="8rem 8rem"
        >
          {(index) => (
            <>
              <NumberField
                control={control}
                name={`markerSizeConfig.data.${index}.value`}
                label="< than:"
                rules={required}
              />
              <NumberField
                control={control}
                name={`markerSizeConfig.data.${index}.markerSize`}
                label="Marker Size"
                rules={required}
              />
            </>
          )}
        </FieldRows>
      </ConfigSection>
      <AxesFields control={control} />
      <ConstantLineFields control={control} />
      <ConfigSection title="Custom Filters:">
        <FieldRows
          control={control}
          name="customFilters"
          item="filter"
          add="Add Filter"
          newRow={newPlotCustomFilter}
          columns="5rem minmax(12rem, 1fr) 7.5rem 7.5rem"
        >
          {(index) => (
            <>
              <CheckboxField control={control} name={`customFilters.${index}.enabled`} label="Enabled" />
              <TextField
                control={control}
                name={`customFilters.${index}.filterName`}
                label="Filter Channel"
                rules={required}
              />
              <SelectFieldSingle
                control={control}
                name={`customFilters.${index}.operator`}
                label="Operator"
                options={operators}
                rules={required}
              />
              <NumberField
                control={control}
                name={`customFilters.${index}.filterInput`}
                label="Value"
                rules={required}
              />
            </>
          )}
        </FieldRows>
      </ConfigSection>
      <ModalFormUnboundButtons confirmButtonLabel="Apply" />
    </CustomForm>
  );
}, isEqual);

function GeneralFields({ control }: Form) {
  const intendedFor = useFlexLayoutContext((layout) => layout.intendedFor);
  const isSim = useWatch({ control, name: 'timeBase' }) === 'Sim';
  return (
    <ConfigSection title="General:">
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
      <div className="flex flex-wrap gap-x-6 gap-y-1 *:w-fit">
        <CheckboxField control={control} name="options.showDataInLegend" label="Show Legend" labelPosition="after" />
        <CheckboxField
          control={control}
          name="options.showAllToolTips"
          label="Show All Tool Tips"
          labelPosition="after"
        />
      </div>
    </ConfigSection>
  );
}

const XChannelFields = ({ control, channels }: Form & { channels: TreeEntry[] }) => {
  const number = (name: FieldPath<PlotTabConfig>, label: string) => (
    <NumberField control={control} name={name} label={label} rules={required} />
  );
  return (
    <FieldLine columns="minmax(12rem, 2fr) minmax(7rem, 1fr) repeat(3, 5rem) 7.5rem">
      <ChannelSelect control={control} name="xChannel.name" label="x Channel" channels={channels} required />
      <TextField control={control} name="xChannel.label" label="Label" />
      {number('xChannel.gain', 'Gain')}
      {number('xChannel.offset', 'Offset')}
      {number('xChannel.decimals', 'Decimals')}
      <SelectFieldSingle control={control} name="xAxisType" label="Axis Type" options={axisTypes} rules={required} />
    </FieldLine>
  );
};
