import type { ComponentType } from 'react';

// biome-ignore lint/suspicious/noExplicitAny: each kind of panel has its own settings
type Settings = any;

/** A settings editor that changes what the dialog around it holds; its "Apply" writes that to the tab. */
export type PanelSettingsProps<Config = Settings> = {
  config: Config;
  setConfig: (config: Config) => void;
};

/** A settings editor with a form and buttons of its own. */
export type ControlledPanelSettingsProps<Config = Settings> = {
  nodeConfig: Config;
  /** Writes the settings to the tab and closes the dialog. */
  onNodeConfigChange: (config: Config) => void;
};

export type SettingsEditor =
  | { hasOwnForm: false; Editor: ComponentType<PanelSettingsProps> }
  | { hasOwnForm: true; Editor: ComponentType<ControlledPanelSettingsProps> };
