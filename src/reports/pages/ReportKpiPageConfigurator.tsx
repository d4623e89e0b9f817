/*
 * Puts the settings for the plots of the report above the workspace in which they are arranged.
 * The outer providers surround both parts, so the settings and the layout editor share one
 * analysis context for the event. `ReportBopSessions` surrounds the editor alone: tracker tables
 * placed there compare the sessions chosen on the balance of performance page, not the runs
 * filtered here.
 */
import { AnalysisProviders } from '../../analysis/AnalysisProviders.tsx';
import { ReportOverviewContextProvider } from '../../analysis/data/ReportOverviewContextProvider.tsx';
import { useLapTypeFilterEntries } from '../../analysis/plots/useLapTypeFilterEntries.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import type { PageConfigs } from '../config/report-config.ts';
import { KpiLayoutSelect } from '../layouts/KpiLayoutSelect.tsx';
import { ReportLayoutEditor } from '../layouts/ReportLayoutEditor.tsx';
import { KpiRunFilter } from './KpiRunFilter.tsx';
import { type ReportPageProps, withPage } from './page-props.ts';
import { ReportBopSessions } from './ReportBopSessions.tsx';
import { SettingsRow } from './SettingsRow.tsx';

/** Which plots the report has, of which runs, and the workspace in which they are arranged. */
export const ReportKpiPageConfigurator = (props: ReportPageProps) => (
  <ReportOverviewContextProvider eventID={props.event._id}>
    <AnalysisProviders intendedFor="REPORT">
      <div className="flex min-h-full flex-col gap-3">
        <KpiSettings {...props} />
        <ReportBopSessions {...props}>
          <ReportLayoutEditor />
        </ReportBopSessions>
      </div>
    </AnalysisProviders>
  </ReportOverviewContextProvider>
);

/**
 * A component of its own, so that its hook runs beneath the providers that the page renders;
 * called in the page itself, it would run above them.
 */
function KpiSettings({ event, runSheets, reportConfig, onChange }: ReportPageProps) {
  // Several of these fields may be unset. They are read as unchecked or as an empty choice, and an
  // empty filter lets everything through.
  const { kpi } = reportConfig.pageConfigs;
  // The select works with strings, so a lap flag is turned into one for its option: a flag 3 would
  // be stored in `onlyLapTypes` as '3'.
  const { entries, isLoading } = useLapTypeFilterEntries();
  // Layout, session lines, runs and lap types all go through here, each as a change of its own
  // field.
  const change = (fields: Partial<PageConfigs['kpi']>) => onChange(withPage(reportConfig, 'kpi', fields));
  return (
    <>
      <KpiLayoutSelect kpi={kpi} onChange={(layout) => change({ layout })}>
        <StyledCheckBox
          label="Show Session Lines"
          checked={!!kpi.showSessionLines}
          onChange={() => change({ showSessionLines: !kpi.showSessionLines })}
        />
      </KpiLayoutSelect>
      <SettingsRow>
        <KpiRunFilter
          event={event}
          runSheets={runSheets}
          value={kpi.onlyRunSheetIds}
          onChange={(ids) => change({ onlyRunSheetIds: ids })}
        />
        <PlainCustomSelect
          select="multiple"
          multipleBadgesLayout="multi-line"
          label="Lap types filter (Empty = All)"
          className="min-w-64 flex-1"
          options={entries.map(({ lapFlag, lapFlagName }) => ({ label: lapFlagName, value: `${lapFlag}` }))}
          value={kpi.onlyLapTypes ?? []}
          onChoose={(types) => change({ onlyLapTypes: types })}
          loading={isLoading}
          emptyMessage="No lap types"
        />
      </SettingsRow>
    </>
  );
}
