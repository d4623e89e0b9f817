/*
 * Swaps the chassis specification inside loaded runs when the stamp that the server sends no
 * longer fits the one they hold. The setups concerned are picked out first, their specifications
 * are loaded in one call, and the store then changes in a single update. A failed load is only
 * logged, and the runs keep what they have.
 */
import { logger } from '../../frame/base/log.ts';
import { chassisSpecStampMoved, loadChassisSpecsByStamp } from './chassis-specs.ts';
import type { OverviewPage } from './page.ts';
import { withChanges } from './withChanges.ts';

interface Setup {
  runSheetID: string;
  /** What the server says of its specification */
  stamp: { _id?: string | null; updatedAt?: string | null } | null | undefined;
}

/** Gives the setups of loaded runs the specification of their chassis, where they have none yet or another version. */
export async function followChassisSpecs({ store, update }: OverviewPage, setups: readonly Setup[]) {
  const { loadedRunSheets } = store.getState();
  const moved = setups.filter(({ runSheetID, stamp }) => {
    const setup = loadedRunSheets[runSheetID]?.runSheet.setup;
    return setup && chassisSpecStampMoved(setup.chassisSpec, stamp);
  });
  if (moved.length === 0) return;
  try {
    const specs = await loadChassisSpecsByStamp(moved.map(({ stamp }) => stamp));
    const specOf = new Map(moved.map(({ runSheetID, stamp }) => [runSheetID, specs.get(stamp?._id ?? '')]));
    // Starts from the newest loadedRunSheets, since runs may have come or changed while the
    // specifications were loading.
    update(({ loadedRunSheets }) => ({
      loadedRunSheets: withChanges(loadedRunSheets, (run, id) => {
        const chassisSpec = specOf.get(id);
        const { setup } = run.runSheet;
        if (!chassisSpec || !setup || setup.chassisSpec === chassisSpec) return run;
        return { ...run, runSheet: { ...run.runSheet, setup: { ...setup, chassisSpec } } };
      }),
    }));
  } catch (error) {
    logger.error('ChassisSpecPatcher: loading moved chassis specs failed', error);
  }
}
