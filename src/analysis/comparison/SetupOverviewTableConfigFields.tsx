/*
 * Shows the settings form of the setup comparison table and hands the result to the panel when it
 * is applied. The form keeps its own copy of the configuration, so edits reach the table only
 * through apply, after the schema has accepted the rows. The channel tree is held here because the
 * search changes it and the rows offer its entries. Unsaved edits are tracked by a small component
 * that draws nothing.
 */
import { isEqual } from 'es-toolkit';
import { memo } from 'react';
import { type Control, useForm, useFormState } from 'react-hook-form';
import { showErrorNotification, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { CustomForm } from '../../ui/form/CustomForm.tsx';
import { ModalFormUnboundButtons } from '../../ui/form/ModalFormUnbound.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import type { ControlledPanelSettingsProps } from '../../workspace/panel-settings.ts';
import { ChannelSearch } from '../plots/ChannelSearch.tsx';
import { ConfigSection } from '../plots/ConfigSection.tsx';
import { useChannelKeyTree } from '../plots/useChannelKeyTree.ts';
import { SetupOverviewTableRows } from './SetupOverviewTableRows.tsx';
import { type SetupOverviewTableConfig, setupOverviewTableConfigSchema } from './setup-overview-config.ts';

/**
 * The empty string stands for no grouping and is also the initial value, so that the select has an
 * entry to show.
 */
const groupings = [
  { label: 'None', value: '' },
  { label: 'Contestant', value: 'contestant' },
  { label: 'Session', value: 'session' },
];
/**
 * The values are also the keys of the sizes map in SetupOverviewTableContent, so a size added here
 * needs an entry there.
 */
const fontSizes = [
  { label: 'Extra Small', value: 'text-xs' },
  { label: 'Small', value: 'text-sm' },
  { label: 'Base', value: 'text-base' },
  { label: 'Large', value: 'text-lg' },
];
/**
 * The values are real booleans, as the table tests horizontal directly; the string "false" would
 * count as true.
 */
const layouts = [
  { label: 'Vertical', value: false },
  { label: 'Horizontal', value: true },
];

/**
 * Fills whatever a partial or new configuration lacks. It is spread first, so that stored values
 * win: a stored fontSize of text-lg replaces text-sm, while a missing layout becomes vertical.
 */
const initial: SetupOverviewTableConfig = { groupBy: '', fontSize: 'text-sm', horizontal: false, fields: [] };

/** The settings of the setup comparison table. */
export const SetupOverviewTableConfigFields = memo(function SetupOverviewTableConfigFields({
  nodeConfig,
  onNodeConfigChange,
}: ControlledPanelSettingsProps<Partial<SetupOverviewTableConfig>>) {
  // Default values are taken when the form is created, so a later nodeConfig does not overwrite
  // what is being edited.
  const { control, handleSubmit, setValue } = useForm<SetupOverviewTableConfig>({
    defaultValues: { ...initial, ...nodeConfig },
  });
  const [channels, setChannels] = useChannelKeyTree('table');
  // Runs only after the rules of the registered fields have passed.
  const apply = (config: SetupOverviewTableConfig) => {
    // What was never in sight has not been checked by its fields.
    const fault = setupOverviewTableConfigSchema.safeParse(config).error?.issues[0].path[1];
    // An issue in a row has a path such as fields, 2, elements, so its second part is the row's
    // index, reported as row 3. The test is against undefined because index 0 is a valid fault.
    // Returning here keeps the incomplete configuration from the panel.
    if (fault !== undefined) return showErrorNotification(`Row ${Number(fault) + 1} is not complete`);
    onNodeConfigChange(config);
    showSuccessNotification('Table configuration updated');
  };
  return (
    <CustomForm size="sm" spacing="tight" onSubmit={handleSubmit(apply)}>
      <UnsavedSettings control={control} />
      <ConfigSection title="General:">
        <div className="flex flex-wrap items-end gap-2 *:w-40 *:last:w-80">
          <SelectFieldSingle control={control} name="groupBy" label="Group by" options={groupings} />
          <SelectFieldSingle control={control} name="fontSize" label="Font size" options={fontSizes} />
          <SelectFieldSingle
            control={control}
            name="horizontal"
            label="Layout"
            options={layouts}
            toolTipText="Vertical = 1 column per run. Horizontal = 1 row per run."
          />
          <TextField
            control={control}
            name="startNumberSort"
            label="User based start number sorting"
            placeholder="Please enter start numbers comma separated"
          />
        </div>
      </ConfigSection>
      <ConfigSection title="Table Configuration:">
        <ChannelSearch target="table" channels={channels} setChannels={setChannels} />
        <SetupOverviewTableRows control={control} setValue={setValue} channels={channels} />
      </ConfigSection>
      <ModalFormUnboundButtons confirmButtonLabel="Apply" />
    </CustomForm>
  );
}, isEqual);

/** By itself, since the first key would otherwise draw a thousand fields anew. */
function UnsavedSettings({ control }: { control: Control<SetupOverviewTableConfig> }) {
  // The form state reports only changes of properties that were read while drawing, so both have
  // to be read here on each render.
  const { isDirty, isSubmitSuccessful } = useFormState({ control });
  useUnsavedChanges(isDirty && !isSubmitSuccessful);
  // The component exists for its subscription alone.
  return null;
}
