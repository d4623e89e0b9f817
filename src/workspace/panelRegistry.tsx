/*
 * Maps each panel kind to the element its tab draws and to the editor of its settings. `load`
 * wraps a dynamic import with `lazily`, so importing this table does not pull in the code of the
 * panels; `panel` turns the result into an element, and `withSettings`, `withOwnForm` or `plain`
 * pairs that with an editor and the flag `hasOwnForm`. The table is built once, when the module is
 * evaluated. `preparePanels` reads the elements from it to load code ahead of drawing, and
 * `hasControlledConfigEditor` answers from the flag.
 */
import type { ComponentType, ReactNode } from 'react';
import { lazily } from '../ui/lazily.tsx';
import { type PanelKind, panelKindSchema } from './panel-kinds.ts';
import {
  JsonOnlyConfigNotice,
  NoSettingsConfig,
  PanelLoading,
  UnconfiguredTabNotice,
  UnsupportedComponentNotice,
} from './panel-notices.tsx';
import type { ControlledPanelSettingsProps, PanelSettingsProps, SettingsEditor } from './panel-settings.ts';

/**
 * The flag `hasOwnForm` tells two sorts of editor apart: with false, `Editor` takes
 * `PanelSettingsProps`; with true, it takes `ControlledPanelSettingsProps`. Code that renders
 * `Editor` has to look at the flag first to know which properties to pass. `panel` is a finished
 * element and not a component, so whoever shows it has nothing to pass to it.
 */
type PanelEntry = SettingsEditor & { panel: ReactNode };

/** A panel or editor whose code is loaded when it is first shown. */
const load = <Name extends string, Props extends object>(
  from: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
) => lazily(from, name, <PanelLoading />);

/**
 * `Name` ties the text to an export of the imported module, so a misspelt name or a component with
 * required properties fails the type check rather than at run time. The name also allows several
 * panels in one module: `logWrapper` and `weatherLog` both import `LogPanels.tsx`, and take
 * `SimulationLogPanel` and `WeatherLogPanel` from it.
 */
const panel = <Name extends string>(from: () => Promise<Record<Name, ComponentType>>, name: Name) => {
  // Made once for each call, outside any render. A lazy component made while rendering would be a
  // new type every time, and React would unmount the panel and drop its state.
  const Panel = load(from, name);
  // `preparePanels` looks for `prepare` on the `type` of this very element. Wrapped in another
  // element here, the lazy component would be out of its sight, and the code would load only when
  // the panel is drawn.
  return <Panel />;
};

/** The dialog around the editor holds the settings, and writes them with "Apply". */
const withSettings = (panel: ReactNode, Editor: ComponentType<PanelSettingsProps>): PanelEntry => ({
  panel,
  hasOwnForm: false,
  Editor,
});
/** The editor has a form and buttons of its own. */
const withOwnForm = (panel: ReactNode, Editor: ComponentType<ControlledPanelSettingsProps>): PanelEntry => ({
  panel,
  hasOwnForm: true,
  Editor,
});
/**
 * For panels with nothing to set up here. `NoSettingsConfig` fills the place of the editor, so an
 * entry has an `Editor` in this case too and its readers need no branch for a missing one. The
 * flag becomes false through `withSettings`.
 */
const plain = (panel: ReactNode) => withSettings(panel, NoSettingsConfig);

/**
 * One entry that stands under two keys, `allSelectTree` and `runSelectTree`, so a change here
 * reaches both kinds. They share the same lazy component as well. `preparePanels` drops duplicates
 * by kind and not by component, so a layout that shows both kinds calls `prepare` on it twice.
 */
const runTree = withSettings(
  panel(() => import('../analysis/tree/RunTreePanel.tsx'), 'RunTreePanel'),
  load(() => import('../analysis/tree/RunTreeConfig.tsx'), 'RunTreeConfig'),
);

/**
 * What a tab of each kind shows, and how it is set up. Each panel has its one line:
 *
 *   filter: plain(panel(() => import('../analysis/plots/LapTypeFilterPanel.tsx'), 'LapTypeFilterPanel')),
 *   table_KPI: withSettings(panel(...), load(() => import('../analysis/tables/KpiTableConfig.tsx'), 'KpiTableConfig')),
 *
 * A panel takes no properties: it reads its settings with `useTabConfig`, its page with `useOverviewDataByIntention`.
 */
