/*
 * Edits the data group and the result type of the legend in a form state of its own. Only
 * submitting hands them to onNodeConfigChange; until then useUnsavedChanges is told that something
 * is pending.
 */
import { useForm } from 'react-hook-form';
import { simResultTypeOptions } from '../../analysis/plots/plot-tab-config.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { CustomForm } from '../../ui/form/CustomForm.tsx';
import { ModalFormUnboundButtons } from '../../ui/form/ModalFormUnbound.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { useUnsavedChanges } from '../../ui/unsaved.ts';
import type { ControlledPanelSettingsProps } from '../../workspace/panel-settings.ts';
import type { LegendSettings } from './legend-settings.ts';

/** Which results the legend lists, and for which plots it switches them. */
export function SimulationPlotLegendConfig({
  nodeConfig,
  onNodeConfigChange,
}: ControlledPanelSettingsProps<LegendSettings>) {
  // The defaults are taken when the form mounts; a later change of nodeConfig doesn't overwrite
  // what is being typed.
  const { control, formState, handleSubmit } = useForm<LegendSettings>({ defaultValues: nodeConfig });
  // Submitting doesn't reset the form, so it stays dirty; the second condition ends the pending
  // state.
  useUnsavedChanges(formState.isDirty && !formState.isSubmitSuccessful);
  const submit = handleSubmit(({ simResultFilter, dataGroup }) => {
    // The settings schema is loose, so the form values may carry other keys. Just these two are
    // passed on.
    onNodeConfigChange({ simResultFilter, dataGroup });
    showSuccessNotification('Legend configuration updated');
  });
  return (
    <CustomForm onSubmit={submit} className="flex flex-col gap-2">
      <TextField control={control} name="dataGroup" label="Data Selection Group:" />
      <SelectFieldSingle
        control={control}
        name="simResultFilter"
        label="Select Simulation Type to show:"
        options={simResultTypeOptions}
      />
      <ModalFormUnboundButtons confirmButtonLabel="Apply" />
    </CustomForm>
  );
}
