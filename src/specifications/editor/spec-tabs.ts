/*
 * Lists the tabs of the specification editor and turns them into links for one specification. The
 * main list and the two lists for suspension pages share one tuple shape. Their paths are
 * relative, and linksOf puts the address of the given specification before each of them through
 * tabPath.
 */
import { chassisSpecsPaths } from '../../frame/base/paths.ts';

/**
 * The path has no slash at its start, since tabPath puts one in.
 */
type Tab = readonly [name: string, path: string, toolTip?: string];

/** The pages of the editor. A path without a page of its own leads on to the first of those below it. */
export const editorTabs: readonly Tab[] = [
  ['Aero Package', 'aero-packages', 'Define wings and aero package'],
  ['Brakes', 'brakes', 'Define basic brake system settings'],
  ['Calculations', 'calculations', 'Select which calculation formulas are available for this chassis spec'],
  ['Changes Filter', 'changes-filter', 'Define filters for your changes list'],
  [
    ...(['Chassis Measurements', 'chassisMeasurements'] as const),
    'Define measurement points on the chassis such as 3d arm reference points',
  ],
  ['Custom Simulation Models', 'custom-simulation-models', 'Define Simulation Models'],
  ['Custom Specs', 'custom-specs', 'Define custom specs for adjustable properties and parts'],
  ['Mass', 'mass', 'Define basic mass settings'],
  ['Measurements', 'measurements', 'Define basic vehicle dimensions and measurements units'],
  ['Powertrain', 'powertrain', 'Define powertrain layout, gears and defferentials'],
  [
    ...(['Regulation Sets', 'regulation-sets'] as const),
    'Define basic mass and aerodynamic settings for different race series rules',
  ],
  ['Suspension Components', 'suspension-components', 'Define springs, bump, rubbers, ...'],
  ['Suspension Kinematics', 'suspension-kinematics', 'Define suspension kinematics'],
  ['Tracking Sources', 'trackingSources', 'Define tracking sources for your parts'],
];

/**
 * These paths begin with that of the "Suspension Components" tab, so both have to change together.
 * Without a tooltip in the tuple, linksOf yields undefined for it.
 */
export const suspensionTabs: readonly Tab[] = [
  ['Anti Roll Bars', 'suspension-components/antirollbars'],
  ['Bump Rubbers', 'suspension-components/bump-rubbers'],
  ['Dampers', 'suspension-components/dampers'],
  ['Helper Springs', 'suspension-components/helper-springs'],
  ['Main Springs', 'suspension-components/main-springs'],
  ['Rebound Springs', 'suspension-components/rebound-springs'],
  ['Torsion Springs', 'suspension-components/torsion-springs'],
];

/**
 * They lie below the path of the "Suspension Kinematics" tab in the same way.
 */
export const kinematicsTabs: readonly Tab[] = [
  ['External Kinematics', 'suspension-kinematics/external-kinematics'],
  ['Internal Kinematics', 'suspension-kinematics/internal-kinematics'],
];

/**
 * For the path 'brakes' the result is the specification's own path followed by '/brakes'.
 */
export const tabPath = (id: string, path: string) => `${chassisSpecsPaths.getIdPath({ id })}/${path}`;

/**
 * Keeps the order of the tabs, so the order of the lists above is that of the links.
 */
export const linksOf = (id: string, tabs: readonly Tab[]) =>
  tabs.map(([name, path, toolTip]) => ({ name, toolTip, link: tabPath(id, path) }));
