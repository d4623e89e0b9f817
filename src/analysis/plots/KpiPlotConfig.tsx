/*
 * Edits a copy of a plot's settings in a form and hands the whole of it to onNodeConfigChange when
 * Apply passes validation. The channel tree, which a search can replace, is narrowed to the chosen
 * time base before the channel fields offer it. The memo compares props deeply, so a new but equal
 * config object causes no render.
 */
import { isEqual } from 'es-toolkit';
import { memo, useMemo } from 'react';
import { type Control, useForm, useWatch } from 'react-hook-form';
import { channelsFor } from '../../domain/plot/channels.ts';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import { CustomForm } from '../../ui/form/CustomForm.tsx';
import { ModalFormUnboundButtons } from '../../ui/form/ModalFormUnbound.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import type { ControlledPanelSettingsProps } from '../../workspace/panel-settings.ts';
import { AxesFields } from './AxesFields.tsx';
import { ChannelSearch } from './ChannelSearch.tsx';
import { ChannelSelect } from './ChannelSelect.tsx';
import { ConfigSection } from './ConfigSection.tsx';
import { ConstantLineFields } from './ConstantLineFields.tsx';
import { CustomFilterFields } from './CustomFilterFields.tsx';
import { FieldRows } from './FieldRows.tsx';
import { GeneralFields } from './GeneralFields.tsx';
import { newMarkerSizeRow, newPlotYChannel, type PlotTabConfig } from './plot-tab-config.ts';
import { useChannelKeyTree } from './useChannelKeyTree.ts';
import { XChannelFields } from './XChannelFields.tsx';
import { YChannelFields } from './YChannelFields.tsx';

const required = { required: true };

type Form = { control: Control<PlotTabConfig> };

/** The settings of a plot. What they hold beside these fields stays. */
export const KpiPlotConfig = memo(function KpiPlotConfig({
  nodeConfig,
  onNodeConfigChange,
}: ControlledPanelSettingsProps<PlotTabConfig>) {
  // The defaults take in all of nodeConfig, so settings without a field, such as a margin, are
  // still there on submit. They are read at the first render; a later nodeConfig doesn't reset the
  // form.
  const { control, formState, handleSubmit } = useForm<PlotTabConfig>({ defaultValues: nodeConfig });
  const [channels, setChannels] = useChannelKeyTree();
  const offered = useOfferedChannels(control, channels);
  // Handing on the config doesn't change the defaults, so the form stays dirty after Apply; the
  // second condition is what ends the warning.
  useUnsavedChanges(formState.isDirty && !formState.isSubmitSuccessful);
  // A row's columns string needs a width for each of its fields: that of the y channels gives 1 +
  // 1 + 3 + 3 = 8, and FieldRows appends an auto column for its remove button. A field added to a
  // row needs a width too.
  return (
    <CustomForm size="sm" spacing="tight" onSubmit={handleSubmit((config) => onNodeConfigChange(config))}>
      <GeneralFields control={control} />
      <ConfigSection title="Channels:">
        <ChannelSearch channels={channels} setChannels={setChannels} />
        <XChannelFields control={control} channels={offered.x} />
        <FieldRows
          control={control}
          name="yChannel"
          item="y channel"
          add="Add Y Channel"
          newRow={newPlotYChannel}
          columns="minmax(12rem, 2fr) minmax(7rem, 1fr) repeat(3, 5rem) repeat(3, 7.5rem)"
        >
          {(index) => <YChannelFields control={control} channels={offered.y} index={index} />}
        </FieldRows>
      </ConfigSection>
      <ConfigSection title="Marker Size Definition:">
        <ChannelSelect
          control={control}
          name="markerSizeConfig.referenceChannel"
          label="Reference Channel"
          channels={offered.marker}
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
      <CustomFilterFields control={control} />
      <ModalFormUnboundButtons confirmButtonLabel="Apply" />
    </CustomForm>
  );
}, isEqual);

/** Those that draw on the chosen time base. Markers differ between laps only. */
function useOfferedChannels(control: Form['control'], channels: TreeEntry[]) {
  // Watching the time base offers other channels as soon as it changes, before anything is
  // applied.
  const timeBase = useWatch({ control, name: 'timeBase' });
  return useMemo(() => {
    // As long as no time base is chosen, x and y offer the whole tree.
    const offer = (axis: 'x' | 'y') => (timeBase ? channelsFor(channels, timeBase, axis) : channels);
    // With time base 'Run', x and y get the channels for 'Run', while the marker list is still
    // made for 'Lap' on the y axis. The memo keeps the three lists the same objects until the tree
    // or the time base changes.
    return { x: offer('x'), y: offer('y'), marker: channelsFor(channels, 'Lap', 'y') };
  }, [channels, timeBase]);
}
