/*
 * Gives each loaded run its place, from 1, among the runs of its contestant as compareRuns sorts
 * them, and hands a run back as the same object when its number is still right.
 */
import { groupBy } from 'es-toolkit';
import { compareRuns } from '../../domain/run-order.ts';
import type { LoadedRunSheet } from './overview-data.ts';
import { withChanges } from './withChanges.ts';

/** Counts the loaded runs of each contestant in their order. */
export function numberLoadedRunSheets(runs: Readonly<Record<string, LoadedRunSheet>>) {
  const numbers = new Map<LoadedRunSheet, number>();
  // Runs without a contestant share the empty key, so they are numbered together.
  for (const ofOne of Object.values(groupBy(Object.values(runs), ({ runSheet }) => runSheet.contestantID ?? ''))) {
    const inOrder = ofOne.toSorted((a, b) => compareRuns(a.runSheet, b.runSheet));
    for (const [index, run] of inOrder.entries()) numbers.set(run, index + 1);
  }
  return withChanges(runs, (run) => {
    const NRunConsecutive = numbers.get(run) ?? 0;
    return NRunConsecutive === run.NRunConsecutive ? run : { ...run, NRunConsecutive };
  });
}
