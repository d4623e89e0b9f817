/*
 * Brings changed car setups into the loaded runs of a page. A setup that arrives whole goes
 * straight through `put`, while a mere stamp only leaves its id in `pending`. Two timers then
 * decide when `readPending` fetches the waiting ids in batches and hands the answers to the same
 * `put`. The set and the timers live in the closure, so both handlers must come from the same call
 * to share them.
 */
import { chunk } from 'es-toolkit';
import { withOpenEdits } from '../../api/edits/edits.ts';
import type { CarSetupVarsForKpiViewLive } from '../../api/generated/types.ts';
import { logger } from '../../frame/base/log.ts';
import { withHeldSpec } from './chassis-specs.ts';
import { followChassisSpecs } from './followChassisSpecs.ts';
import { isLater } from './isLater.ts';
import type { OverviewPage } from './page.ts';
import { readSetups } from './reads.ts';

/** Milliseconds from the last of several changes until the setups are read, and at most from the first. */
const QUIET = 1_500;
const LIMIT = 5_000;
/** Setups in one request */
const BATCH = 4;

export function setupReactions(page: OverviewPage) {
  const { store, update } = page;
  const pending = new Set<string>();
  let quiet: ReturnType<typeof setTimeout> | undefined;
  let limit: ReturnType<typeof setTimeout> | undefined;

  function put(setup: CarSetupVarsForKpiViewLive) {
    const id = setup.runSheetID ?? '';
    const run = store.getState().loadedRunSheets[id];
    if (!run) return;
    // Edits that are still open go over the server's values first, so a push doesn't wipe out what
    // is being typed.
    const typed = withOpenEdits('UpdateCarSetupMutation', setup);
    const whole = withHeldSpec(typed, run.runSheet.setup?.chassisSpec);
    update(({ loadedRunSheets }) => ({
      loadedRunSheets: { ...loadedRunSheets, [id]: { ...run, runSheet: { ...run.runSheet, setup: whole } } },
    }));
    void followChassisSpecs(page, [{ runSheetID: id, stamp: setup.chassisSpec }]);
  }

  async function readPending() {
    clearTimeout(quiet);
    // Either timer may have started this read, so the other must not start a second one. Resetting
    // `limit` lets the next change set a new deadline through `??=`.
    clearTimeout(limit);
    limit = undefined;
    // Copied and emptied before the first await: an id that changes again during the read is
    // queued anew instead of being lost.
    const ids = [...pending];
    pending.clear();
    logger.log('CarSetupSubscriptionService: refetching changed setups', ids.length);
    for (const some of chunk(ids, BATCH)) {
      try {
        for (const setup of await readSetups(some)) {
          const held = store.getState().loadedRunSheets[setup.runSheetID ?? '']?.runSheet.setup;
          // One that has come over the socket meanwhile is newer.
          if (held?._id !== setup._id || !isLater(held.updatedAt, setup.updatedAt)) put(setup);
        }
      } catch (error) {
        logger.error('CarSetupSubscriptionService: refreshing changed setups failed', some, error);
      }
    }
  }

  return {
    /** The whole setup of a run that is being compared */
    updated(setup: CarSetupVarsForKpiViewLive | null) {
      logger.log('CarSetupSubscriptionService: Car setup updated', setup?.title);
      if (setup) put(setup);
    },

    /** Only tells that the setup of another run has changed. */
    changed(stamp: { _id: string; updatedAt: string | null } | null, comparedSetups: readonly string[]) {
      if (!stamp || comparedSetups.includes(stamp._id)) return;
      const runs = Object.values(store.getState().loadedRunSheets);
      const held = runs.find(({ runSheet }) => runSheet.setup?._id === stamp._id)?.runSheet.setup;
      if (!held) return;
      // Equal times count as known already. If either time is missing, the setup is read to be
      // sure.
      if (held.updatedAt && stamp.updatedAt && Date.parse(held.updatedAt) >= Date.parse(stamp.updatedAt)) return;
      pending.add(stamp._id);
      clearTimeout(quiet);
      quiet = setTimeout(readPending, QUIET);
      // The first deadline stays. With a change every second the quiet timer is put off again and
      // again, but this one still fires 5 seconds after the first change.
      limit ??= setTimeout(readPending, LIMIT);
    },
  };
}
