import type { AllKPIRunSheetData } from '../../api/generated/types.ts';
import { logger } from '../../frame/base/log.ts';
import { whenIdle } from '../../frame/base/whenIdle.ts';
import type { Selection } from '../../frame/SelectionContext.tsx';
import { loadChassisSpecsByStamp } from './chassis-specs.ts';
import type { OverviewPage, PageState } from './page.ts';
import { readRunList, readRunSheets, readSimResult } from './reads.ts';
import { dropRuns, withoutSims } from './runs.ts';
import { takeInRuns } from './takeInRuns.ts';

/** Run sheets in one request, and requests at a time. */
const BATCH = 9;
const WORKERS = 3;
/** Milliseconds from the first runs that are shown to the next, then twice as many: each time the plots draw anew. */
const ROUND = 1_500;
/** Milliseconds until what has failed is tried again. */
const PAUSE = 5_000;

type RunLists = { primary: readonly string[]; secondary: readonly string[] };

/** The selected run and the one before it, or the last two */
function nearSelection(list: readonly string[], { runSheetID }: Selection) {
  if (!runSheetID) return list.slice(-2);
  const place = list.indexOf(runSheetID);
  return list.slice(Math.max(0, place - 1), place + 1);
}

/** The runs that somebody looks at. The first ones are wanted soonest. */
function wantedRuns(state: PageState, lists: RunLists): Set<string> {
  const { loadedRunSheets, ownSimResults, primarySelection, secondarySelection, selectedRuns } = state;
  const selections = [primarySelection, secondarySelection];
  const previous = selections.map(({ runSheetID }) => loadedRunSheets[runSheetID ?? '']?.runSheet.prevRunSheetID);
  const sims = Object.values(state.selectedSimulations).flat();
  const wanted = [
    ...nearSelection(lists.primary, primarySelection),
    ...nearSelection(lists.secondary, secondarySelection),
    ...previous,
    ...selectedRuns.map(({ value }) => value),
    ...lists.primary,
    ...lists.secondary,
    ...sims.map((id) => ownSimResults[id]?.runSheetID),
  ];
  return new Set(wanted.filter((id): id is string => !!id));
}

/**
 * Keeps the loaded runs and simulation results as the selections want them. Whatever is chosen while others still load
 * takes its turn at once. `follow` is called before something is asked for, `rest` when all of it is here.
 */
export function createLoader(page: OverviewPage, follow: () => void, rest: () => void) {
  const { asked, busy, gone, store, update } = page;
  let lists: RunLists | undefined;
  let isOpen = false;
  let workers = 0;
  let arrived: AllKPIRunSheetData[] = [];
  let round = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const missing = () => {
    const { loadedRunSheets } = store.getState();
    if (!isOpen) return [];
    const wanted = [...wantedRuns(store.getState(), lists ?? { primary: [], secondary: [] })];
    return wanted.filter((id) => !loadedRunSheets[id] && !gone.has(id) && !asked.runs.has(id));
  };

  function show() {
    clearTimeout(timer);
    timer = undefined;
    const runSheets = arrived;
    arrived = [];
    for (const { _id } of runSheets) asked.runs.delete(_id);
    const wanted = wantedRuns(store.getState(), lists ?? { primary: [], secondary: [] });
    const isWanted = ({ _id }: AllKPIRunSheetData) => wanted.has(_id);
    takeInRuns(page, runSheets.filter(isWanted), {});
  }

  /** Until then nobody sees any run. */
  let pageReady: Promise<unknown> | undefined;
  /** Reading the next answers takes its time, too: the first runs are drawn before. */
  let firstDrawn: Promise<void> | undefined;
  async function firstIsDrawn() {
    await pageReady;
    pageReady = undefined;
    await new Promise<void>((resolve) => whenIdle(resolve, { timeout: ROUND }));
    load();
  }

  function showSoon() {
    if (timer) return;
    if (round === 0) {
      show();
      firstDrawn = firstIsDrawn();
    } else timer = setTimeout(show, round);
    round = 2 * round || ROUND;
  }

  function fail(error: unknown, again: () => void) {
    logger.error('useHandleOverviewData: loading run sheets failed', error);
    setTimeout(again, PAUSE);
  }

  async function work() {
    for (let ids = missing().slice(0, BATCH); ids.length > 0; ids = missing().slice(0, BATCH)) {
      for (const id of ids) asked.runs.add(id);
      follow();
      try {
        const runSheets = await readRunSheets(ids);
        const found = new Set(runSheets.map(({ _id }) => _id));
        for (const id of ids) {
          if (found.has(id)) continue;
          gone.add(id);
          asked.runs.delete(id);
        }
        // Else all plots and tables would work out these runs again when their specifications come.
        await loadChassisSpecsByStamp(runSheets.map(({ setup }) => setup?.chassisSpec)).catch(() => {});
        arrived.push(...runSheets);
        showSoon();
        await firstDrawn;
      } catch (error) {
        fail(error, () => {
          for (const id of ids) asked.runs.delete(id);
          load();
        });
      }
    }
  }

  async function loadSim(id: string) {
    asked.sims.add(id);
    follow();
    try {
      const result = await readSimResult(id);
      update((state) => {
        if (!result || gone.has(id))
          return { selectedSimulations: withoutSims(state.selectedSimulations, new Set([id])) };
        const { color, manualColor } = state.ownSimResults[id] ?? {};
        return { ownSimResults: { ...state.ownSimResults, [id]: { ...result, color, manualColor } } };
      });
      asked.sims.delete(id);
    } catch (error) {
      fail(error, () => {
        asked.sims.delete(id);
        load();
      });
    }
  }

  /** Called at each change of what is wanted or held. */
  function load() {
    if (!isOpen) return;
    const state = store.getState();
    // Until the lists are here, nobody knows what isn't wanted.
    if (lists) {
      const wanted = wantedRuns(state, lists);
      const unwanted = Object.keys(state.loadedRunSheets).filter((id) => !wanted.has(id));
      if (unwanted.length > 0) update((newest) => dropRuns(newest, new Set(unwanted)));
    }
    const sims = new Set(Object.values(state.selectedSimulations).flat());
    for (const id of sims) if (!state.ownSimResults[id] && !asked.sims.has(id)) void busy(loadSim(id));
    while (workers < (pageReady ? 1 : WORKERS) && missing().length > 0) {
      workers++;
      void busy(work()).finally(() => {
        workers--;
        if (workers > 0) return;
        show();
        round = 0;
        rest();
      });
    }
  }

  /** Which runs the selected cars have in their sessions */
  async function readLists() {
    if (!isOpen) return;
    const { primarySelection, secondarySelection } = store.getState();
    try {
      const [primary, secondary] = await Promise.all([primarySelection, secondarySelection].map(readRunList));
      const newest = store.getState();
      if (newest.primarySelection !== primarySelection || newest.secondarySelection !== secondarySelection) return;
      lists = { primary, secondary };
      load();
    } catch (error) {
      fail(error, readLists);
    }
  }

  return {
    load,
    readLists,
    /** What is under way when the page is left ends, and nothing new begins. */
    setOpen(open: boolean) {
      isOpen = open;
    },
    /** While the code of the page still loads, only the first runs are read. */
    waitFor(ready: Promise<unknown>) {
      pageReady = ready;
    },
  };
}
