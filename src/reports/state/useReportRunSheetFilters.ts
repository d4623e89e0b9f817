import { useEffect, useMemo, useRef } from 'react';
import { useSessionStorage } from '../../frame/base/storage.ts';
import { noFilters, type ReportFilters } from './report-filters.ts';

/** The filters of an event. A reloaded window finds its own again. */
export function useReportRunSheetFilters(eventID: string | null | undefined) {
  const [stored, store] = useSessionStorage<ReportFilters>(
    `report-runSheetFilters.${eventID ? `event:${eventID}` : 'temp'}`,
    noFilters,
  );
  const filters = useMemo(() => ({ ...noFilters, ...stored }), [stored]);
  const setters = useMemo(() => {
    const setter = (name: keyof ReportFilters) => (ids: string[] | null | undefined) =>
      store((before) => ({ ...noFilters, ...before, [name]: ids?.length ? ids : null }));
    return {
      updateBopSessions: (ids: string[] | null) => store((before) => ({ ...noFilters, ...before, bop: ids })),
      updateKpiFilter: setter('kpi'),
      updateCarSetupFilter: setter('carSetup'),
      updateRunInfoFilter: setter('runInfo'),
      updateWeatherFilter: setter('weather'),
      updateLapTypeFilter: setter('lapTypes'),
      updateRunPlans: setter('runPlan'),
      clearFilters: () => store(noFilters),
    };
  }, [store]);
  // Whoever compares other sessions does so for one report, and not whenever they come back to this event.
  const known = useRef(eventID);
  useEffect(() => {
    if (known.current && known.current !== eventID) setters.updateBopSessions(null);
    known.current = eventID;
  }, [eventID, setters]);
  return { filters, ...setters };
}
