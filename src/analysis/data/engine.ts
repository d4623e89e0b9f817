import { cacheOwner, whenPersonChanges } from '../../api/cacheOwner.ts';
import { logger } from '../../frame/base/log.ts';
import { checkWithServer } from './check.ts';
import { choiceOperations } from './choices.ts';
import { followServer } from './followServer.ts';
import { createLoader } from './loader.ts';
import { createLocalCache } from './local-cache.ts';
import { createPage, type OverviewPageName, type PageState } from './page.ts';
import { forgetRunList } from './reads.ts';
import { repeatedCheck } from './repeatedCheck.ts';
import { readSelections, selectionOperations } from './selections.ts';

/** What decides which runs and results a page needs */
const DEMANDS = [
  'loadedRunSheets',
  'ownSimResults',
  'primarySelection',
  'secondarySelection',
  'selectedRuns',
  'selectedSimulations',
] as const satisfies (keyof PageState)[];

/** Milliseconds in which a page surely shows whose code is being loaded */
const UNSEEN = 10_000;

function createEngine(pageName: OverviewPageName) {
  const page = createPage();
  const { busy, store, update } = page;
  update({
    ...readSelections(pageName),
    ...selectionOperations(pageName, page),
    ...choiceOperations(page),
    dataInitializing: true,
  });
  const cache = createLocalCache(pageName);
  const { checkLater, checkAll } = repeatedCheck({
    isOpen: () => isOpen,
    async run() {
      const checking = checkWithServer(page, tell);
      await (store.getState().dataInitializing ? busy(checking) : checking);
    },
    onFailure: (error) => logger.error('useHandleOverviewData: checking the loaded data failed', error),
    onEnd() {
      update({ dataInitializing: false, initStatus: undefined });
      void loader.readLists();
    },
  });
  const loader = createLoader(page, () => live.followRecords(), checkLater);
  const live = followServer(page, loader.readLists);

  const tell = (step: NonNullable<PageState['initStatus']>['step']) => {
    if (store.getState().dataInitializing) update({ initStatus: { step, startedAt: Date.now() } });
  };

  /** Puts what this machine kept under what was chosen since. */
  async function restore() {
    tell('readLocalCache');
    const choices = await cache.readChoices();
    const { selectedEvents = [], selectedRuns = [] } = choices;
    const { loadedRunSheets, ownSimResults } = await cache.readRecords();
    update((state) => {
      const isNew = (list: readonly { value: string }[]) => (one: { value: string }) =>
        !list.some(({ value }) => value === one.value);
      return {
        selectedEvents: [...selectedEvents, ...state.selectedEvents.filter(isNew(selectedEvents))],
        selectedRuns: [...selectedRuns, ...state.selectedRuns.filter(isNew(selectedRuns))],
        listedRuns: { ...choices.listedRuns, ...state.listedRuns },
        selectedSimulations: { ...choices.selectedSimulations, ...state.selectedSimulations },
        colorSettings: state.colorSettings ?? choices.colorSettings,
        loadedRunSheets: { ...loadedRunSheets, ...state.loadedRunSheets },
        ownSimResults: { ...ownSimResults, ...state.ownSimResults },
      };
    });
  }

  // Begun while the page is still being drawn.
  const restored = restore().catch((error) => logger.error('The data on this machine could not be read', error));
  let isOpen = false;
  /** Hands over what was opened early. */
  let early: (() => () => void) | undefined;

  return {
    owner: `${cacheOwner()}`,
    store,
    update,

    checkAll,

    /** Begins while the code of the page is still being loaded. It ends again if the page never shows. */
    openEarly(code: Promise<unknown>) {
      if (isOpen) return;
      loader.waitFor(code);
      const close = open();
      const timer = setTimeout(() => {
        early = undefined;
        close();
      }, UNSEEN);
      early = () => {
        clearTimeout(timer);
        early = undefined;
        return close;
      };
    },

    /** Loads and follows until the function that it gives back is called. */
    open: () => early?.() ?? open(),
  };

  function open() {
    isOpen = true;
    update({ dataInitializing: true });
    tell('refreshRunListCache');
    const { primarySelection, secondarySelection } = store.getState();
    for (const selection of [primarySelection, secondarySelection]) forgetRunList(selection);
    live.start();
    const unsubscribe = store.subscribe((state, before) => {
      live.followLoaded(state, before);
      cache.keep(state, before);
      if (state.primarySelection !== before.primarySelection || state.secondarySelection !== before.secondarySelection)
        void loader.readLists();
      if (DEMANDS.some((name) => state[name] !== before[name])) loader.load();
    });
    void restored.then(() => {
      if (!isOpen) return;
      loader.setOpen(true);
      // Ticked runs are asked for before all else; a selected one comes first, with the others of its list.
      if (!primarySelection.sessionID && !secondarySelection.sessionID) loader.load();
      void loader.readLists();
      checkAll();
    });
    return () => {
      isOpen = false;
      loader.setOpen(false);
      unsubscribe();
      live.stop();
    };
  }
}

type Engine = ReturnType<typeof createEngine>;
const engines = new Map<OverviewPageName, Engine>();

/** A page keeps its data from visit to visit, but never for somebody else or another server. */
export function getOverviewEngine(pageName: OverviewPageName): Engine {
  forgetForeign();
  const engine = engines.get(pageName) ?? createEngine(pageName);
  engines.set(pageName, engine);
  return engine;
}

function forgetForeign() {
  for (const [pageName, { owner }] of engines) if (owner !== `${cacheOwner()}`) engines.delete(pageName);
}
whenPersonChanges(forgetForeign);
