import type { LimitState } from '../../domain/limits.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { carSetup } from '../../domain/setup-comparison.ts';
import type { SetupReaders } from '../../domain/setup-values.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import type { SetupOverviewTableConfig } from './setup-overview-config.ts';

export type RunOrder = 'first-to-last' | 'last-to-first';
export type CellEntry = { label: string; highlight: LimitState | 'change' };

/** One group of runs, with what the table says of them and nothing else: it stays equal until that changes. */
export type ComparisonTable = {
  key: string;
  runs: { id: string; name: string; setupID: string | null }[];
  /** By row of the settings and run, an entry for each element */
  cells: CellEntry[][][];
};

/** The texts of a run are made once, and again when something in it has changed. */
export const runFormatter = (config: SetupOverviewTableConfig, { calculations, parts }: SetupReaders) =>
  onceFor((run: LoadedRunSheet) => {
    const sources = { config, calulationFnById: calculations, partsWithTracking: parts };
    const values = carSetup.getFormattedDisplayValuesByRun({ ...sources, data: [run] });
    return values.get(run.runSheet._id) ?? [];
  });

interface Compared {
  config: SetupOverviewTableConfig;
  runs: readonly LoadedRunSheet[];
  format: ReturnType<typeof runFormatter>;
  order: RunOrder;
}

export function comparisonTables({ config, runs, format, order }: Compared): ComparisonTable[] {
  const { fields, groupBy, startNumberSort } = config;
  const formattedDisplayValuesByRun = new Map(runs.map((run) => [run.runSheet._id, format(run)]));
  const groups = carSetup.getGroupedRunsToDisplay({ data: runs, groupSetting: order, startNumberSort, groupBy });
  // Without runs there are no groups, and one table says so.
  if (groups.length === 0 && !groupBy) return [{ key: 'none', runs: [], cells: [] }];
  return groups.map(({ groupKey, runs: runsToDisplay }) => ({
    key: groupKey,
    runs: runsToDisplay.map(({ name, runSheet }) => ({ id: runSheet._id, name, setupID: runSheet.setupID ?? null })),
    cells: fields.map((_, fieldI) =>
      runsToDisplay.map((_, runToDisplayI) =>
        carSetup.getFieldDataWithChangeInfo({ runsToDisplay, formattedDisplayValuesByRun, runToDisplayI, fieldI }),
      ),
    ),
  }));
}
