import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { config_default } from '../frame/base/settings.ts';
import { exampleLayouts } from './examples/exampleLayouts.ts';

type Intention = EnumFlexLayoutConfigIntendedFor;

/** Where this machine remembers the saved layout that was loaded or saved last. */
const keys: Partial<Record<Intention, string>> = {
  KPI: 'kpiOverview.selectedConfigId',
  REPORT: 'reportLayout.selectedConfigId',
  RUNSHEET: 'protocolDashboard.selectedConfigId',
  SETUPOVERVIEW: 'setupOverview.selectedConfigId',
  SIMULATION: 'simulationOverview.selectedConfigId',
  BOP: 'bopTracker.selectedConfigId',
};

export function getLayoutDefaultsForIntention(intention: Intention) {
  const key = keys[intention];
  return { exampleConfig: exampleLayouts[intention], selectedId: key && (config_default.get(key) as string) };
}

export function rememberSavedLayout(intention: Intention, id: string) {
  const key = keys[intention];
  if (key) config_default.set(key, id);
}