export const panelRegistry: Record<PanelKind, PanelEntry> = {
  allSelectTree: runTree,
  bopPlotly: withOwnForm(
    panel(() => import('../bop/tracker/BopPlot.tsx'), 'BopPlot'),
    load(() => import('../bop/tracker/BopPlotConfig.tsx'), 'BopPlotConfig'),
  ),
  bopBoostPlotly: withOwnForm(
    panel(() => import('../bop/tracker/BopBoostPlot.tsx'), 'BopBoostPlot'),
    load(() => import('../bop/tracker/BopBoostPlotConfig.tsx'), 'BopBoostPlotConfig'),
  ),
  bopTrackerTable: withOwnForm(
    panel(() => import('../bop/tracker/BopTrackerTable.tsx'), 'BopTrackerTable'),
    load(() => import('../bop/tracker/BopTrackerTableConfig.tsx'), 'BopTrackerTableConfig'),
  ),
  bopBoostTable: withOwnForm(
    panel(() => import('../bop/tracker/BopBoostTable.tsx'), 'BopBoostTable'),
    load(() => import('../bop/tracker/BopBoostTableConfig.tsx'), 'BopBoostTableConfig'),
  ),
  colorSettings: plain(panel(() => import('../analysis/tree/ColorSettingsPanel.tsx'), 'ColorSettingsPanel')),
  compareTree: withSettings(
    panel(() => import('../analysis/comparison/ModelCompareTreePanel.tsx'), 'ModelCompareTreePanel'),
    JsonOnlyConfigNotice,
  ),
  default: plain(<UnsupportedComponentNotice />),
  driveFileManager: plain(
    panel(() => import('../simulation/drive-files/DriveFileManagerPanel.tsx'), 'DriveFileManagerPanel'),
  ),
  eventContestantList: plain(
    panel(() => import('../dashboard/panels/EventContestantListPanel.tsx'), 'EventContestantListPanel'),
  ),
  eventTyres: plain(panel(() => import('../dashboard/panels/EventTyresPanel.tsx'), 'EventTyresPanel')),
  filter: plain(panel(() => import('../analysis/plots/LapTypeFilterPanel.tsx'), 'LapTypeFilterPanel')),
  globalXAxis: plain(panel(() => import('../analysis/plots/GlobalXAxisPanel.tsx'), 'GlobalXAxisPanel')),
  grid: plain(<UnconfiguredTabNotice />),
  issueManager: plain(panel(() => import('../issues/IssueManagerPanel.tsx'), 'IssueManagerPanel')),
  jsonHandler: plain(panel(() => import('../dashboard/panels/CdsFileViewerPanel.tsx'), 'CdsFileViewerPanel')),
  layoutConfigManager: plain(panel(() => import('./LayoutConfigManagerPanel.tsx'), 'LayoutConfigManagerPanel')),
  logWrapper: plain(panel(() => import('../simulation/logs/LogPanels.tsx'), 'SimulationLogPanel')),
  mileageSummary: plain(panel(() => import('../analysis/tree/MileageSummaryPanel.tsx'), 'MileageSummaryPanel')),
  newPlot: withOwnForm(
    panel(() => import('../analysis/plots/KpiPlotPanel.tsx'), 'KpiPlotPanel'),
    load(() => import('../analysis/plots/KpiPlotConfig.tsx'), 'KpiPlotConfig'),
  ),
  plotlyPlotSimulation: withSettings(
    panel(() => import('../simulation/plot/SimulationPlotPanel.tsx'), 'SimulationPlotPanel'),
    load(() => import('../simulation/plot/SimulationPlotConfig.tsx'), 'SimulationPlotConfig'),
  ),
  runSelectTree: runTree,
  sessionDebrief: plain(panel(() => import('../reports/debriefs/SessionDebriefPanel.tsx'), 'SessionDebriefPanel')),
  runPlanEventTyreMileage: plain(
    panel(() => import('../planning/tyre-mileage/RunPlanEventTyreMileagePanel.tsx'), 'RunPlanEventTyreMileagePanel'),
  ),
  runPlanner: plain(panel(() => import('../planning/planner/plans/RunPlannerPanel.tsx'), 'RunPlannerPanel')),
  runSheetTable: withSettings(
    panel(() => import('../dashboard/panels/RunSheetTablePanel.tsx'), 'RunSheetTablePanel'),
    JsonOnlyConfigNotice,
  ),
  runSheetWrapper: withSettings(
    panel(() => import('../dashboard/panels/RunSheetTabPanel.tsx'), 'RunSheetTabPanel'),
    load(() => import('../dashboard/panels/tab-configs.tsx'), 'RunSheetTabConfig'),
  ),
  sessionTimeline: withSettings(
    panel(() => import('../planning/timeline/SessionTimelinePanel.tsx'), 'SessionTimelinePanel'),
    load(() => import('../planning/timeline/SessionTimelinePanel.tsx'), 'SessionTimelineConfig'),
  ),
  settings: plain(panel(() => import('./LayoutSettingsPanel.tsx'), 'LayoutSettingsPanel')),
  setupInput: plain(panel(() => import('../simulation/setup-input/SetupInputPanel.tsx'), 'SetupInputPanel')),
  setupSheetWrapper: withSettings(
    panel(() => import('../dashboard/panels/SetupSheetTabPanel.tsx'), 'SetupSheetTabPanel'),
    load(() => import('../dashboard/panels/tab-configs.tsx'), 'SetupSheetTabConfig'),
  ),
  simManager: plain(panel(() => import('../simulation/manager/SimManagerPanel.tsx'), 'SimManagerPanel')),
  simulationDispatch: plain(
    panel(() => import('../analysis/comparison/SimulationDispatchPanel.tsx'), 'SimulationDispatchPanel'),
  ),
  simulationForRun: plain(
    panel(() => import('../simulation/manager/SimulationsForRunPanel.tsx'), 'SimulationsForRunPanel'),
  ),
  simulationPlotLegend: withOwnForm(
    panel(() => import('../simulation/legend/SimulationPlotLegendPanel.tsx'), 'SimulationPlotLegendPanel'),
    load(() => import('../simulation/legend/SimulationPlotLegendConfig.tsx'), 'SimulationPlotLegendConfig'),
  ),
  subLayout: plain(panel(() => import('./SubLayoutPanel.tsx'), 'SubLayoutPanel')),
  table_KPI: withSettings(
    panel(() => import('../analysis/tables/KpiTablePanel.tsx'), 'KpiTablePanel'),
    load(() => import('../analysis/tables/KpiTableConfig.tsx'), 'KpiTableConfig'),
  ),
  weatherLog: plain(panel(() => import('../simulation/logs/LogPanels.tsx'), 'WeatherLogPanel')),
  weatherDataSelector: plain(panel(() => import('../weather/panels/WeatherDataSelector.tsx'), 'WeatherDataSelector')),
  weatherPlot: withOwnForm(
    panel(() => import('../weather/panels/WeatherPlotPanel.tsx'), 'WeatherPlotPanel'),
    load(() => import('../weather/panels/WeatherPlotPanelConfig.tsx'), 'WeatherPlotPanelConfig'),
  ),
  table_SETUPOVERVIEW: withOwnForm(
    panel(() => import('../analysis/comparison/SetupOverviewTablePanel.tsx'), 'SetupOverviewTablePanel'),
    load(() => import('../analysis/comparison/SetupOverviewTableConfigFields.tsx'), 'SetupOverviewTableConfigFields'),
  ),
  table_SIMULATION: withSettings(
    <UnconfiguredTabNotice />,
    load(() => import('../simulation/table/SimulationTableConfig.tsx'), 'SimulationTableConfig'),
  ),
};

/** Whether the settings of a kind are edited in a form of its own. */
export function hasControlledConfigEditor(kind: unknown) {
  // `kind` may be anything, so it is checked before it serves as a key of the table. `safeParse`
  // reports a mismatch in its result instead of throwing, and `data` is then undefined.
  const { data } = panelKindSchema.safeParse(kind);
  // The check of `data` keeps a failed parse from reaching the table, and `!!` makes the answer a
  // plain boolean. `newPlot` was entered with `withOwnForm` and gives true; `table_KPI` was
  // entered with `withSettings` and gives false. A kind that does not parse gives false as well,
  // so false alone does not prove that the kind exists.
  return !!data && panelRegistry[data].hasOwnForm;
}
