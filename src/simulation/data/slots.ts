import type {
  CarSetupInfoForStagingAreaVars,
  GetRunSheetInfoForStagingAreaVars,
  SimulationSlotResultVars,
} from '../../api/generated/types.ts';

/** What the server has of a run, a setup and a simulation result in a slot */
export type SlotRun = GetRunSheetInfoForStagingAreaVars;
export type SlotSetup = CarSetupInfoForStagingAreaVars;
export type SlotResult = SimulationSlotResultVars;

/** How a slot shows a result. Without a colour of its own the result has that of the slot. */
export type ResultView = { show: boolean; color?: string };

type Slot = {
  setupID: string | null;
  color: string;
  /** Its list of results is open. */
  showSimResults: boolean;
  /** By the ids of its results; missing until somebody has read which there are */
  views?: Readonly<Record<string, ResultView>>;
};
/** Its setup is always that of the run. */
export type RunSlot = Slot & { runSheetID: string };
/** A copy that somebody changes to see what it does. `copiedAt`: when nobody had changed anything yet. */
export type SetupSlot = Slot & { setupID: string; copiedAt?: string | null };
export type AnySlot = RunSlot | SetupSlot;

type Slots<One> = readonly (One | null)[];
export type RunSlots = Slots<RunSlot>;
export type SetupSlots = Slots<SetupSlot>;

export const defaultRunSimulationColors = ['#66b100', '#f03333', '#0066b1', '#f0a000', '#a000f0', '#00a0f0'];
export const defaultSetupSimulationColors = ['#888888', '#a5a5a5'];
/** Those of runs and setups never meet, so that nobody takes one curve for another. */
export const defaultColors = { runSlots: defaultRunSimulationColors, setupSlots: defaultSetupSimulationColors };

export const emptyRunSlots: RunSlots = defaultRunSimulationColors.map(() => null);
export const emptySetupSlots: SetupSlots = defaultSetupSimulationColors.map(() => null);

export const newRunSlot = (runSheetID: string, index: number): RunSlot => ({
  runSheetID,
  setupID: null,
  showSimResults: false,
  color: defaultRunSimulationColors[index],
});

export const newSetupSlot = (setupID: string, index: number): SetupSlot => ({
  setupID,
  showSimResults: false,
  color: defaultSetupSimulationColors[index],
});

/** What the person has copied on another machine: the newest of it stands in the slots that are empty here. */
export function withUserSetups(slots: SetupSlots, ids: readonly string[]): SetupSlots {
  const empty = slots.flatMap((slot, index) => (slot ? [] : index));
  const others = ids.filter((id) => !slots.some((slot) => slot?.setupID === id));
  const newest = others.slice(Math.max(0, others.length - empty.length));
  return newest.reduce((filled, id, place) => filled.with(empty[place], newSetupSlot(id, empty[place])), slots);
}

export const colorIn = ({ color, views }: AnySlot, resultID: string) => views?.[resultID]?.color ?? color;

/** The results of a slot in the order in which they were asked for */
export const resultsIn = ({ views = {} }: AnySlot, results: Readonly<Record<string, SlotResult>>) =>
  Object.keys(views)
    .flatMap((id) => results[id] ?? [])
    .sort((a, b) => Date.parse(a.createdAt ?? '') - Date.parse(b.createdAt ?? ''));
