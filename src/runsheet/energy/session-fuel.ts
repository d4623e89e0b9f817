import { roundDecimal } from '../../domain/numbers.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { kilograms } from './consumptions.ts';

/** Masses in kg. */
export type FuelRun = Pick<RunSheet, '_id'> &
  Partial<Pick<RunSheet, 'mFuelAdded' | 'mFuelDrainedCatchTank' | 'mFuelDrainedMainTank' | 'fuelDrainedBeforeRun'>>;

export const toOneDecimal = (mass?: number | null) => roundDecimal(mass ?? 0, 1);

const text = (mass?: number | null) =>
  convertServerValueToDisplayString({ value: toOneDecimal(mass), typedUnit: kilograms });

const drainedFrom = (run: FuelRun) => (run.mFuelDrainedCatchTank ?? 0) + (run.mFuelDrainedMainTank ?? 0);

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** The fuel that went in and out from the session's first run to this one, and a line about each of its runs. */
export function sessionFuelSummary(runSheet: FuelRun, runSheets: readonly FuelRun[]) {
  const place = runSheets.findIndex(({ _id }) => _id === runSheet._id);
  const runs = runSheets.map((run, index) => (index === place ? runSheet : run));
  const soFar = runs.slice(0, place + 1);
  const added = sum(soFar.map(({ mFuelAdded }) => mFuelAdded ?? 0));
  const drained = sum(soFar.map(drainedFrom));
  const lines = runs.map((run, index) => {
    const isEmptied = run.fuelDrainedBeforeRun && index > 0;
    const handled = `In ${text(run.mFuelAdded)} Drain ${text(drainedFrom(run))}`;
    return `Run ${index + 1}: ${isEmptied ? '! Car was fully drained !' : handled}`;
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
