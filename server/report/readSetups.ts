/*
 * Gathers the IDs of calculations and parts from the configuration and the runs, asks for the
 * records of each kind, and returns them as readers, with the formulas built into functions and
 * keyed by ID.
 */
import type { ReadFields } from '../../src/analysis/comparison/tracked-specifications.ts';
import { trackedPartIDs } from '../../src/analysis/comparison/trackedPartIDs.ts';
import type { LoadedRunSheet } from '../../src/analysis/data/overview-data.ts';
import { buildFormulaFunction } from '../../src/domain/formula/buildFormulaFunction.ts';
import { carSetup } from '../../src/domain/setup-comparison.ts';
import type { SetupReaders } from '../../src/domain/setup-values.ts';
import { ask } from './ask.ts';
import type { Report } from './report.ts';

/** What values of setups need beside the runs: calculations, and the life of parts. */
export async function readSetups(
  { context }: Report,
  config: ReadFields,
  runs: readonly LoadedRunSheet[],
): Promise<SetupReaders> {
  const calculationIDs = [...new Set(carSetup.extractUsedCalculationIds(config))];
  const partIDs = trackedPartIDs(config, runs);
  // Without IDs this is 0 and nothing is asked; the optional chaining below then falls back to an
  // empty list.
  const formulas = calculationIDs.length && (await ask(context, 'GetAllCalculationsByIds', { calculationIDs }));
  // The page is as long as the list: 30 IDs ask for 30 items, so none is left for a second page.
  const parts =
    partIDs.length &&
    (await ask(context, 'GetPartTrackingForSetupOverviewTable', { partIDs, perPage: partIDs.length }));
  const calculations: { _id: string; functionString: string }[] = (formulas?.calculations?.items ?? []).filter(Boolean);
  return {
    calculations: new Map(calculations.map(({ _id, functionString }) => [_id, buildFormulaFunction(functionString)])),
    parts: parts?.parts?.items ?? [],
  };
}
