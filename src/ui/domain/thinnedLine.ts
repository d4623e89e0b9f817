import { onceFor } from '../../domain/onceFor.ts';
import type { Trace } from './constant-line-shapes.ts';

/** Up to here a line is drawn as fast with all of its points. */
const FEW = 500;
/** Of the height of the line: less than a pixel, also where somebody looks at a tenth of it. */
const TOLERANCE = 1 / 20_000;

/** Times count as milliseconds. */
type Values = ArrayLike<number | null>;

/** The places of the points that a line needs. Each point between two of them lies on the straight piece that they span. */
function neededPlaces(x: Values, y: Values, tolerance: number): number[] {
  const places = [0];
  let from = 0;
  let [lowest, highest] = [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY];
  const begin = (at: number) => {
    if (places[places.length - 1] !== at) places.push(at);
    from = at;
    [lowest, highest] = [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY];
  };
  const stepTo = (at: number) => {
    const width = (x[at] ?? Number.NaN) - (x[from] ?? Number.NaN);
    const height = (y[at] ?? Number.NaN) - (y[from] ?? Number.NaN);
    return { width, height, slope: height / width };
  };
  for (let at = 1; at < y.length; at++) {
    let step = stepTo(at);
    if (step.slope < lowest || step.slope > highest) {
      begin(at - 1);
      step = stepTo(at);
    }
    // Where a value is missing, or the line turns back, every point counts.
    if (!(step.width > 0) || Number.isNaN(step.slope)) {
      begin(at - 1);
      begin(at);
      continue;
    }
    lowest = Math.max(lowest, (step.height - tolerance) / step.width);
    highest = Math.min(highest, (step.height + tolerance) / step.width);
  }
  begin(y.length - 1);
  return places;
}

function heightOf(y: Values) {
  let [lowest, highest] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];
  for (let at = 0; at < y.length; at++) {
    const value = y[at] ?? Number.NaN;
    if (value < lowest) lowest = value;
    if (value > highest) highest = value;
  }
  return highest - lowest;
}

const isNumeric = (values: ArrayLike<unknown>) => typeof values[0] === 'number';
const isOrdered = (values: ArrayLike<unknown>) => isNumeric(values) || values[0] instanceof Date;

/** A trace of many points that says nothing else is a line. */
const isLine = (trace: Trace) => (trace.mode ? trace.mode === 'lines' : !('type' in trace) || trace.type === 'scatter');

/** By the line's y and x values, which stay the same lists as long as nothing in them changes */
const known = onceFor((_y: object) => new WeakMap<object, { x: (number | null)[]; y: (number | null)[] }>());

/** The same line by fewer points: a simulation has thousands of samples on a curve that needs a hundred. */
export function thinnedLine(trace: Trace): Trace {
  const { x, y } = trace as { x?: Values; y?: Values };
  const isPlain = isLine(trace) && !('text' in trace) && !('fill' in trace);
  if (!isPlain || !x || !y || y.length <= FEW || !isOrdered(x) || !isNumeric(y)) return trace;
  const thinned = known(y);
  if (!thinned.has(x)) {
    const places = neededPlaces(x, y, TOLERANCE * heightOf(y));
    thinned.set(x, { x: places.map((at) => x[at]), y: places.map((at) => y[at]) });
  }
  return { ...trace, mode: 'lines', ...thinned.get(x) };
}
