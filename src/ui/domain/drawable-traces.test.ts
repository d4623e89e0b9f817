/*
 * Checks how `drawableTraces` lightens what the plot library has to draw: markers are dropped from
 * long traces, many traces are joined by their look, and long curves are thinned out. Along with
 * each saving the tests check what must survive it, such as lone points, gaps, names and times,
 * and that small inputs come back equal.
 */
import { expect, test } from 'vitest';
import { drawableTraces } from './drawable-traces.ts';

/**
 * Each point has its own marker size, so that picking out some points must pick their sizes as
 * well.
 */
const trace = (name: string, y: (number | null)[], color = 'red') => ({
  name,
  mode: 'lines+markers',
  x: y.map((_, at) => at),
  y,
  z: [],
  marker: { color, size: y.map(() => 10) },
});

test('many points are lines, and markers only where there is no line', () => {
  const few = [trace('A', [1, 2, 3])];
  expect(drawableTraces(few)).toEqual(few);
  const long = [...Array(2000).keys()];
  // The 5 stands at place 2001 between two gaps. No line reaches it, so it comes back as a second
  // trace of markers.
  const [line, alone] = drawableTraces([trace('A', [...long, null, 5, null])]);
  expect(line).toMatchObject({ mode: 'lines' });
  expect(alone).toMatchObject({ mode: 'markers', x: [2001], y: [5], marker: { size: [10] } });
});

test('points that stand alone are seen, also where a trace leaves it to the plot library', () => {
  const line = { name: 'A', x: Array.from({ length: 30 }, (_, at) => at), y: Array.from({ length: 30 }, () => 1) };
  expect(drawableTraces([line])).toEqual([line]);
  // Every other value is a gap, which leaves the 15 points at 0, 2, up to 28 without a neighbour
  // to draw a line to.
  const y = line.y.map((value, at) => (at % 2 ? Number.NaN : value));
  expect(drawableTraces([{ ...line, y }])).toMatchObject([{ mode: 'markers', x: line.x.filter((at) => at % 2 === 0) }]);
});

test('many traces become one for each look, in which each point says whose it is', () => {
  const names = Array.from({ length: 40 }, (_, at) => `Run ${at}`);
  const traces = names.map((name, at) => trace(name, [at, at + 1], at % 2 ? 'red' : 'blue'));
  const drawn = drawableTraces(traces) as { x: number[]; y: number[]; text: string[] }[];
  expect(drawn).toHaveLength(2);
  // The first joint trace holds the blue runs 0, 2 and so on. After the two points of each comes a
  // third with y null, which keeps the line from running on into the next run.
  expect(drawn[0].x.slice(0, 6)).toEqual([0, 1, 1, 0, 1, 1]);
  expect(drawn[0].y.slice(0, 6)).toEqual([0, 1, null, 2, 3, null]);
  expect(drawn[0].text.slice(2, 4)).toEqual(['Run 0', 'Run 2']);
  // The legend and the box for a whole x value list them by name.
  const listed = drawableTraces(traces, { showDataInLegend: true });
  expect(listed).toMatchObject([...traces]);
  // What somebody hides there is known by its name, and not by its place; the plot library looks for it as a class.
  expect(listed[0].uid).toMatch(/^\w+$/);
  // Without the first five traces the rest must come out the same, `uid` included.
  expect(drawableTraces(traces.slice(5), { showDataInLegend: true })).toEqual(listed.slice(5));
  const bars = names.map((name) => ({ name, type: 'bar', y: [1] }));
  expect(drawableTraces(bars)).toEqual(bars);
});

test('times of joint traces are dates that show the same wall clock in every zone', () => {
  const x = ['2027-01-01T15:02:38.173', '2027-01-01T15:04:00'];
  // Forty traces again, so that they are joined.
  const traces = Array.from({ length: 40 }, (_, at) => ({ ...trace(`Run ${at}`, [1, 2]), x }));
  const [{ x: times = [] }] = drawableTraces(traces);
  const [first, second] = Array.from(times) as Date[];
  expect([first, second].map((time) => time.toISOString())).toEqual(
    x.map((text) => new Date(`${text}Z`).toISOString()),
  );
  // What the plot library takes off to come from an instant to the clock of its reader
  expect([first.getTimezoneOffset(), first.getMinutes() - first.getUTCMinutes()]).toEqual([0, 0]);
});

test('a long curve is drawn by the points that it needs, and keeps its gaps', () => {
  const x = Array.from({ length: 5000 }, (_, at) => at / 100);
  const y: (number | null)[] = x.map((value) => Math.sin(value));
  y[2500] = null;
  const [drawn] = drawableTraces([{ mode: 'lines', x, y }], { showDataInLegend: true });
  // x is the place divided by 100, so this gives back which of the 5,000 points were kept.
  const places = Array.from(drawn.x as number[], (value) => Math.round(value * 100));
  expect(places.length).toBeLessThan(1500);
  // Both ends, the gap and its two neighbours must be among them.
  expect(places).toEqual(expect.arrayContaining([0, 2499, 2500, 2501, 4999]));
  expect(drawn.y?.[places.indexOf(2500)]).toBeNull();
  // For each pair of neighbouring kept points, the greatest vertical distance between the straight
  // line joining them and the points left out there.
  const farthest = places.slice(1).map((to, index) => {
    const from = places[index];
    const [first, last] = [y[from], y[to]];
    if (first === null || last === null) return 0;
    const off = (at: number) => Math.abs((y[at] ?? 0) - first - ((last - first) * (at - from)) / (to - from));
    return Math.max(...Array.from({ length: to - from }, (_, step) => off(from + step)));
  });
  // A plot of 1,000 px
  expect(Math.max(...farthest) * 500).toBeLessThan(0.1);
});
