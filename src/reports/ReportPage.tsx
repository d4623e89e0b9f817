/*
 * Lets the user configure the report of the selected event in tabs, one for each page and a last
 * one for preview and download. The selection gives the event, its sessions give the run sheets,
 * and the template state, contestants and filters are joined into one `reportConfig` that the tabs
 * and the toolbar receive. Edits travel back through one change handler, which is given the
 * setters of those separate states. Changing tabs goes through a check for unsaved changes, so
 * `tab` must not be set directly from the tab bar.
 */
import { type ComponentType, useMemo, useState } from 'react';
import { useReportConfiguratorQuery } from '../api/generated/operations/ReportConfigurator.ts';
import { useReportConfiguratorRunSheetsQuery } from '../api/generated/operations/ReportConfiguratorRunSheets.ts';
import type { ReportConfiguratorQuery, ReportConfiguratorRunSheetsQuery } from '../api/generated/types.ts';
import { present } from '../domain/guards.ts';
import { HiddenHeading } from '../frame/HiddenHeading.tsx';
import { useSelection } from '../frame/SelectionContext.tsx';
import { ContextMenu } from '../runs/selection/ContextMenu.tsx';
import { SelectionHint } from '../runs/selection/SelectionHint.tsx';
import { DataState } from '../ui/DataState.tsx';
import { LeaveConfirm } from '../ui/dialog/LeaveConfirm.tsx';
import { Tabs } from '../ui/Tabs.tsx';
import { losesUnsavedChanges, useUnsavedChanges } from '../ui/unsaved.ts';
import { isInReport, type ReportPage as Page, type ReportConfig } from './config/report-config.ts';
import { useReportNotesSubscription } from './notes/useReportNotesSubscription.ts';
import type { ReportPageProps } from './pages/page-props.ts';
import { ReportAppendixPageConfigurator } from './pages/ReportAppendixPageConfigurator.tsx';
import { ReportBopPageConfigurator } from './pages/ReportBopPageConfigurator.tsx';
import { ReportCarSetupPageConfigurator } from './pages/ReportCarSetupPageConfigurator.tsx';
import { ReportIssuesPageConfigurator } from './pages/ReportIssuesPageConfigurator.tsx';
import { ReportKpiPageConfigurator } from './pages/ReportKpiPageConfigurator.tsx';
import { ReportOverviewPageConfigurator } from './pages/ReportOverviewPageConfigurator.tsx';
import { ReportPartsPageConfigurator } from './pages/ReportPartsPageConfigurator.tsx';
import { ReportRunInfoPageConfigurator } from './pages/ReportRunInfoPageConfigurator.tsx';
import { ReportRunPlanPageConfigurator } from './pages/ReportRunPlanPageConfigurator.tsx';
import { ReportSessionPageConfigurator } from './pages/ReportSessionPageConfigurator.tsx';
import { ReportWeatherPageConfigurator } from './pages/ReportWeatherPageConfigurator.tsx';
import { ReportPreviewPage } from './preview/ReportPreviewPage.tsx';
import { withFilters } from './state/report-filters.ts';
import { useReportConfigChangeHandler } from './state/useReportConfigChangeHandler.ts';
import { useReportEventSubscription } from './state/useReportEventSubscription.ts';
import { useReportRunSheetFilters } from './state/useReportRunSheetFilters.ts';
import { useMigrateSelectedContestants, useReportSelectedContestants } from './state/useReportSelectedContestants.ts';
import { useReportTemplateState } from './state/useReportTemplateState.ts';
import { useSelectedTemplateId } from './state/useSelectedTemplateId.ts';
import { ReportTemplateToolbar } from './templates/ReportTemplateToolbar.tsx';

/**
 * Given both when the template's unsaved changes are registered and when a tab change asks about
 * losses, so the two must keep naming the same path.
 */
const PATH = '/protocol/report';

/**
 * The order is that of the tab bar, and the first entry is open at the start. `name` is also the
 * tab's value, so it must be unique. An entry without `page`, such as the preview, is never marked
 * as being in the report.
 */
const tabs: { name: string; page?: Page; Content: ComponentType<ReportPageProps> }[] = [
  { name: 'Overview', page: 'overview', Content: ReportOverviewPageConfigurator },
  { name: 'Session', page: 'sessions', Content: ReportSessionPageConfigurator },
  { name: 'RunInfo', page: 'runInfo', Content: ReportRunInfoPageConfigurator },
  { name: 'Run Plan', page: 'runPlan', Content: ReportRunPlanPageConfigurator },
  { name: 'Issues', page: 'issues', Content: ReportIssuesPageConfigurator },
  { name: 'Parts', page: 'parts', Content: ReportPartsPageConfigurator },
  { name: 'BoP', page: 'bop', Content: ReportBopPageConfigurator },
  { name: 'Car Setup', page: 'carSetup', Content: ReportCarSetupPageConfigurator },
  { name: 'KPI', page: 'kpi', Content: ReportKpiPageConfigurator },
  { name: 'Weather', page: 'weather', Content: ReportWeatherPageConfigurator },
  { name: 'Appendix', page: 'appendix', Content: ReportAppendixPageConfigurator },
  { name: 'Preview + Download', Content: ReportPreviewPage },
];

/**
 * The selectors stand outside the component so that they keep their identity: the query library
 * runs an inline `select` again on every render.
 */
const eventOf = ({ event }: ReportConfiguratorQuery) => event;
const runSheetsOf = ({ runSheets }: ReportConfiguratorRunSheetsQuery) => present(runSheets?.items);
/**
 * One shared empty list stands in until run sheets arrive. A literal `[]` as the default would be
 * a new array on each render and look like changed data to the tabs.
 */
