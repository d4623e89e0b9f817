/*
 * Settings form for the one field that the BoP plot draws. The options are the fixed list from
 * panel-settings.ts, so unlike the manufacturers they need no query and no loading flag.
 */
import { ConfigSection } from '../../analysis/plots/ConfigSection.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { PanelSettingsForm } from '../../workspace/PanelSettingsForm.tsx';
import type { ControlledPanelSettingsProps } from '../../workspace/panel-settings.ts';
import { bopFieldOptions, missingField } from './panel-settings.ts';

/**
 * Gives the same message as bopPlotConfigSchema when nothing is chosen.
 */
const rules = { required: missingField };

export const BopPlotConfig = (props: ControlledPanelSettingsProps<{ selectedBopField?: string }>) => (
  <PanelSettingsForm {...props} done="Plot configuration updated">
    {(control) => (
      <ConfigSection title="BoP Field Selection">
        <SelectFieldSingle
          control={control}
          name="selectedBopField"
          label="Field to Plot"
          options={bopFieldOptions}
          rules={rules}
        />
      </ConfigSection>
    )}
  </PanelSettingsForm>
);
