/*
 * Splits a changed configuration into contestants, filters and pages, and calls the setter of a
 * part just when that part differs from the state of the last committed render.
 */
import { isEqual } from 'es-toolkit';
import { useCallback, useLayoutEffect, useRef } from 'react';
import type { PageConfigs, ReportConfig } from '../config/report-config.ts';
import { filtersOf, noFilters, type ReportFilters, withFilters } from './report-filters.ts';

type SetIDs = (ids: string[] | null) => void;

interface ReportState {
  selectedContestants: readonly string[];
  filters: ReportFilters;
  pageConfigs: PageConfigs;
  setSelectedContestants: (ids: string[]) => void;
  updateBopSessions: SetIDs;
  updateKpiFilter: SetIDs;
  updateCarSetupFilter: SetIDs;
  updateRunInfoFilter: SetIDs;
  updateWeatherFilter: SetIDs;
  updateLapTypeFilter: SetIDs;
  updateRunPlans: SetIDs;
  updatePageConfigs: (pages: PageConfigs) => void;
}

/** Takes a whole changed configuration, and stores each part of it that differs where it belongs. Always the same function. */
export function useReportConfigChangeHandler(state: ReportState) {
  const latest = useRef(state);
  // The callback has no dependencies, so it reads the state through this ref. Without the update
  // it would go on comparing with the first render.
  useLayoutEffect(() => {
    latest.current = state;
  });
  return useCallback(({ selectedContestants, pageConfigs }: ReportConfig) => {
    const now = latest.current;
    if (!isEqual(selectedContestants, now.selectedContestants)) now.setSelectedContestants(selectedContestants);
    const filters = filtersOf(pageConfigs);
    const setters = {
      bop: now.updateBopSessions,
      kpi: now.updateKpiFilter,
      carSetup: now.updateCarSetupFilter,
      runInfo: now.updateRunInfoFilter,
      weather: now.updateWeatherFilter,
      lapTypes: now.updateLapTypeFilter,
      runPlan: now.updateRunPlans,
    };
    // The keys of setters match those of ReportFilters, so one name finds the new value, the
    // present one and the setter.
    for (const name of Object.keys(setters) as (keyof ReportFilters)[])
      if (!isEqual(filters[name], now.filters[name])) setters[name](filters[name]);
    // Filters are blanked on both sides, so a change of the kpi filter from null to one id calls
    // updateKpiFilter but not updatePageConfigs.
    const pages = withFilters(pageConfigs, noFilters);
    if (!isEqual(pages, withFilters(now.pageConfigs, noFilters))) now.updatePageConfigs(pages);
  }, []);
}
