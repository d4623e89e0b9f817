import { groupBy } from 'es-toolkit';
import type { LoadedRunSheet } from './overview-data.ts';
import { withChanges } from './withChanges.ts';

const startOf = ({ runSheet }: LoadedRunSheet) => (runSheet.startTime ? Date.parse(runSheet.startTime) : Infinity);

/** Counts the loaded runs of each contestant in the order of time. Those that haven't started come last. */
export function numberLoadedRunSheets(runs: Readonly<Record<string, LoadedRunSheet>>) {
  const numbers = new Map<LoadedRunSheet, number>();
  for (const ofOne of Object.values(groupBy(Object.values(runs), ({ runSheet }) => runSheet.contestantID ?? ''))) {
    const inTime = ofOne.toSorted((a, b) => {
      const [first, second] = [startOf(a), startOf(b)];
      return first === second ? 0 : first - second;
    });
    for (const [index, run] of inTime.entries()) numbers.set(run, index + 1);
  }
  return withChanges(runs, (run) => {
    const NRunConsecutive = numbers.get(run) ?? 0;
    return NRunConsecutive === run.NRunConsecutive ? run : { ...run, NRunConsecutive };
  });
}
