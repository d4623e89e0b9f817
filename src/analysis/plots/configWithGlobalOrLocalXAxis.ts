import type { PlotChannel } from '../../domain/plot/plot-config.ts';

/** What plots draw against whose own x channel is called "global". */
export type GlobalXAxis = { name: string; gain: number; offset: number; type: 'TIME' | 'DATA'; tooltip?: string };

type Config = { xChannel?: PlotChannel | null; xAxisType?: string | null };

/** The settings of a plot with the x axis of its page, if they ask for it. */
export function configWithGlobalOrLocalXAxis<Settings extends Config | null | undefined>({
  config,
  globalXAxis: { gain, name, offset, type },
}: {
  config: Settings;
  globalXAxis: GlobalXAxis;
}): Settings {
  if (config?.xChannel?.name !== 'global') return config;
  return { ...config, xChannel: { ...config.xChannel, name, gain, offset }, xAxisType: type };
}
