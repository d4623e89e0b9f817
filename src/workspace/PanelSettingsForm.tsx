/*
 * Frames the fields of a small panel in a form with a save button. The caller draws the fields
 * from `control`, and a submit that passes validation hands the values to `onNodeConfigChange` and
 * then shows `done`.
 */
import type { ReactNode } from 'react';
import { type Control, type DefaultValues, type FieldValues, useForm } from 'react-hook-form';
import { showSuccessNotification } from '../frame/base/notifications.tsx';
import { CustomForm } from '../ui/form/CustomForm.tsx';
import { PlainButton } from '../ui/form/PlainButton.tsx';
import { useUnsavedChanges } from '../ui/unsaved.ts';
import type { ControlledPanelSettingsProps } from './panel-settings.ts';

type PanelSettingsFormProps<Config extends FieldValues> = ControlledPanelSettingsProps<Config> & {
  /** "Plot configuration updated" */
  done: string;
  /**
   * Fields have to be bound to this `control`, or their input never reaches the submitted config.
   */
  children: (control: Control<Config>) => ReactNode;
};

/** The few settings of a small panel, which are checked as they are chosen */
export function PanelSettingsForm<Config extends FieldValues>({
  children,
  done,
  nodeConfig,
  onNodeConfigChange,
}: PanelSettingsFormProps<Config>) {
  // The defaults are taken at the first render, so a later `nodeConfig` doesn't overwrite what is
  // being edited.
  const { control, formState, handleSubmit } = useForm<Config>({
    defaultValues: nodeConfig as DefaultValues<Config>,
    mode: 'onChange',
  });
  // Saving doesn't reset the form, so `isDirty` alone would still report changes after a
  // successful submit.
  useUnsavedChanges(formState.isDirty && !formState.isSubmitSuccessful);
  const submit = handleSubmit((config) => {
    onNodeConfigChange(config);
    showSuccessNotification(done);
  });
  return (
    <CustomForm onSubmit={submit} className="flex w-120 max-w-full flex-col gap-3">
      {children(control)}
      <PlainButton type="submit" variant="primary" skipBase className="w-fit">
        Save
      </PlainButton>
    </CustomForm>
  );
}
