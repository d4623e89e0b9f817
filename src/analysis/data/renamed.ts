import type { PageState } from './page.ts';
import { renewed } from './renewed.ts';
import { replaced } from './replaced.ts';
import { withChanges } from './withChanges.ts';

type Named = { _id?: string | null } | null;
type NamedRun = { contestant?: Named; driver?: Named; session?: Named };
const kinds = ['contestant', 'driver', 'session'] as const;

type Runs = Pick<PageState, 'availableRunsForTree' | 'loadedRunSheets'>;

/**
 * The runs of a page with the names that cars, drivers and sessions have in what has just come. A new name doesn't change
 * their runs, so the server doesn't tell of it.
 */
export function renamed({ availableRunsForTree, loadedRunSheets }: Runs, newer: readonly NamedRun[]): Runs {
  const records = new Map<string, Record<string, unknown>>();
  for (const run of newer) for (const kind of kinds) if (run[kind]?._id) records.set(run[kind]._id, run[kind]);
  const rename = <Run extends NamedRun>(run: Run): Run => {
    const now = kinds.flatMap((kind) => {
      const record = records.get(run[kind]?._id ?? '');
      return record ? [[kind, record]] : [];
    });
    return now.length > 0 ? renewed(run, Object.fromEntries(now)) : run;
  };
  return {
    availableRunsForTree: replaced(availableRunsForTree, rename),
    loadedRunSheets: withChanges(loadedRunSheets, (run) => {
      const runSheet = rename(run.runSheet);
      return runSheet === run.runSheet ? run : { ...run, runSheet };
    }),
  };
}
