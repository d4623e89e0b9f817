import type {
  AllKPIRunSheetData,
  GetChassisSpecForOverviewQuery,
  GetSimResultForOverviewQuery,
  RunSheetForEventSelectionVars,
  SimResultForRunSheetOverviewVars,
} from '../../api/generated/types.ts';
import type { ColoringMethod } from '../../domain/plot/compileData.ts';
import type { SimColoringMethod } from '../../domain/sim-coloring.ts';
import { defaultSelection, type Selection } from '../../frame/selection.ts';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';

export type ChassisSpec = Extract<NonNullable<GetChassisSpecForOverviewQuery['specification']>, { _id: string }>;
type PushedSetup = NonNullable<AllKPIRunSheetData['setup']>;

/** With the whole specification of its chassis, which many run sheets share. */
export type OverviewSetup = Omit<PushedSetup, 'chassisSpec'> & {
  chassisSpec: ChassisSpec | PushedSetup['chassisSpec'];
};
export type OverviewRunSheet = Omit<AllKPIRunSheetData, 'setup'> & { setup: OverviewSetup | null };
export type AvailableRun = RunSheetForEventSelectionVars;
export type RunSimResult = SimResultForRunSheetOverviewVars;

export type LoadedRunSheet = {
  color?: string;
  runSheet: OverviewRunSheet;
  /** Its number among the loaded runs of its contestant, from 1 in the order of time */
  NRunConsecutive: number;
  /** The newest result of each type */
  simResults: Partial<Record<string, RunSimResult>>;
};

export type LoadedSimResult = NonNullable<GetSimResultForOverviewQuery['simResult']> & {
  color?: string;
  /** Chosen by hand, and stronger than `color` */
  manualColor?: string;
};

export type ColorSettings = {
  method: ColoringMethod;
  contestant: Record<string, string | null>;
  session: Record<string, string | null>;
  /** Runs coloured by hand */
  runOverrides?: Record<string, string>;
};

/** Ids of the chosen simulation results by data group */
export type SimSelection = Record<string, string[]>;

/** The steps of an overview page's first load, in their order */
export const overviewInitStepLabels = {
  refreshRunListCache: 'Refreshing the run list of the selected session',
  readLocalCache: 'Reading cached data from this device',
  checkServerChanges: 'Checking which cached runs changed on the server',
  loadUpdatedData: 'Loading changed runs and the session run list',
  loadChassisSpecs: 'Loading chassis specifications',
} as const;
export type OverviewInitStep = keyof typeof overviewInitStepLabels;

type OrUpdater<Value> = Value | ((before: Value) => Value);

export type OverviewOperations = {
  setPrimarySelection: (fields: Partial<Selection>) => Selection;
  setSecondarySelection: (fields: Partial<Selection>) => Selection;
  setSecondarySelectionOn: (on: OrUpdater<boolean>) => void;
  setDeltaViewOn: (on: OrUpdater<boolean>) => void;
  setSelectedEvents: (events: readonly SelectedEntry[]) => Promise<void>;
  setSelectedRuns: (runs: OrUpdater<readonly SelectedEntry[]>) => void;
  setSelectedSimulations: (selection: OrUpdater<SimSelection>) => void;
  /** Shows a result under a data group, or hides it there. */
  loadSimulation: (result: { _id: string }, checked: boolean, group: string) => Promise<void>;
  /** Hides a result everywhere. */
  unloadSimulation: (id: string) => void;
  clearSimulations: () => void;
  updateColorSettings: (settings: ColorSettings) => void;
  updateRunColor: (runSheetID: string, color?: string) => void;
  clearRunColor: (runSheetID: string) => void;
  updateSimulationColorById: (id: string, color?: string) => void;
  clearSimColor: (id: string) => void;
  clearManualColors: () => void;
  setTreeExpanded: (entry: string, isOpen: boolean) => void;
};

/**
 * What an analysis page offers its panels. A loaded run sheet is replaced as a whole when something in it changes and
 * stays the same object otherwise, so what is calculated from one may be remembered under it.
 */
export type OverviewData = OverviewOperations & {
  /** The main run, and the one that it is compared with */
  primarySelection: Selection;
  secondarySelection: Selection;
  secondarySelectionOn: boolean;
  deltaViewOn: boolean;
  selectedEvents: readonly SelectedEntry[];
  /** Runs chosen in the run tree; their values are run sheet ids */
  selectedRuns: readonly SelectedEntry[];
  selectedSimulations: SimSelection;
  /** The runs of the selected events */
  availableRunsForTree: readonly AvailableRun[];
  /** By run sheet id */
  loadedRunSheets: Readonly<Record<string, LoadedRunSheet>>;
  /** By id, in the colours in which they are drawn */
  loadedSimResults: Readonly<Record<string, LoadedSimResult>>;
  colorSettings?: ColorSettings;
  simColoringMethod: SimColoringMethod;
  /** Whether an entry of the run tree is open, such as "run:" and the run sheet's id */
  treeExpandedState: Readonly<Record<string, boolean>>;
  /** The first load is under way; some runs may show already. */
  dataInitializing: boolean;
  initStatus?: { step: OverviewInitStep; startedAt: number };
  dataIsLoading: boolean;
};

export const emptyOverviewData = {
  availableRunsForTree: [],
  secondarySelectionOn: false,
  deltaViewOn: false,
  dataIsLoading: false,
  dataInitializing: false,
  loadedRunSheets: {},
  loadedSimResults: {},
  primarySelection: defaultSelection,
  secondarySelection: defaultSelection,
  selectedEvents: [],
  selectedRuns: [],
  selectedSimulations: {},
  setSelectedSimulations() {},
  simColoringMethod: 'OWN_PALETTE',
} satisfies Partial<OverviewData>;

/** Where no page offers any. */
export const initialOverview: OverviewData = {
  ...emptyOverviewData,
  treeExpandedState: {},
  setPrimarySelection: () => defaultSelection,
  setSecondarySelection: () => defaultSelection,
  setSecondarySelectionOn() {},
  setDeltaViewOn() {},
  setSelectedEvents: async () => {},
  setSelectedRuns() {},
  loadSimulation: async () => {},
  unloadSimulation() {},
  clearSimulations() {},
  updateColorSettings() {},
  updateRunColor() {},
  clearRunColor() {},
  updateSimulationColorById() {},
  clearSimColor() {},
  clearManualColors() {},
  setTreeExpanded() {},
};
