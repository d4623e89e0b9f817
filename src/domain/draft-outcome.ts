import { hasBegun, type RecordedRun } from './driven-laps.ts';
import { present } from './guards.ts';

type List<T> = readonly (T | null | undefined)[] | null | undefined;

interface RunSheet extends RecordedRun {
  _id: string;
  NRun?: number | null;
}

const list = new Intl.ListFormat('en-GB');
const named = (runs: readonly RunSheet[], one: string, several: string) => {
  const numbers = runs.map(({ NRunTiming, NRun }) => `${NRunTiming ?? NRun ?? '-'}`);
  if (!numbers.length) return [];
  return [numbers.length > 1 ? `runs ${list.format(numbers)}, ${several}` : `run ${numbers[0]}, ${one}`];
};

/**
 * Names the run sheets that drafting a plan has left as they are, if there are any. `runSheets` are all of the car in the
 * session, read again after the draft; `plannedRuns` are those of its answer.
 */
export function runSheetsLeft(
  runSheets: List<RunSheet>,
  plannedRuns: List<{ runSheetID?: string | null }>,
  now = Date.now(),
): string | undefined {
  const planned = new Set(plannedRuns?.map((run) => run?.runSheetID));
  const all = present(runSheets);
  const begun = all.filter((run) => hasBegun(run, now));
  const others = all.filter((run) => !begun.includes(run) && !planned.has(run._id));
  const left = [
    ...named(begun, 'which has begun', 'which have begun'),
    ...named(others, 'which is not in the plan', 'which are not in the plan'),
  ];
  return left.length ? `Left as they are: ${left.join(', and ')}` : undefined;
}
