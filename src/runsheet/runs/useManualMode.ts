import { useSyncExternalStore } from 'react';
import { config_default } from '../../frame/base/settings.ts';

const setting = 'runSheet-manualMode';

const subscribe = (listener: () => void) => config_default.onDidChange(setting, listener);
const read = () => config_default.get(setting) === true;

/** Are laps typed in by hand, and runs put in between others? One switch for all views, which stays after a restart. */
export const useManualMode = () =>
  [useSyncExternalStore(subscribe, read), (isManual: boolean) => config_default.set(setting, isManual)] as const;
