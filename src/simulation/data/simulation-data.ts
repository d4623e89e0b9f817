import type { StoreApi } from 'zustand';
import type { AvailableRun, LoadedSimResult, OverviewData } from '../../analysis/data/overview-data.ts';
import type { RunSlots, SetupSlot, SetupSlots, SlotResult, SlotRun, SlotSetup } from './slots.ts';

/** In SI units; null where the person has entered none. */
export type AmbientConditions = Readonly<Record<'TAmbient' | 'pAmbient' | 'rHumidity', number | null>>;
export const noAmbientConditions: AmbientConditions = { TAmbient: null, pAmbient: null, rHumidity: null };

/** `updatedAt`: of which state of the result its channels are. */
export type HeldChannels = Pick<LoadedSimResult, 'data' | 'updatedAt'>;

type ById<One> = Readonly<Record<string, One>>;

/** What the person has chosen on the simulation page */
export type Choices = Pick<OverviewData, 'selectedEvents'> & {
  runSlots: RunSlots;
  setupSlots: SetupSlots;
  ambientConditions: AmbientConditions;
  /** Whose weather a new simulation of a run takes: that of its run sheet, or what the person has entered */
  selectedAmbientConditions: 'RUNSHEET' | 'USER';
};

/** What the slots show of the server's records */
export type Records = { runs: ById<SlotRun>; setups: ById<SlotSetup>; results: ById<SlotResult> };

export type SlotOperations = {
  setAmbientConditions: (field: keyof AmbientConditions, value: number) => void;
  setSelectedAmbientConditions: (source: Choices['selectedAmbientConditions']) => void;
  clearRunSlot: (index: number) => void;
  clearRunSlots: () => void;
  setSetupSlot: (slot: SetupSlot | null, index: number) => void;
  /** Opens or closes the list of results of a slot. */
  foldSlot: (kind: SlotKind, index: number) => void;
  swapRunSlots: (a: number, b: number) => void;
  shuffleRunSlots: (from: number, to: number) => void;
  setShowHideSimResult: (id: string, show: boolean) => void;
  hideAllSimResults: () => void;
  showAllSimResults: () => void;
  updateSlotColor: (kind: SlotKind, index: number, color: string) => void;
  /** Without a colour the result takes that of its slot again. */
  updateSimResultColor: (kind: SlotKind, index: number, id: string, color?: string) => void;
  resetRunSlotColors: () => void;
};
export type SlotKind = 'runSlots' | 'setupSlots';

/**
 * The simulation page: what was chosen, and beside it the records as the server has them, so that a click never moves a
 * curve's values. The run tree reads its part of it like that of any other analysis page.
 */
export type SimulationData = OverviewData &
  Choices &
  Records &
  SlotOperations & {
    /** All runs of the chosen events. The tree offers those that have a setup. */
    runsOfEvents: readonly AvailableRun[];
    /** Of the results that are drawn */
    heldChannels: ById<HeldChannels>;
    /** The last look at the server has failed: this is what the machine has kept. */
    isOutOfReach: boolean;
  };

/** All parts of the page change the newest state, so that none undoes another's work. */
export type Update = (change: Partial<SimulationData> | ((state: SimulationData) => Partial<SimulationData>)) => void;
export type SimulationStore = { store: StoreApi<SimulationData>; update: Update };
