import { useSyncExternalStore } from 'react';
import { config_default } from '../../frame/base/settings.ts';

/** A switch that stays after a restart. */
function manualMode(setting: string) {
  const subscribe = (listener: () => void) => config_default.onDidChange(setting, listener);
  const read = () => config_default.get(setting) === true;
  const set = (isManual: boolean) => config_default.set(setting, isManual);
  return () => [useSyncExternalStore(subscribe, read), set] as const;
}

/** Are laps typed in by hand, and runs put in between others? One switch for all views of run sheets. */
export const useManualMode = manualMode('runSheet-manualMode');

/** The same for the run sheets of the protocol dashboard, whose laps mostly come from the timing. */
export const useDashboardManualMode = manualMode('runSheetDashboard.manualMode');
