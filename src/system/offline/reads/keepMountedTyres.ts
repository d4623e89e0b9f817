/*
 * Reads the tyre set of a run and the tyres on its corners, leaving out tyre details that the
 * event has already brought. Either part may be missing: a run without a set can still have tyres,
 * and the other way round.
 */
import { GetTyreInfosByIdsDocument } from '../../../api/generated/operations/GetTyreInfosByIds.ts';
import { GetTyreSetInfosByIdsDocument } from '../../../api/generated/operations/GetTyreSetInfosByIds.ts';
import { GetTyreStaggerForTyreBlockDocument } from '../../../api/generated/operations/GetTyreStaggerForTyreBlock.ts';
import { GetTyreTypesDocument } from '../../../api/generated/operations/GetTyreTypes.ts';
import { GetTyreWearForRunSheetDocument } from '../../../api/generated/operations/GetTyreWearForRunSheet.ts';
import type { GetRunSheetByIdQuery } from '../../../api/generated/types.ts';
import { readOf } from '../../../api/readForLater.ts';
import { corners } from '../../../domain/corners.ts';
import type { Keep } from '../Keeper.ts';

type RunSheet = NonNullable<GetRunSheetByIdQuery['runSheet']>;

/** The set and the tyres on the car. `known` are those that the contestant has at the event. */
export async function keepMountedTyres(keep: Keep, run: RunSheet, known: readonly string[]) {
  if (run.tyreSetID) {
    await keep('tyre set', readOf(GetTyreSetInfosByIdsDocument, { ids: [run.tyreSetID] }));
    await keep('tyre set', readOf(GetTyreTypesDocument, { tyreSetyID: run.tyreSetID }));
  }
  // A corner without a tyre gives an empty list, which `flatMap` drops.
  const tyreIDs = corners.flatMap((corner) => run[`tyre${corner}`]?.tyreID || []);
  if (!tyreIDs.length) return;
  // With a, b and c mounted and a and c known, b alone is left to ask for.
  const ids = tyreIDs.filter((id) => !known.includes(id));
  if (ids.length) await keep('tyres', readOf(GetTyreInfosByIdsDocument, { ids }));
  // Stagger and wear are asked for with all mounted tyres, known or not, since `keepEvent` doesn't
  // read them.
  await keep('tyre stagger', readOf(GetTyreStaggerForTyreBlockDocument, { tyreIDs }));
  await keep('tyre wear', readOf(GetTyreWearForRunSheetDocument, { tyreIDs }));
}
