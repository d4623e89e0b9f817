import type { ReactNode } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { EventTreeView } from '../ui/domain/EventTreeView.tsx';
import { PageTitleHeader } from '../ui/PageTitleHeader.tsx';
import { FlexLayoutContextProvider } from '../workspace/FlexLayoutContextProvider.tsx';
import { VelmoraFlexLayout } from '../workspace/VelmoraFlexLayout.tsx';
import { CarOverviewContextProvider, KpiOverviewContextProvider } from './data/contexts.tsx';
import { LoadingState } from './LoadingState.tsx';
import { CustomFilterContextProvider } from './plots/CustomFilterContext.tsx';
import { GlobalAxisContextProvider } from './plots/GlobalAxisContext.tsx';
import { LapTypeFilterContextProvider } from './plots/LapTypeFilterContext.tsx';
import { useOverviewDataByIntention } from './useOverviewDataByIntention.ts';

type PageProps = { title: string; intendedFor: EnumFlexLayoutConfigIntendedFor };

/** A workspace over the events that are chosen above it. */
const AnalysisPage = ({ title, intendedFor }: PageProps) => (
  <div className="-m-2 flex h-[calc(100%+16px)] min-w-0 flex-col">
    <div className="flex flex-wrap items-center gap-x-2 gap-y-1 border-b border-line-soft p-1.5">
      <PageTitleHeader backButton title={title} />
      <Status intendedFor={intendedFor} />
    </div>
    <div className="min-h-0 flex-1">
      <PageProviders intendedFor={intendedFor}>
        <VelmoraFlexLayout />
      </PageProviders>
    </div>
  </div>
);

function Status({ intendedFor }: Pick<PageProps, 'intendedFor'>) {
  const events = useOverviewDataByIntention(
    intendedFor,
    useShallow(({ selectedEvents, setSelectedEvents }) => ({ selectedEvents, setSelectedEvents })),
  );
  const dataIsLoading = useOverviewDataByIntention(intendedFor, (data) => data.dataIsLoading);
  return (
    <>
      <LoadingState dataIsLoading={dataIsLoading} />
      <div className="flex min-w-60 flex-1 items-center gap-2">
        <span aria-hidden className="text-muted">
          Events
        </span>
        <EventTreeView context={events} />
      </div>
    </>
  );
}

const PageProviders = ({ intendedFor, children }: { intendedFor: PageProps['intendedFor']; children: ReactNode }) => (
  <FlexLayoutContextProvider intendedFor={intendedFor}>
    <CustomFilterContextProvider intendedFor={intendedFor}>
      <LapTypeFilterContextProvider intendedFor={intendedFor}>
        <GlobalAxisContextProvider intendedFor={intendedFor}>{children}</GlobalAxisContextProvider>
      </LapTypeFilterContextProvider>
    </CustomFilterContextProvider>
  </FlexLayoutContextProvider>
);

export const KpiDashboardPage = () => (
  <KpiOverviewContextProvider>
    <AnalysisPage title="KPI Dashboard" intendedFor="KPI" />
  </KpiOverviewContextProvider>
);

export const CarOverviewPage = () => (
  <CarOverviewContextProvider>
    <AnalysisPage title="Car Overview" intendedFor="SETUPOVERVIEW" />
  </CarOverviewContextProvider>
);
