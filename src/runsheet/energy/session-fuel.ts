import { type FuelledRun, fuelLeft } from '../../domain/fuel-left.ts';
import { roundDecimal } from '../../domain/numbers.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { kilograms } from './consumptions.ts';

/** Masses in kg. */
export type FuelRun = Pick<RunSheet, '_id'> &
  FuelledRun &
  Partial<
    Pick<
      RunSheet,
      'mFuelAdded' | 'mFuelDrainedCatchTank' | 'mFuelDrainedMainTank' | 'mFuelUsedPreRun' | 'fuelDrainedBeforeRun'
    >
  > & {
    /** The car has gone out again without having driven it. */
    isSkipped?: boolean;
  };

export const toOneDecimal = (mass?: number | null) => roundDecimal(mass ?? 0, 1);

const text = (mass?: number | null) =>
  convertServerValueToDisplayString({ value: toOneDecimal(mass), typedUnit: kilograms });

const drainedFrom = (run: FuelRun) => (run.mFuelDrainedCatchTank ?? 0) + (run.mFuelDrainedMainTank ?? 0);

/**
 * What was filled in before a run, and whether the tank was emptied first. What was only planned for a run that was skipped
 * never happened: there it follows from what the tank then held, and from what was left in it.
 */
function filledInto(run: FuelRun, left = 0) {
  const [added, isEmptied] = [run.mFuelAdded ?? 0, !!run.fuelDrainedBeforeRun];
  if (!run.isSkipped) return { added, isEmptied };
  const used = run.mFuelUsedPreRun ?? 0;
  const start = run.mFuelRunStart ?? left;
  const filled = roundDecimal(start - left + drainedFrom(run) + used, 6);
  // No other amounts can have been added to what was left.
  return isEmptied && filled !== 0 && filled !== added
    ? { added: start + used, isEmptied }
    : { added: filled, isEmptied: false };
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/**
 * The fuel that went in and out from the session's first run to this one, and a line about each of its runs. `left` is what
 * was in the tank before the first one.
 */
export function sessionFuelSummary(runSheet: FuelRun, runSheets: readonly FuelRun[], left?: number) {
  const place = runSheets.findIndex(({ _id }) => _id === runSheet._id);
  const runs = runSheets.map((run, index) => (index === place ? { ...run, ...runSheet } : run));
  const filled = runs.map((run, index) => filledInto(run, index ? fuelLeft(runs[index - 1]) : left));
  const added = sum(filled.slice(0, place + 1).map((one) => one.added));
  const drained = sum(runs.slice(0, place + 1).map(drainedFrom));
  const lines = runs.map((run, index) => {
    const handled = `In ${text(filled[index].added)} Drain ${text(drainedFrom(run))}`;
    return `Run ${index + 1}: ${filled[index].isEmptied && index > 0 ? '! Car was fully drained !' : handled}`;
  });
  return { added, drained, used: added - drained, lines };
}

/** From what the server has worked out how much fuel the run starts with. */
export function startFormula(previous?: Pick<RunSheet, 'dashboard'> | null): string {
  const { mFuelRunStart, mFuelRunEnd } = previous?.dashboard ?? {};
  if (!mFuelRunEnd) return 'fuel start = previous fuel in - calculated cons + fuel added';
  return mFuelRunStart
    ? 'fuel start = previous fuel in - dash cons + fuel added'
    : 'fuel start = previous dash end + fuel added';
}
