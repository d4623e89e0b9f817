/*
 * Turns choices made on a page into changes of its store. Simulations are kept as lists of ids by
 * group; a run's chosen colour lives in the colour settings under its id, a simulation's on the
 * result itself as `manualColor`. Nothing here fetches: `loadSimulation` only records or removes
 * an id.
 */
import { defaultColorSettings } from './colouring.ts';
import type { LoadedSimResult, OverviewOperations } from './overview-data.ts';
import type { OverviewPage } from './page.ts';
import { withoutSims } from './runs.ts';
import { withChanges } from './withChanges.ts';

type Operations = Pick<
  OverviewOperations,
  | 'setSelectedSimulations'
  | 'loadSimulation'
  | 'unloadSimulation'
  | 'clearSimulations'
  | 'updateColorSettings'
  | 'updateRunColor'
  | 'clearRunColor'
  | 'updateSimulationColorById'
  | 'clearSimColor'
  | 'clearManualColors'
  | 'setTreeExpanded'
>;

/** Which simulations a page shows, and what it shows in which colour. The loader follows. */
export function choiceOperations({ store, update }: OverviewPage): Operations {
  const settings = () => store.getState().colorSettings ?? defaultColorSettings;
  // A result that already has this colour keeps its object, and undefined takes the chosen colour
  // away.
  const colorSims = (manualColor: string | undefined, isMeant: (sim: LoadedSimResult) => boolean) =>
    update(({ ownSimResults }) => ({
      ownSimResults: withChanges(ownSimResults, (sim) =>
        isMeant(sim) && sim.manualColor !== manualColor ? { ...sim, manualColor } : sim,
      ),
    }));
  const clearRunColor = (id: string) => {
    // Splits off the entry of this id: {r1: '#111111', r2: '#222222'} without r1 leaves {r2:
    // '#222222'}. An id without an entry causes no update.
    const { [id]: color, ...runOverrides } = settings().runOverrides ?? {};
    if (color) update({ colorSettings: { ...settings(), runOverrides } });
  };

  return {
    // Takes the new selection, or a function of the current one.
    setSelectedSimulations: (selection) =>
      update(({ selectedSimulations }) => ({
        selectedSimulations: typeof selection === 'function' ? selection(selectedSimulations) : selection,
      })),
    async loadSimulation({ _id }, checked, group) {
      update(({ selectedSimulations }) => {
        // Taking the id out first keeps it from being listed twice. Ticking s1 in ['s1', 's2']
        // gives ['s2', 's1'].
        const ids = (selectedSimulations[group] ?? []).filter((id) => id !== _id);
        return { selectedSimulations: { ...selectedSimulations, [group]: checked ? [...ids, _id] : ids } };
      });
    },
    unloadSimulation: (id) =>
      update(({ selectedSimulations }) => ({ selectedSimulations: withoutSims(selectedSimulations, new Set([id])) })),
    clearSimulations: () => update({ ownSimResults: {}, selectedSimulations: {} }),

    updateColorSettings: (colorSettings) => update({ colorSettings }),
    updateRunColor(id, color) {
      if (!color) return clearRunColor(id);
      const { runOverrides } = settings();
      update({ colorSettings: { ...settings(), runOverrides: { ...runOverrides, [id]: color } } });
    },
    clearRunColor,
    updateSimulationColorById: (id, color) => colorSims(color, (sim) => sim._id === id),
    clearSimColor: (id) => colorSims(undefined, (sim) => sim._id === id),
    clearManualColors() {
      colorSims(undefined, () => true);
      // Only the overrides go; the method and its colours by car and session stay.
      const { runOverrides, ...others } = settings();
      if (runOverrides) update({ colorSettings: others });
    },

    setTreeExpanded: (entry, isOpen) =>
      update(({ treeExpandedState }) => ({ treeExpandedState: { ...treeExpandedState, [entry]: isOpen } })),
  };
}
