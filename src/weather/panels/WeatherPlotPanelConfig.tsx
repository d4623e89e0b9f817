/*
 * Lets the user pick the one channel of a weather plot panel. The stored configuration passes
 * through the schema before the form sees it, so the form begins with a channel that exists.
 */
import { ConfigSection } from '../../analysis/plots/ConfigSection.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { PanelSettingsForm } from '../../workspace/PanelSettingsForm.tsx';
import type { ControlledPanelSettingsProps } from '../../workspace/panel-settings.ts';
import { type WeatherChannel, weatherChannelOptions } from '../plot/weather-channels.ts';
import { weatherPlotPanelConfigSchema } from './weather-settings.ts';

type Config = { channel: WeatherChannel };

/**
 * A configuration without a channel gets TEMPERATURE from the default of the schema; one that
 * fails the parse, as with an unknown channel, gets it from the fallback here.
 */
export const WeatherPlotPanelConfig = ({ nodeConfig, ...props }: ControlledPanelSettingsProps<Config>) => (
  <PanelSettingsForm<Config>
    {...props}
    nodeConfig={weatherPlotPanelConfigSchema.safeParse(nodeConfig).data ?? { channel: 'TEMPERATURE' }}
    done="Plot configuration updated"
  >
    {(control) => (
      <ConfigSection title="Channel">
        <SelectFieldSingle
          control={control}
          name="channel"
          label="Channel"
          options={weatherChannelOptions}
          className="w-75"
        />
      </ConfigSection>
    )}
  </PanelSettingsForm>
);
