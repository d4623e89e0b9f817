/*
 * Lists, for each intention, the kinds of panel that people can choose for a tab, either directly
 * or within a labelled group. What a kind draws is decided in `panelRegistry`; the two meet in
 * `PanelKind`. The table has to cover every intention, or it doesn't compile. Not every kind is
 * offered: the registry's test expects 'grid', for one, to be absent.
 */
import type { EnumFlexLayoutConfigIntendedFor } from '../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import type { PanelKind } from './panel-kinds.ts';

/**
 * `value` identifies the panel and `label` is just its text here, so labels may repeat or differ:
 * 'newPlot' and 'bopPlotly' are both "Plot", while 'compareTree' has two labels.
 */
type KindEntry = { value: PanelKind; label: string };
/**
 * Groups can't hold groups. Code that walks a menu, as the registry's test does, relies on this
 * and goes one level down.
 */
type Group = { label: string; children: readonly KindEntry[] };
/**
 * There is no field that tags the variant; `'children' in entry` tells them apart, so a
 * `KindEntry` must not get a `children` of its own.
 */
export type PanelMenuEntry = KindEntry | Group;

const kind = (value: PanelKind, label: string): KindEntry => ({ value, label });
const group = (label: string, ...children: KindEntry[]): Group => ({ label, children });

/**
 * Entries made once and used in several menus: a new label here changes all of those.
 */
const runTree = kind('runSelectTree', 'Run Tree');
const mileage = kind('mileageSummary', 'Mileage Summary');
/**
 * Stands twice in the RUNSHEET menu, in the groups for KPI and for simulation, so a value isn't
 * unique within a menu.
 */
const plot = kind('newPlot', 'Plot');
const lapTypes = kind('filter', 'Lap Type Filter');
const xAxis = kind('globalXAxis', 'Global X Axis');
const colours = kind('colorSettings', 'Color Settings');
const setupTable = kind('table_SETUPOVERVIEW', 'Setup Comparison Table');
const debrief = kind('sessionDebrief', 'Session Debrief');
/**
 * Kept apart from the `settings` group because REPORT offers it without the layout config manager.
 */
const layoutSettings = kind('settings', 'Layout Settings');
const settings = group('Settings', layoutSettings, kind('layoutConfigManager', 'Layout Config Manager'));

/**
 * SETUPSANDBOX and SETUPSHEET share this very array, so an entry added here appears in both.
 */
const coloursOnly = [runTree, group('KPI', colours), settings];

/** What a tab can show on the pages of an intention. */
export const panelMenusByIntention: Record<EnumFlexLayoutConfigIntendedFor, readonly PanelMenuEntry[]> = {
  KPI: [
    runTree,
    mileage,
    group('KPI', plot, kind('table_KPI', 'Data Table'), lapTypes, xAxis, colours),
    group('Protocol', debrief),
    settings,
  ],
  REPORT: [
    group('KPI', plot),
    group('BOP', kind('bopTrackerTable', 'Tracker table')),
    group('Settings', layoutSettings),
  ],
  RUNSHEET: [
    kind('compareTree', 'Model Compare Tree'),
    kind('eventContestantList', 'Event Contestant List'),
    kind('eventTyres', 'Event Tyres'),
    kind('issueManager', 'Issue Manager'),
    kind('sessionTimeline', 'Session Timeline'),
    group('Data', kind('allSelectTree', 'Select Events & Runs')),
    group('KPI / Setup Analysis', plot, kind('jsonHandler', 'CDS File Viewer'), lapTypes, colours, setupTable),
    group(
      'Protocol',
      debrief,
      kind('runSheetWrapper', 'RunSheet (tab view)'),
      kind('runSheetTable', 'RunSheet (table)'),
      kind('setupSheetWrapper', 'Setup Sheet'),
    ),
    group(
      'Run Plan',
      kind('runPlanner', 'Run Planner'),
      kind('runPlanEventTyreMileage', 'Run Plan Event Tyre Mileage'),
    ),
    group(
      'Simulation',
      plot,
      kind('simulationForRun', 'Simulations (for selected run)'),
      kind('simulationDispatch', 'Dispatch Simulations'),
      kind('simulationPlotLegend', 'Simulation Plot Legend'),
      kind('logWrapper', 'Simulation Logs'),
    ),
    group(
      'Weather',
      kind('weatherLog', 'Weather Logs'),
      kind('weatherDataSelector', 'Weather Data Selector'),
      kind('weatherPlot', 'Weather Plot'),
    ),
    settings,
  ],
  SETUPOVERVIEW: [
    kind('compareTree', 'Compare Tree'),
    mileage,
    runTree,
    setupTable,
    group('KPI', plot, lapTypes, xAxis, colours),
    group('Protocol', debrief),
    settings,
  ],
  SETUPSANDBOX: coloursOnly,
  SETUPSHEET: coloursOnly,
  SIMULATION: [
    kind('plotlyPlotSimulation', 'Plot'),
    runTree,
    group(
      'Simulation',
      kind('simManager', 'Sim Manager'),
      kind('setupInput', 'Setup Input'),
      kind('driveFileManager', 'Drive File Manager'),
    ),
    group('KPI', colours),
    settings,
  ],
  BOP: [
    runTree,
    group(
      'BOP',
      kind('bopPlotly', 'Plot'),
      kind('bopBoostPlotly', 'Boost Plot'),
      kind('bopTrackerTable', 'Tracker table'),
      kind('bopBoostTable', 'Boost table'),
    ),
    settings,
  ],
};
