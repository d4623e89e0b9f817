import type { ConstantLine } from '../../domain/plot/plot-config.ts';

/** What is read of a trace; it may hold whatever else the plot library understands. */
export type Trace = {
  readonly name?: string;
  /** In a legend: what it is, whatever it is called */
  readonly uid?: string;
  readonly x?: ArrayLike<unknown>;
  readonly y?: ArrayLike<unknown>;
  readonly yaxis?: string;
  readonly mode?: string;
  readonly showlegend?: boolean;
  readonly marker?: { readonly size?: number | ArrayLike<number> };
};

const isUpright = (line: ConstantLine) => line.orientation === 'X';
const isOpen = ({ limit }: ConstantLine) => limit === 'LOWER' || limit === 'UPPER';
const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

type Reach = { min: number; max: number };

/** From the lowest to the highest number that the traces and the lines of an axis have */
function reachOf(axis: 'x' | 'y', traces: readonly Trace[], lines: readonly ConstantLine[]): Reach | undefined {
  const reach = { min: Number.POSITIVE_INFINITY, max: Number.NEGATIVE_INFINITY };
  const take = (values: ArrayLike<unknown>) => {
    for (let at = 0; at < values.length; at++) {
      const value = values[at];
      if (!isNumber(value)) continue;
      if (value < reach.min) reach.min = value;
      if (value > reach.max) reach.max = value;
    }
  };
  for (const trace of traces) if (axis === 'x' || trace.yaxis !== 'y2') take(trace[axis] ?? []);
  for (const line of lines) if (isUpright(line) === (axis === 'x')) take(line.value ?? []);
  return reach.min <= reach.max ? reach : undefined;
}

/**
 * An axis with a side that is filled without end. The fill goes on where a person pans to, so the axis must be told not
 * to stretch itself over all of it.
 */
function openAxis(axis: 'x' | 'y', traces: readonly Trace[], lines: readonly ConstantLine[]) {
  if (!lines.some((line) => isOpen(line) && isUpright(line) === (axis === 'x'))) return undefined;
  const reach = reachOf(axis, traces, lines);
  if (!reach) return undefined;
  const span = reach.max - reach.min || 1;
  return {
    ends: { LOWER: reach.min - 1000 * span, UPPER: reach.max + 1000 * span },
    range: { autorangeoptions: { clipmin: reach.min - span / 20, clipmax: reach.max + span / 20 } },
  };
}

/** Lines and filled ranges over the whole height or width of the plot, below its traces. */
export function constantLineShapes(lines: readonly ConstantLine[], traces: readonly Trace[]) {
  const axes = { x: openAxis('x', traces, lines), y: openAxis('y', traces, lines) };
  const shapes = lines.flatMap((line) => {
    const { color, limit, lineStyle, lineWidth, value } = line;
    const from = value?.[0];
    const ends = axes[isUpright(line) ? 'x' : 'y']?.ends;
    const to = limit === 'LINE' ? from : limit === 'LOWER' || limit === 'UPPER' ? ends?.[limit] : value?.[1];
    if (from === undefined || from === null || to === undefined || to === null) return [];
    const place = isUpright(line)
      ? { xref: 'x', yref: 'paper', x0: from, x1: to, y0: 0, y1: 1 }
      : { xref: 'paper', yref: 'y', x0: 0, x1: 1, y0: from, y1: to };
    return limit === 'LINE'
      ? { type: 'line', layer: 'below', ...place, line: { color, dash: lineStyle || 'solid', width: lineWidth || 2 } }
      : {
          type: 'rect',
          layer: 'below',
          ...place,
          fillcolor: color,
          opacity: isOpen(line) ? 0.2 : 0.5,
          line: { width: 0 },
        };
  });
  return { shapes, xRange: axes.x?.range, yRange: axes.y?.range };
}