const noRunSheets: ReturnType<typeof runSheetsOf> = [];

/** Puts together the report of an event, which the server renders. */
export function ReportPage() {
  const { selection, updateSelection } = useSelection();
  const { eventID, seasonID } = selection;
  // The id falls back to an empty string only to satisfy the type; without an event the query is
  // not enabled.
  const { data: event, isError } = useReportConfiguratorQuery(
    { id: eventID ?? '' },
    { enabled: !!eventID, select: eventOf },
  );
  // Rebuilt only when the event's sessions change. Until the event is there the list is empty,
  // which keeps the query below from starting.
  const sessionIDs = useMemo(() => present(event?.sessions).map(({ _id }) => _id), [event?.sessions]);
  // `maxEntries` is 2147483647, the largest value that a GraphQL Int can hold, so that the page
  // size doesn't cut the list short.
  const { data: runSheets = noRunSheets, isLoading: isLoadingRunSheets } = useReportConfiguratorRunSheetsQuery(
    { sessionIDs, maxEntries: 2 ** 31 - 1 },
    { enabled: sessionIDs.length > 0, select: runSheetsOf },
  );
  useReportEventSubscription(eventID);
  useReportNotesSubscription(eventID);

  const [selectedTemplateId, setSelectedTemplateId] = useSelectedTemplateId();
  // The template belongs to the season, while the filters further down belong to the event. The
  // setter goes along, so the template state can change which template is selected.
  const template = useReportTemplateState(seasonID, selectedTemplateId, setSelectedTemplateId);
  useUnsavedChanges(template.isDirty, { within: PATH });
  useMigrateSelectedContestants(seasonID);
  // Contestants without an id are dropped, which also narrows the type to plain strings. The memo
  // keeps the list the same for the hook below while the event's contestants are unchanged.
  const eventContestants = useMemo(
    () => present(event?.contestants).flatMap(({ _id }) => (_id ? [_id] : [])),
    [event?.contestants],
  );
  const [selectedContestants, setSelectedContestants] = useReportSelectedContestants(seasonID, eventContestants);
  // The filters are split from their setters: the values go into `reportConfig`, and the setters
  // are spread into the change handler.
  const { filters, ...filterSetters } = useReportRunSheetFilters(eventID);

  const { reportTitle, downloadFilenameFormat, logo, pageConfigs, updatePageConfigs } = template;
  // What the tabs and the toolbar see is derived, not stored: the filters are laid over the
  // template's page configurations here. A new source of configuration must also be added to the
  // dependencies, or they would go on showing the old value.
  const reportConfig: ReportConfig = useMemo(
    () => ({
      reportTitle,
      downloadFilenameFormat,
      selectedContestants: [...selectedContestants],
      logo,
      pageConfigs: withFilters(pageConfigs, filters),
    }),
    [reportTitle, downloadFilenameFormat, selectedContestants, logo, pageConfigs, filters],
  );
  // The way back from `reportConfig`: it gets the current parts to compare with and the setter of
  // each. It takes the template's own `pageConfigs`, without the filters laid over them.
  const handleReportConfigChange = useReportConfigChangeHandler({
    selectedContestants,
    filters,
    pageConfigs,
    setSelectedContestants,
    updatePageConfigs,
    ...filterSetters,
  });
  const [tab, setTab] = useState(tabs[0].name);
  // What stands in the fields of a tab and isn't applied goes with it.
  const [nextTab, setNextTab] = useState<string>();
  // With unsaved changes the wanted tab is only remembered in `nextTab`, which brings up the
  // question below; `tab` stays until the user agrees.
  const openTab = (name: string) => (losesUnsavedChanges(PATH) ? setNextTab(name) : setTab(name));

  // Without an event ID only the hint shows below the toolbar, with an ID but no data the loading
  // or error state, and the tabs need the loaded event.
  return (
    <div className="flex h-full flex-col gap-2">
      <HiddenHeading />
      <div className="flex min-w-0">
        <ContextMenu selection={selection} updateSelection={updateSelection} hideSessions hideContestants />
      </div>
      <ReportTemplateToolbar state={template} reportConfig={reportConfig} eventID={eventID} />
      {!eventID && <SelectionHint>Please select an event</SelectionHint>}
      {eventID && !event && <DataState data={event} isError={isError} missing="Event not found." />}
      {event && (
        <Tabs
          label="Pages of the report"
          className="flex-1"
          value={tab}
          onValueChange={openTab}
          tabs={tabs.map(({ name, page, Content }) => ({
            value: name,
            label: page && isInReport(pageConfigs, page) ? <InReport name={name} /> : name,
            content: (
              <div className="h-full overflow-y-auto py-3">
                <Content
                  event={event}
                  runSheets={runSheets}
                  isLoadingRunSheets={isLoadingRunSheets}
                  reportConfig={reportConfig}
                  onChange={handleReportConfigChange}
                />
              </div>
            ),
          }))}
        />
      )}
      {nextTab && (
        <LeaveConfirm
          leave="Discard changes"
          onStay={() => setNextTab(undefined)}
          onLeave={() => {
            // React handles both updates together, so the new tab appears and the question goes in
            // one render.
            setTab(nextTab);
            setNextTab(undefined);
          }}
        />
      )}
    </div>
  );
}

/**
 * The dot is hidden from screen readers, which read the words in brackets instead.
 */
const InReport = ({ name }: { name: string }) => (
  <span className="font-semibold">
    <span aria-hidden className="text-success">
      ●{' '}
    </span>
    {name}
    <span className="sr-only"> (in the report)</span>
  </span>
);
