/*
 * Plots the force of a damper config over its velocity as the form holds them at the moment, or
 * says in words why that can't be done.
 */
import { useWatch } from 'react-hook-form';
import { CurvePlot } from '../../fields/CurvePlot.tsx';
import type { NumberList } from '../../fields/number-list.ts';

type Typed = NumberList | string | null | undefined;

/** Why a curve can't be drawn, if it can't. */
function plotProblem(velocity: Typed, force: Typed): string | undefined {
  if (velocity == null || force == null) return 'No plotting data to show';
  // Strings have to be ruled out before lengths are compared, since a string has a length too:
  // '1,2' would count as 3 values.
  if (typeof velocity === 'string' || typeof force === 'string') {
    return 'Unable to plot. If you are not editing the values at the moment please check that you have only entered numbers separated with commas.';
  }
  // Two empty lists match at 0 and pass. Three velocities with two forces end in the message
  // below.
  if (velocity.length === force.length) return undefined;
  return `Plot data is inconsistent. Length of the data vectors is not matching. Velocity has ${velocity.length} values, Force has ${force.length} values`;
}

export function DamperConfigPlot({ path }: { path: string }) {
  // The values come back in the order of the names, velocity first.
  const [velocity, force]: Typed[] = useWatch({ name: [`${path}.forceTable.velocity`, `${path}.forceTable.force`] });
  const problem = plotProblem(velocity, force);
  return (
    <div className="h-60">
      {problem ? (
        <p className="flex size-full items-center justify-center px-4 text-center text-muted italic">{problem}</p>
      ) : (
        <CurvePlot
          x={{ title: 'Velocity', values: velocity as NumberList }}
          y={{ title: 'Force', values: force as NumberList }}
        />
      )}
    </div>
  );
}
