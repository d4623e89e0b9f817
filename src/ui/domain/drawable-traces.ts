import { onceFor } from '../../domain/onceFor.ts';
import type { PlotConfig } from '../../domain/plot/plot-config.ts';
import type { Trace } from './constant-line-shapes.ts';
import { plotClocks } from './plot-clocks.ts';
import { thinnedLine } from './thinnedLine.ts';

/** Drawing a marker takes longer than its piece of the line by far. */
const markerLimit = 600;
/** So does beginning a trace. */
const traceLimit = 30;

const countOf = (traces: readonly Trace[]) =>
  traces.reduce((sum, { mode, y }) => sum + (mode?.includes('markers') ? (y?.length ?? 0) : 0), 0);

const isThere = (value: unknown) => value !== null && value !== undefined && !Number.isNaN(value);

const sizeOf = ({ marker }: Trace, at: number) =>
  typeof marker?.size === 'object' ? marker.size[at] : (marker?.size ?? 6);

const withClocks = (trace: Trace): Trace => {
  const x = trace.x && plotClocks(trace.x);
  return x === trace.x ? trace : { ...trace, x };
};

/** Where the points are that a line has nothing to draw between, and whether there are others */
const aloneIn = onceFor((y: ArrayLike<unknown>) => {
  const alone: number[] = [];
  let hasLine = false;
  for (let at = 0; at < y.length; at++) {
    if (!isThere(y[at])) continue;
    if (isThere(y[at - 1]) || isThere(y[at + 1])) hasLine = true;
    else alone.push(at);
  }
  return { alone, hasLine };
});

/** A line, and the points alone: they need their markers to be seen. */
function withoutMarkers(trace: Trace): Trace[] {
  const { marker, x = [], y = [] } = trace;
  const { alone, hasLine } = aloneIn(y);
  const line = { ...trace, mode: 'lines' };
  if (alone.length === 0) return [line];
  const points = {
    ...trace,
    mode: 'markers',
    marker: { ...marker, size: alone.map((at) => sizeOf(trace, at)) },
    x: alone.map((at) => x[at]),
    y: alone.map((at) => y[at]),
  };
  return hasLine ? [line, { ...points, showlegend: false }] : [points];
}

/** From how many points on the plot library draws a trace that names no mode as a line alone */
const lineLimit = 20;

function withLonePoints(trace: Trace): Trace[] {
  const { fill, mode, type, y = [] } = trace as Trace & { fill?: string; type?: string };
  const isPlain = !mode && !fill && (!type || type === 'scatter');
  return isPlain && y.length >= lineLimit && aloneIn(y).alone.length > 0 ? withoutMarkers(trace) : [trace];
}

const lookOf = (trace: Trace) =>
  JSON.stringify({ ...trace, x: 0, y: 0, z: 0, name: 0, marker: { ...trace.marker, size: 0 } });

function joinOne(traces: readonly Trace[]): Trace {
  const [first] = traces;
  if (traces.length === 1) return first;
  const x: unknown[] = [];
  const y: unknown[] = [];
  const text: unknown[] = [];
  const size: number[] = [];
  const hasMarkers = first.mode?.includes('markers');
  for (const trace of traces) {
    const length = trace.y?.length ?? 0;
    const places = trace.x && plotClocks(trace.x);
    // One more, for the gap before the next trace
    for (let at = 0; at <= length; at++) {
      x.push(places?.[Math.min(at, length - 1)]);
      y.push(at < length ? trace.y?.[at] : null);
      if (hasMarkers) size.push(at < length ? sizeOf(trace, at) : 0);
      text.push(trace.name);
    }
  }
  // Without a name, the box at the pointer has the text alone, which says whose the point is.
  const joint = { name: undefined, z: undefined, text, hoverinfo: 'x+y+text' };
  return { ...first, x, y, ...(hasMarkers && { marker: { ...first.marker, size } }), ...joint };
}

/** Lines and markers that look the same may share a trace; bars, filled areas and texts mean something alone. */
const standsAlone = (trace: Trace) =>
  !trace.mode || 'text' in trace || 'fill' in trace || ('type' in trace && trace.type !== 'scatter');

/** Traces that look the same become one with gaps. */
function joined(traces: readonly Trace[]): Trace[] {
  const groups = new Map<string, Trace[]>();
  for (const [index, trace] of traces.entries()) {
    const look = standsAlone(trace) ? `${index}` : lookOf(trace);
    const group = groups.get(look);
    if (group) group.push(trace);
    else groups.set(look, [trace]);
  }
  return [...groups.values()].map(joinOne);
}

/** The plot library looks for it as the class of an element. */
const asClass = (id: string) => id.replace(/[^a-z\d]/gi, (sign) => `_${sign.codePointAt(0)}_`);

/** What a person has hidden in the legend stays hidden, and nothing else, when traces come and go before it. */
function withIds(traces: readonly Trace[]): Trace[] {
  const counts = new Map<string, number>();
  return traces.map((trace) => {
    const id = trace.uid ?? trace.name ?? '';
    const count = (counts.get(id) ?? 0) + 1;
    counts.set(id, count);
    return { ...trace, uid: asClass(`${id} ${count}`) };
  });
}

/**
 * The same picture in less time. Where traces are listed by name, in the legend or at the pointer, each stays its own.
 */
export function drawableTraces(plotData: readonly Trace[], options?: PlotConfig['options']): Trace[] {
  const isMany = countOf(plotData) > markerLimit;
  const lines = plotData
    .flatMap((trace) => (isMany && trace.mode === 'lines+markers' ? withoutMarkers(trace) : withLonePoints(trace)))
    .map(withClocks);
  // The box for a whole x value has one point of each trace there.
  const traces = options?.showAllToolTips ? lines : lines.map(thinnedLine);
  if (options?.showDataInLegend) return withIds(traces);
  return traces.length > traceLimit && !options?.showAllToolTips ? joined(traces) : traces;
}
