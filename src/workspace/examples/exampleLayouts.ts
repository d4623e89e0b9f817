/*
 * Pairs each use of a workspace with the layout shown there by default, and holds the layout that
 * a new config starts from. The layouts are constants of the module, so `VelmoraFlexLayout` can
 * tell by reference whether the example is already on screen. Three intentions share one setup
 * layout object, whose `intendedFor` stays 'SETUPOVERVIEW' for all of them.
 */
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import type { LayoutConfig } from '../FlexLayoutContext.ts';
import { exampleFor, settingsAndTab, tab } from './frames.ts';
import { kpiExampleLayout, reportExampleLayout } from './kpiExampleLayout.ts';
import { setupOverviewExampleLayout } from './setupOverviewExampleLayout.ts';
import { simulationExampleLayout } from './simulationExampleLayout.ts';

/**
 * One object with one id serves both the run sheet example and `newLayoutConfig`, so a change here
 * reaches both.
 */
const emptyTab = tab('#d9774356-d87e-4f65-ad1b-1df7888f989c', 'Grid', 'grid');

const protocolDashboardExampleLayout = exampleFor('RUNSHEET', 'Protocol Dashboard Example', settingsAndTab(emptyTab));

/**
 * `tabEnableFloat` is merged over the frame's `global`, so the minimum tab set sizes of 100 still
 * apply.
 */
const bopExampleLayout = exampleFor(
  'BOP',
  'BoP Tracking Example',
  settingsAndTab(
    tab('default-bop-tracker-table', 'BoP Tracker', 'bopTrackerTable', {
      selectedBopFields: [
        'homologation',
        'make',
        'modelYear',
        'carSpec',
        'mCarBallastMin',
        'mCarWeightTotalMin',
        'xAirRestrictorMax',
        'rLambdaMin',
      ],
    }),
    { tabEnableFloat: false },
  ),
);

/** What a workspace shows before anybody has arranged one. */
export const exampleLayouts: Record<EnumFlexLayoutConfigIntendedFor, LayoutConfig> = {
  KPI: kpiExampleLayout,
  REPORT: reportExampleLayout,
  RUNSHEET: protocolDashboardExampleLayout,
  SETUPOVERVIEW: setupOverviewExampleLayout,
  SIMULATION: simulationExampleLayout,
  BOP: bopExampleLayout,
  SETUPSANDBOX: setupOverviewExampleLayout,
  SETUPSHEET: setupOverviewExampleLayout,
};

/** What "Add New" stores. */
export const newLayoutConfig: LayoutConfig = {
  name: 'New Config',
  model: settingsAndTab(emptyTab, { tabEnableFloat: false }),
};
