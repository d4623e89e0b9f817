/*
 * Settings form for the manufacturers that the boost table shows. No rule demands a choice,
 * because the table takes an empty list as all cars.
 */
import { SelectFieldMultiple } from '../../ui/form/SelectField.tsx';
import { PanelSettingsForm } from '../../workspace/PanelSettingsForm.tsx';
import type { ControlledPanelSettingsProps } from '../../workspace/panel-settings.ts';
import { bopBoostTableConfigSchema } from './panel-settings.ts';
import { useBoostedCarOptions } from './useBoostedCarOptions.ts';

type Config = { selectedManufacturers?: string[] };

/**
 * The stored config is parsed before the form gets it: a missing list becomes [], and ['X', '',
 * null] becomes ['X'].
 */
export function BopBoostTableConfig({ nodeConfig, ...props }: ControlledPanelSettingsProps<Config>) {
  const cars = useBoostedCarOptions();
  return (
    <PanelSettingsForm<Config>
      {...props}
      nodeConfig={bopBoostTableConfigSchema.parse(nodeConfig)}
      done="Table configuration updated"
    >
      {(control) => (
        <SelectFieldMultiple
          {...cars}
          control={control}
          name="selectedManufacturers"
          label="Select manufacturers (empty = all)"
        />
      )}
    </PanelSettingsForm>
  );
}
