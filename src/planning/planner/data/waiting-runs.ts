import type { OpenValue } from '../../../api/edits/edits.ts';
import { NEW } from '../../../api/edits/record-path.ts';
import type { RunPlanRunInput } from '../../../api/generated/types.ts';

/** Those of a plan that the server has still to make, as they wait on this machine. */
export const waitingRunsOf = (planID: string, values: readonly OpenValue[]) =>
  values.filter(({ id, name }) => id === planID && name.startsWith(`runs.${NEW}.`));

export const waitingRun = ({ value }: OpenValue) => value[0] as RunPlanRunInput;

/** The rows of a plan with those that wait at their places: before the run that was named, if that is still there. */
export function withWaiting<Row extends { id: string }>(
  rows: readonly Row[],
  waiting: readonly OpenValue[],
  rowOf: (run: OpenValue) => Row,
): Row[] {
  const isBefore = (id: string | undefined) => (run: OpenValue) =>
    (rows.some((row) => row.id === run.value[1]) ? run.value[1] : undefined) === id;
  return [...rows, undefined].flatMap((row) => [
    ...waiting.filter(isBefore(row?.id)).map(rowOf),
    ...(row ? [row] : []),
  ]);
}
