import type { PageConfigs } from '../config/report-config.ts';

/** What of one event the pages show; null for all. It belongs to the event, not to a template. */
export interface ReportFilters {
  /** Sessions whose balance of performance it shows; null for those of the event. */
  bop: string[] | null;
  kpi: string[] | null;
  carSetup: string[] | null;
  runInfo: string[] | null;
  weather: string[] | null;
  lapTypes: string[] | null;
  /** Only those that are chosen: null for none. */
  runPlan: string[] | null;
}

export const noFilters: ReportFilters = {
  bop: null,
  kpi: null,
  carSetup: null,
  runInfo: null,
  weather: null,
  lapTypes: null,
  runPlan: null,
};

export const filtersOf = ({ bop, kpi, carSetup, runInfo, weather, runPlan }: PageConfigs): ReportFilters => ({
  bop: bop.selectedSessions.source === 'explicit' ? bop.selectedSessions.sessionIds : null,
  kpi: kpi.onlyRunSheetIds ?? null,
  carSetup: carSetup.onlyRunSheetIds ?? null,
  runInfo: runInfo.onlyRunSheetIds ?? null,
  weather: weather.onlyWeatherIds ?? null,
  lapTypes: kpi.onlyLapTypes ?? null,
  runPlan: runPlan.selectedRunPlanIDs?.length ? runPlan.selectedRunPlanIDs : null,
});

export const withFilters = (pages: PageConfigs, filters: ReportFilters): PageConfigs => ({
  ...pages,
  bop: {
    ...pages.bop,
    selectedSessions: filters.bop ? { source: 'explicit', sessionIds: filters.bop } : { source: 'current-event' },
  },
  kpi: { ...pages.kpi, onlyRunSheetIds: filters.kpi, onlyLapTypes: filters.lapTypes },
  carSetup: { ...pages.carSetup, onlyRunSheetIds: filters.carSetup },
  runInfo: { ...pages.runInfo, onlyRunSheetIds: filters.runInfo },
  weather: { ...pages.weather, onlyWeatherIds: filters.weather },
  runPlan: { ...pages.runPlan, selectedRunPlanIDs: filters.runPlan ?? [] },
});
