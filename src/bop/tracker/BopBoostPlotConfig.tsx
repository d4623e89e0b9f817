/*
 * Settings form for picking the one manufacturer whose boost gets plotted. The options and their
 * loading flag come from useBoostedCarOptions, so the list offers just the cars for which the
 * chosen sessions limit the boost.
 */
import { ConfigSection } from '../../analysis/plots/ConfigSection.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { PanelSettingsForm } from '../../workspace/PanelSettingsForm.tsx';
import type { ControlledPanelSettingsProps } from '../../workspace/panel-settings.ts';
import { missingManufacturer } from './panel-settings.ts';
import { useBoostedCarOptions } from './useBoostedCarOptions.ts';

/**
 * The form refuses an empty choice with the same message that bopBoostPlotConfigSchema gives for
 * it.
 */
const rules = { required: missingManufacturer };

export function BopBoostPlotConfig(props: ControlledPanelSettingsProps<{ selectedManufacturer?: string }>) {
  const cars = useBoostedCarOptions();
  return (
    <PanelSettingsForm {...props} done="Plot configuration updated">
      {(control) => (
        <ConfigSection title="BOP Field Selection">
          <SelectFieldSingle
            {...cars}
            control={control}
            name="selectedManufacturer"
            label="Manufacturer to Plot"
            rules={rules}
          />
        </ConfigSection>
      )}
    </PanelSettingsForm>
  );
}
