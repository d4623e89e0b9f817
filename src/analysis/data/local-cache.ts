import { pick, pickBy, throttle } from 'es-toolkit';
import { ownData } from '../../frame/ownData.ts';
import { isWholeSpec, rememberChassisSpec } from './chassis-specs.ts';
import type { ChassisSpec, LoadedRunSheet, LoadedSimResult, OverviewRunSheet } from './overview-data.ts';
import type { OverviewPageName, PageState } from './page.ts';
import { loadedRun } from './runs.ts';

/** What the person has chosen, small and stored at once */
const CHOICES = ['colorSettings', 'listedRuns', 'selectedEvents', 'selectedRuns', 'selectedSimulations'] as const;
type Choices = Pick<PageState, (typeof CHOICES)[number]>;

/** What came from the server, each record for itself: a new lap writes its run, not all of them. */
type Kind = 'loadedRunSheets' | 'loadedSimResults' | 'chassisSpecs';
type StoredRun = { color?: string; runSheet: OverviewRunSheet };

/** Milliseconds between two times that changes are written. Laps that never pause must not put it off for ever. */
const ROUND = 1_000;
/** Records in one go, so that writing many holds up nobody */
const BATCH = 10;

/** The specification is stored once, and its setups name it. */
function withoutSpec({ color, runSheet }: LoadedRunSheet): StoredRun {
  const { setup } = runSheet;
  if (!isWholeSpec(setup?.chassisSpec)) return { color, runSheet };
  const { _id, updatedAt } = setup.chassisSpec;
  return { color, runSheet: { ...runSheet, setup: { ...setup, chassisSpec: { _id, updatedAt } } } };
}

function withSpec({ color, runSheet }: StoredRun, specs: ReadonlyMap<string, ChassisSpec>): LoadedRunSheet {
  const { setup } = runSheet;
  const spec = specs.get(setup?.chassisSpec?._id ?? '');
  const whole = setup && spec ? { ...runSheet, setup: { ...setup, chassisSpec: spec } } : runSheet;
  return { ...loadedRun(whole), color };
}

/** What a page keeps on this machine for its next visit. */
export function createLocalCache(pageName: OverviewPageName) {
  const own = ownData(pageName);

  /** What is stored of each record, by kind and id */
  const written = new Map<string, unknown>();
  let newest: PageState | undefined;
  let isWriting = false;

  /** Everything that should be stored, with what tells whether it has changed. */
  function* records({ loadedRunSheets, ownSimResults }: PageState) {
    const specs = new Set<ChassisSpec>();
    for (const [id, run] of Object.entries(loadedRunSheets)) {
      const spec = run.runSheet.setup?.chassisSpec;
      if (isWholeSpec(spec)) specs.add(spec);
      yield ['loadedRunSheets', id, run.runSheet, () => withoutSpec(run)] as const;
    }
    for (const [id, result] of Object.entries(ownSimResults))
      yield ['loadedSimResults', id, result, () => result] as const;
    for (const spec of specs) yield ['chassisSpecs', spec._id, spec, () => spec] as const;
  }

  async function write() {
    if (isWriting) return;
    isWriting = true;
    try {
      while (newest) {
        const state = newest;
        newest = undefined;
        const all = [...records(state)];
        const changed = all.filter(([kind, id, what]) => written.get(`${kind} ${id}`) !== what);
        const kept = new Set(all.map(([kind, id]) => `${kind} ${id}`));
        const removed = [...written.keys()].filter((key) => !kept.has(key));
        if (removed.length > 0)
          await own.writeRecords(({ remove }) => {
            for (const key of removed) {
              written.delete(key);
              const [kind, id] = key.split(' ');
              remove(kind, id);
            }
          });
        for (let start = 0; start < changed.length; start += BATCH)
          await own.writeRecords(({ put }) => {
            for (const [kind, id, what, value] of changed.slice(start, start + BATCH)) {
              put(kind, id, value());
              written.set(`${kind} ${id}`, what);
            }
          });
      }
    } catch (error) {
      // The next visit finds an old record, or none, and asks the server.
      console.error('Error saving to IndexDB: ', error);
    } finally {
      isWriting = false;
    }
  }
  const writeSoon = throttle(write, ROUND, { edges: ['trailing'] });

  const readRecords = <Value>(kind: Kind): Promise<Value[]> => own.readRecords(kind);

  return {
    async readChoices(): Promise<Partial<Choices>> {
      return pickBy(await own.readChoices(CHOICES), Boolean);
    },

    async readRecords() {
      const [runs, results, specs] = await Promise.all([
        readRecords<StoredRun>('loadedRunSheets'),
        readRecords<LoadedSimResult>('loadedSimResults'),
        readRecords<ChassisSpec>('chassisSpecs'),
      ]);
      for (const spec of specs) rememberChassisSpec(spec);
      const byId = new Map(specs.map((spec) => [spec._id, spec]));
      const loaded = runs.map((run) => withSpec(run, byId));
      const state = {
        loadedRunSheets: Object.fromEntries(loaded.map((run) => [run.runSheet._id, run])),
        ownSimResults: Object.fromEntries(results.map((result) => [result._id, result])),
      };
      for (const run of loaded) written.set(`loadedRunSheets ${run.runSheet._id}`, run.runSheet);
      for (const result of results) written.set(`loadedSimResults ${result._id}`, result);
      for (const spec of specs) written.set(`chassisSpecs ${spec._id}`, spec);
      return state;
    },

    /** Called at each change. */
    keep(state: PageState, before: PageState) {
      const changed = CHOICES.filter((name) => state[name] !== before[name]);
      if (changed.length > 0) void own.keepChoices(pick(state, changed));
      if (state.loadedRunSheets !== before.loadedRunSheets || state.ownSimResults !== before.ownSimResults)
        newest = state;
      // While many runs come, showing them goes first.
      if (newest && !state.dataIsLoading) writeSoon();
    },
  };
}
