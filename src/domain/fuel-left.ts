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
