import { isLater } from '../../analysis/data/isLater.ts';
import { logger } from '../../frame/base/log.ts';
import type { createLocalCache } from './local-cache.ts';
import { readChannels } from './reads.ts';
import type { HeldChannels, SimulationData, SimulationStore } from './simulation-data.ts';
import type { SlotResult } from './slots.ts';

/** Milliseconds until a reading that has failed is tried again */
const PAUSE = 5_000;

/** The results that some slot draws */
function shownResults({ results, runSlots, setupSlots }: SimulationData) {
  const shown = [...setupSlots, ...runSlots].flatMap((slot) =>
    Object.entries(slot?.views ?? {}).flatMap(([id, view]) => (view.show ? [id] : [])),
  );
  return [...new Set(shown)].flatMap((id) => (results[id]?.status === 'COMPLETE' ? [results[id]] : []));
}

/** Reads the values of a result when it is drawn for the first time, and again when it was simulated anew. */
export function channelLoader({ store, update }: SimulationStore, cache: ReturnType<typeof createLocalCache>) {
  const asked = new Set<string>();
  /** What this machine has kept, for when there is no server */
  const kept = new WeakSet<HeldChannels>();

  async function load({ _id, updatedAt }: SlotResult) {
    const known = await cache.readChannels(_id).catch(() => undefined);
    const isFresh = !!known && !isLater(updatedAt, known.updatedAt);
    if (isFresh) kept.add(known);
    const held = isFresh ? known : await readChannels(_id);
    // Gone since: the page is told of that, too.
    if (held) update(({ heldChannels }) => ({ heldChannels: { ...heldChannels, [_id]: held } }));
  }

  function keep(id: string, held: HeldChannels) {
    if (kept.has(held)) return;
    kept.add(held);
    void cache.keepChannels(id, held);
  }

  /** Called at each change. */
  return function loadChannels() {
    const state = store.getState();
    for (const result of shownResults(state)) {
      const key = `${result._id} ${result.updatedAt}`;
      const held = state.heldChannels[result._id];
      // Also what has come by itself, when its simulation was finished.
      if (held) keep(result._id, held);
      if ((held && !isLater(result.updatedAt, held.updatedAt)) || asked.has(key)) continue;
      asked.add(key);
      load(result).then(
        () => asked.delete(key),
        (error) => {
          logger.error('The channels of a simulation result could not be read', error);
          setTimeout(() => {
            asked.delete(key);
            loadChannels();
          }, PAUSE);
        },
      );
    }
  };
}
