type Mass = number | null;

/** Kilograms, worked out and read from the car's dashboard */
export interface FuelledRun {
  mFuelRunStart?: Mass;
  mFuelRunEnd?: Mass;
  dashboard?: { mFuelRunStart?: Mass; mFuelRunEnd?: Mass } | null;
}

/** What a run leaves in the tank, if anybody knows. The car's own reading counts more than the calculation. */
export function fuelLeft(run: FuelledRun | null | undefined): number | undefined {
  const { mFuelRunStart: start, mFuelRunEnd: end } = run?.dashboard ?? {};
  if (start && end && run?.mFuelRunStart != null) return run.mFuelRunStart - (start - end);
  return (end || run?.mFuelRunEnd) ?? undefined;
}

/** Kilograms that went in and out before a run */
export interface HandledFuel {
  fuelDrainedBeforeRun?: boolean | null;
  mFuelAdded?: Mass;
  mFuelDrainedCatchTank?: Mass;
  mFuelDrainedMainTank?: Mass;
  mFuelUsedPreRun?: Mass;
}

/** What the run before had left, by what a coming one starts with. Nobody can tell where the tank is emptied first. */
export function fuelBefore(run: FuelledRun & HandledFuel): number | undefined {
  if (run.mFuelRunStart == null || run.fuelDrainedBeforeRun) return undefined;
  const drained = (run.mFuelDrainedMainTank ?? 0) + (run.mFuelDrainedCatchTank ?? 0);
  return run.mFuelRunStart - (run.mFuelAdded ?? 0) + drained + (run.mFuelUsedPreRun ?? 0);
}
