import { createStore, type StoreApi } from 'zustand';
import { shallow } from 'zustand/shallow';
import { assignSimResultPaletteColors, colorLoadedRunSheets, inheritSimResultColors } from './colouring.ts';
import { numberLoadedRunSheets } from './numbering.ts';
import { initialOverview, type LoadedSimResult, type OverviewData } from './overview-data.ts';

export type OverviewPageName = 'kpiDashboard' | 'carOverview' | 'protocolDashboard';

export type PageState = OverviewData & {
  /** The loaded simulation results in their own colours, also where panels see those of their runs */
  ownSimResults: Readonly<Record<string, LoadedSimResult>>;
  /** The ids of the runs that each selected event was last seen with, also on the last visit */
  listedRuns: Readonly<Record<string, readonly string[]>>;
};

/** What the parts of the engine share. All of them change the newest state, so that none undoes another's work. */
export type OverviewPage = {
  store: StoreApi<PageState>;
  update: (change: Partial<PageState> | ((state: PageState) => Partial<PageState>)) => void;
  /** Run sheets and simulation results that the server doesn't have, or no longer. A late answer may still hold one. */
  gone: Set<string>;
  /** What is being read from the server, or waits to be shown */
  asked: { runs: Set<string>; sims: Set<string> };
  /** Shows that something is loading until it has ended. */
  busy: <Result>(work: Promise<Result>) => Promise<Result>;
};

/** With the numbers and colours that follow from the rest. What they don't change stays the same object. */
function settled(next: PageState, before: PageState): PageState {
  const isSame = (...names: (keyof PageState)[]) => names.every((name) => next[name] === before[name]);
  const { colorSettings, primarySelection, secondarySelection, selectedRuns, selectedSimulations } = next;
  let { loadedRunSheets, loadedSimResults, ownSimResults } = next;
  if (!isSame('loadedRunSheets', 'colorSettings', 'primarySelection', 'secondarySelection', 'selectedRuns'))
    loadedRunSheets = colorLoadedRunSheets(colorSettings, numberLoadedRunSheets(loadedRunSheets), {
      primary: primarySelection.runSheetID,
      secondary: secondarySelection.runSheetID,
      treeRuns: selectedRuns.map(({ value }) => value),
    });
  if (!isSame('ownSimResults', 'selectedSimulations'))
    ownSimResults = assignSimResultPaletteColors(selectedSimulations, ownSimResults);
  const seen = inheritSimResultColors(next.simColoringMethod, selectedSimulations, loadedRunSheets, ownSimResults);
  if (!shallow(seen, loadedSimResults)) loadedSimResults = seen;
  return { ...next, loadedRunSheets, loadedSimResults, ownSimResults };
}

export function createPage(): OverviewPage {
  const store = createStore<PageState>(() => ({ ...initialOverview, ownSimResults: {}, listedRuns: {} }));
  const update: OverviewPage['update'] = (change) =>
    store.setState((before) => {
      const fields = typeof change === 'function' ? change(before) : change;
      const isNew = Object.entries(fields).some(([name, value]) => value !== before[name as keyof PageState]);
      return isNew ? settled({ ...before, ...fields }, before) : before;
    }, true);
  let works = 0;
  return {
    store,
    update,
    gone: new Set(),
    asked: { runs: new Set(), sims: new Set() },
    async busy(work) {
      works++;
      update({ dataIsLoading: true });
      try {
        return await work;
      } finally {
        works--;
        update({ dataIsLoading: works > 0 });
      }
    },
  };
}
