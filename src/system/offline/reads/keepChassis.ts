/*
 * Reads a chassis specification with its setup sheets once per `chassisSpecID`. The memo holds the
 * promise, so runs that are kept at the same time wait for the same reads.
 */
import { memoize } from 'es-toolkit';
import { GetSetupSheetStyleForFlexSetupSheetDocument } from '../../../api/generated/operations/GetSetupSheetStyleForFlexSetupSheet.ts';
import { readOf } from '../../../api/readForLater.ts';
import { type FlexSetup, readChassisSpecOf } from '../../../setup/runtime/SetupContext.tsx';
import type { Keep } from '../Keeper.ts';
import { keepSpecification } from './keepSpecification.ts';

/** The specification of a setup's chassis and its setup sheets: one for hundreds of setups. */
export const openChassis = (keep: Keep) =>
  memoize(
    async (setup: FlexSetup) => {
      // Setups without a chassis share the key undefined, and this result.
      if (!setup.chassisSpecID) return undefined;
      await keepSpecification(keep, setup.chassisSpecID);
      const answer = await keep('chassis specification', readChassisSpecOf(setup));
      const spec = answer?.carSetup?.chassisSpec;
      const layouts: object[] = [];
      for (const layout of spec?.setupSheetStyles ?? []) {
        if (!layout) continue;
        const read = readOf(GetSetupSheetStyleForFlexSetupSheetDocument, { id: layout._id });
        // A refused sheet leaves an empty object, which adds no fields.
        layouts.push((await keep('setup sheet', read)) ?? {});
      }
      // Searching the JSON text finds these strings at any depth: `"tracking.abc"` gives
      // `tracking.abc`, without its quotes. The set drops duplicates, and no match gives an empty
      // set.
      return { spec, trackingFields: new Set(JSON.stringify(layouts).match(/(?<=")tracking\.[^"]+/g)) };
    },
    { getCacheKey: ({ chassisSpecID }) => chassisSpecID },
  );

export type ChassisOf = ReturnType<typeof openChassis>;
