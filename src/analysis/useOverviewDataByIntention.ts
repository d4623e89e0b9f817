import { createContext, use } from 'react';
import { createStore, useStore } from 'zustand';
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import {
  CarOverviewContext,
  KpiOverviewContext,
  type OverviewStore,
  ProtocolDashboardContext,
  ReportOverviewContext,
  SimulationContext,
} from './data/contexts.tsx';
import { initialOverview, type OverviewData } from './data/overview-data.ts';

/** Pages without run sheets of their own */
const NoOverviewContext = createContext<OverviewStore>(createStore(() => initialOverview));

const contexts: Partial<Record<EnumFlexLayoutConfigIntendedFor, typeof NoOverviewContext>> = {
  KPI: KpiOverviewContext,
  SETUPOVERVIEW: CarOverviewContext,
  RUNSHEET: ProtocolDashboardContext,
  SIMULATION: SimulationContext,
  REPORT: ReportOverviewContext,
};

/** The store of the page's data, to read it in an event without following it: `.getState()`. */
export const useOverviewStoreByIntention = (intention: EnumFlexLayoutConfigIntendedFor) =>
  use(contexts[intention] ?? NoOverviewContext);

/**
 * One value of the data that a panel's page has loaded, such as `(data) => data.selectedRuns`; the panel redraws when it
 * changes. Where the page has no data, selections and maps are empty.
 */
export const useOverviewDataByIntention = <Value>(
  intention: EnumFlexLayoutConfigIntendedFor,
  select: (data: OverviewData) => Value,
) => useStore(useOverviewStoreByIntention(intention), select);
