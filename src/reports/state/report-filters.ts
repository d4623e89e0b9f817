import type { PageConfigs } from '../config/report-config.ts';

/** Which runs and weather of one event the pages show; null for all. They belong to the event, not to a template. */
export interface ReportFilters {
  /** Sessions whose balance of performance it shows; null for those of the event. */
  bop: string[] | null;
  kpi: string[] | null;
  carSetup: string[] | null;
  runInfo: string[] | null;
  weather: string[] | null;
}

export const noFilters: ReportFilters = { bop: null, kpi: null, carSetup: null, runInfo: null, weather: null };

export const filtersOf = ({ bop, kpi, carSetup, runInfo, weather }: PageConfigs): ReportFilters => ({
  bop: bop.selectedSessions.source === 'explicit' ? bop.selectedSessions.sessionIds : null,
  kpi: kpi.onlyRunSheetIds ?? null,
  carSetup: carSetup.onlyRunSheetIds ?? null,
  runInfo: runInfo.onlyRunSheetIds ?? null,
  weather: weather.onlyWeatherIds ?? null,
});

export const withFilters = (pages: PageConfigs, filters: ReportFilters): PageConfigs => ({
  ...pages,
  bop: {
    ...pages.bop,
    selectedSessions: filters.bop ? { source: 'explicit', sessionIds: filters.bop } : { source: 'current-event' },
  },
  kpi: { ...pages.kpi, onlyRunSheetIds: filters.kpi },
  carSetup: { ...pages.carSetup, onlyRunSheetIds: filters.carSetup },
  runInfo: { ...pages.runInfo, onlyRunSheetIds: filters.runInfo },
  weather: { ...pages.weather, onlyWeatherIds: filters.weather },
});
