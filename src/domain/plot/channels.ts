import type { TreeEntry } from '../reading-positions.ts';
import type { PlotTimeBase } from './plot-config.ts';

/** Begins the names of what a run has once. Those of what it has in each lap are paths within a lap. */
export const isOfRun = (name: string) => /^(setup|runSheet|runKPI|simResults)\./.test(name);

/** A mean over a lap; a run has the mean of these. */
export const isLapMean = (name: string) => name.includes('lapKPI') && name.endsWith('MeanNan');

/** What only x axes know, by what one point stands for. "global" is the axis over laps that the page has chosen. */
const axes: Record<PlotTimeBase, readonly string[]> = {
  Lap: ['tDay', 'tDayReset', 'tDaySessionShift', 'NLapConsecutive', 'NLapReset', 'global'],
  Run: ['tDay', 'RunName'],
  Sim: [],
};
const allAxes = new Set(Object.values(axes).flat());

const entry = (name: string): TreeEntry => ({ label: name, value: name });

/** The channels that no record of a run holds under their name */
export const plotChannelPresets = [
  ...['tDay', 'tDayReset', 'tDaySessionShift', 'tLapMax', 'NLapRun', 'NLapConsecutive', 'NLapReset', 'NLapSession'],
  ...['global', 'RunName'],
].map(entry);

const SIMULATIONS = 'simResults';

function isDrawn(name: string, branch: string, timeBase: PlotTimeBase, axis: 'x' | 'y') {
  if (allAxes.has(name)) return axis === 'x' && axes[timeBase].includes(name);
  const isSample = branch === SIMULATIONS && !isOfRun(name);
  if (timeBase === 'Sim' || isSample) return timeBase === 'Sim' && isSample;
  return timeBase === 'Run' ? isOfRun(name) || isLapMean(name) : !isOfRun(name);
}

/** Of all channels those that draw where a point stands for a run, a lap or a sample of a simulation. */
export function channelsFor(tree: readonly TreeEntry[], timeBase: PlotTimeBase, axis: 'x' | 'y'): TreeEntry[] {
  const offer = (branch: string, entries: readonly TreeEntry[]): TreeEntry[] =>
    entries.flatMap((one) => {
      if (!one.children) return isDrawn(one.value, branch, timeBase, axis) ? [one] : [];
      const children = offer(branch, one.children);
      return children.length > 0 ? [{ ...one, children }] : [];
    });
  return tree.flatMap((one) => offer(one.value, [one]));
}
