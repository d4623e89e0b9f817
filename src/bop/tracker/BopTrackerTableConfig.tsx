/*
 * Settings form for the fields that the tracker table shows, with bopFieldOptions as the list to
 * choose from. No rule forbids an empty choice; the table then shows a notice.
 */
import { SelectFieldMultiple } from '../../ui/form/SelectField.tsx';
import { PanelSettingsForm } from '../../workspace/PanelSettingsForm.tsx';
import type { ControlledPanelSettingsProps } from '../../workspace/panel-settings.ts';
import { bopFieldOptions, bopTrackerTableConfigSchema } from './panel-settings.ts';

type Config = { selectedBopFields?: string[] };

/**
 * Parsing first turns a missing list into [] and drops null or empty entries.
 */
export const BopTrackerTableConfig = ({ nodeConfig, ...props }: ControlledPanelSettingsProps<Config>) => (
  <PanelSettingsForm<Config>
    {...props}
    nodeConfig={bopTrackerTableConfigSchema.parse(nodeConfig)}
    done="Table configuration updated"
  >
    {(control) => (
      <SelectFieldMultiple
        control={control}
        name="selectedBopFields"
        label="Select BoP fields"
        options={bopFieldOptions}
        multipleBadgesLayout="multi-line"
      />
    )}
  </PanelSettingsForm>
);
