import { createContext, type ReactNode, use } from 'react';
import { createStore, type StoreApi, useStore } from 'zustand';
import { initialOverview, type OverviewData } from './overview-data.ts';
import type { OverviewPageName } from './page.ts';
import { useHandleOverviewData } from './useHandleOverviewData.ts';

export type OverviewStore = StoreApi<OverviewData>;
const outside: OverviewStore = createStore(() => initialOverview);

/**
 * The data of one analysis page. The hook reads one value of it, and its component redraws only when that value
 * changes: `useKpiOverviewContext((data) => data.loadedRunSheets[id])`. A selector that makes a new list or object
 * each time needs `useShallow` of zustand around it. `use(KpiOverviewContext).getState()` reads without following.
 */
function pageContext(pageName: OverviewPageName) {
  const Context = createContext(outside);
  const Provider = ({ children }: { children: ReactNode }) => (
    <Context value={useHandleOverviewData(pageName)}>{children}</Context>
  );
  const useData = <Value,>(select: (data: OverviewData) => Value): Value => useStore(use(Context), select);
  return [Context, Provider, useData] as const;
}

export const [KpiOverviewContext, KpiOverviewContextProvider, useKpiOverviewContext] = pageContext('kpiDashboard');
export const [CarOverviewContext, CarOverviewContextProvider, useCarOverviewContext] = pageContext('carOverview');
export const [ProtocolDashboardContext, DashboardContextProvider, useProtocolDashboardContext] =
  pageContext('protocolDashboard');

/** The simulation page has slots in place of loaded runs. Of this data it offers what the run tree reads. */
export const SimulationContext = createContext(outside);

/** The report of an event offers the plots of its layout some of its runs. */
export const ReportOverviewContext = createContext(outside);
