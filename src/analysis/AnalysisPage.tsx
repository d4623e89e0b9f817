/*
 * Defines two pages that share one body and differ in title, `intendedFor` and the context
 * provider around them. The provider has to enclose the whole page, since both the header and the
 * workspace lie within it. `intendedFor` must suit that provider, as `Status` uses it to pick the
 * data that it reads.
 */
import { useShallow } from 'zustand/react/shallow';
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { AllowedOnly } from '../frame/AllowedOnly.tsx';
import { useAuth } from '../frame/AuthContext.tsx';
import { EventTreeView } from '../ui/domain/EventTreeView.tsx';
import { AnalysisFrame } from './AnalysisFrame.tsx';
import { CarOverviewContextProvider, KpiOverviewContextProvider } from './data/contexts.tsx';
import { useOverviewLoadingIndicator } from './data/useOverviewLoadingIndicator.ts';
import { LoadingState } from './LoadingState.tsx';
import { useOverviewDataByIntention } from './useOverviewDataByIntention.ts';

type PageProps = { title: string; intendedFor: EnumFlexLayoutConfigIntendedFor };

/** A workspace over the events that are chosen above it. */
const AnalysisPage = ({ title, intendedFor }: PageProps) => (
  <AnalysisFrame title={title} intendedFor={intendedFor}>
    <Status intendedFor={intendedFor} />
  </AnalysisFrame>
);

/**
 * A component of its own, so that changes of the selection or the loading state render the header
 * part again without `AnalysisPage`.
 */
function Status({ intendedFor }: Pick<PageProps, 'intendedFor'>) {
  // The selector builds a new object at each call; without the shallow comparison, each result
  // would count as a change.
  const events = useOverviewDataByIntention(
    intendedFor,
    useShallow(({ selectedEvents, setSelectedEvents }) => ({ selectedEvents, setSelectedEvents })),
  );
  const dataIsLoading = useOverviewDataByIntention(intendedFor, (data) => data.dataIsLoading);
  return (
    <>
      <LoadingState {...useOverviewLoadingIndicator(dataIsLoading)} />
      <div className="flex min-w-40 flex-1 items-center gap-2">
        <span aria-hidden className="text-muted">
          Events
        </span>
        <EventTreeView context={events} />
      </div>
    </>
  );
}

/**
 * The KPIs are hidden only if `hideKPIs` is set: with no `person` in the restrictions, the page is
 * allowed.
 */
export const KpiDashboardPage = () => (
  <AllowedOnly
    isAllowed={!useAuth().restrictions.person?.hideKPIs}
    text="KPIs are hidden for you."
    hint="An administrator can show them."
  >
    <KpiOverviewContextProvider>
      <AnalysisPage title="KPI Dashboard" intendedFor="KPI" />
    </KpiOverviewContextProvider>
  </AllowedOnly>
);

/**
 * Unlike the dashboard, this page asks for no permission here.
 */
export const CarOverviewPage = () => (
  <CarOverviewContextProvider>
    <AnalysisPage title="Car Overview" intendedFor="SETUPOVERVIEW" />
  </CarOverviewContextProvider>
);
