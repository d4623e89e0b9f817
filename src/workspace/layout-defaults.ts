import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { isSameContent } from '../domain/isSameContent.ts';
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

type Stored = { _id?: string; model: unknown };

/** Called with a layout as the server has it, when it is loaded and when it is saved. */
export function rememberSavedLayout(intention: Intention, { _id, model }: Stored) {
  const key = keys[intention];
  if (key) config_default.set(key, _id);
  config_default.set(`${intention}-savedLayout`, { _id, model });
}

/** Has somebody else saved this layout since it was loaded here? */
export function isSavedByOthers(intention: Intention, { _id, model }: Stored) {
  const known: Stored | undefined = config_default.get(`${intention}-savedLayout`);
  return known?._id === _id && !isSameContent(known?.model, model);
}
