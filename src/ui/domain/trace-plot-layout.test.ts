/*
 * Small configs and traces go through the layout builder, and the tests look at the shapes and
 * axes that come out. Most expectations name just the fields in question, so the colours and fonts
 * of the theme can change without breaking them. Lists of shapes must still match in length.
 */
import { expect, test } from 'vitest';
import { tracePlotLayout } from './trace-plot-layout.ts';

/**
 * The default trace has numbers for x and no y, so a test gets a time axis only by passing its own
 * data.
 */
const layout = (options: Partial<Parameters<typeof tracePlotLayout>[0]>) =>
  tracePlotLayout({ config: {}, plotData: [{ x: [1, 2] }], isDarkMode: false, ...options });

test('constant lines and ranges lie under the whole plot', () => {
  const config = {
    constantLines: [
      { orientation: 'X', limit: 'LINE', value: [5], color: 'red' },
      { orientation: 'Y', value: [10, 20], color: 'blue' },
    ],
  } as const;
  // Equal x0 and x1 make the line upright, and 0 to 1 on paper spans the full height whatever the
  // y values are.
  const place = { type: 'line', layer: 'below', xref: 'x', yref: 'paper', x0: 5, x1: 5, y0: 0, y1: 1 };
  expect(layout({ config }).shapes).toMatchObject([
    { ...place, line: { color: 'red', dash: 'solid', width: 2 } },
    { type: 'rect', xref: 'paper', yref: 'y', x0: 0, x1: 1, y0: 10, y1: 20, fillcolor: 'blue' },
  ]);
});

test('the range is explicit, manual or automatic', () => {
  const config = { xScale: { method: 'MANUAL', min: 1, max: 9 } } as const;
  expect(layout({ config, x0: 2, x1: 10 }).xaxis).toMatchObject({ range: [2, 10], autorange: false });
  // A start of 0 counts as none given, so the manual scale of 1 to 9 applies.
  expect(layout({ config, x0: 0, x1: 10 }).xaxis).toMatchObject({ range: [1, 9], autorange: false });
  expect(layout({}).xaxis).not.toHaveProperty('range');
});

test('axes take what they are given, and hours only for times', () => {
  const config = { xAxis: { label: 'Lap', gridcolor: 'transparent' }, yAxis2: { title: 'Mileage [km]' } };
  const { xaxis, yaxis2 } = layout({ config });
  expect(xaxis).toMatchObject({ gridcolor: 'transparent', title: { text: 'Lap' } });
  expect(xaxis).not.toHaveProperty('tickformat');
  expect(yaxis2).toMatchObject({ overlaying: 'y', title: { text: 'Mileage [km]' } });
  // The empty trace is passed over, and the first value of the next one decides on the hours.
  expect(layout({ plotData: [{ x: [] }, { x: ['2024-06-15T10:00'] }] }).xaxis).toMatchObject({ tickformat: '%H:%M' });
});

test('an axis is told its type only where all values have it', () => {
  const types = (...plotData: object[]) => {
    const { xaxis, yaxis } = layout({ plotData });
    return [xaxis, yaxis].map((axis) => (axis as { type?: string }).type);
  };
  expect(types({ x: ['2024-06-15T10:00'], y: [null, 4] })).toEqual(['date', 'linear']);
  // One number and one text among the first values of x leave that axis without a type.
  expect(types({ x: [1], y: [4] }, { x: ['FP1 - Run 2'], y: [5] })).toEqual([undefined, 'linear']);
  // The only trace belongs to the right axis, so the left one has no values to judge by.
  expect(types({ x: ['2024-06-15T10:00'], y: ['Soft'], yaxis: 'y2' })).toEqual(['date', undefined]);
});

test('a side of a limit is filled without stretching the axis', () => {
  const config = {
    constantLines: [
      { limit: 'LOWER', value: [72] },
      { limit: 'UPPER', value: [90], orientation: 'X' },
      { limit: 'RANGE', value: [] },
    ],
  } as const;
  const { shapes, yaxis } = layout({ config, plotData: [{ x: ['a'], y: [75, null, 92] }] });
  // Two shapes for three entries: a range without values draws nothing.
  expect(shapes).toMatchObject([
    { type: 'rect', yref: 'y', y0: 72, y1: expect.any(Number) },
    { xref: 'x', x0: 90 },
  ]);
  expect(Number((shapes[0] as { y1?: number }).y1)).toBeLessThan(-10_000);
  // Data and limit together reach from 72 to 92, and the bounds lie 1 outside; the far edge of the
  // fill and the 90 on the x axis have no say.
  expect(yaxis).toMatchObject({ autorangeoptions: { clipmin: 71, clipmax: 93 } });
});
