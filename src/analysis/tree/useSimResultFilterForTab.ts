import { useMemo } from 'react';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import type { RunSimResult } from '../data/overview-data.ts';
import { classifySimResults, simResultFilterValues } from './classifySimResults.ts';
import { runTreeSettingsSchema } from './run-tree-settings.ts';

/** The simulation results of a run as the settings of the tab around want them shown */
export function useSimResultFilterForTab(results: readonly (RunSimResult | null)[] | null | undefined) {
  const filter = useTabConfig(runTreeSettingsSchema)?.simResultFilter;
  return useMemo(() => classifySimResults(results ?? [], simResultFilterValues(filter)), [results, filter]);
}
