/*
 * Tests the search for global axes and their conversion on a layout with a global plot in a nested
 * layout, beside a plot with its own channel and a tab that is no plot.
 */
import type { IJsonModel } from 'flexlayout-react';
import { expect, test } from 'vitest';
import { hasGlobalAxis, withLocalAxes } from './report-layouts.ts';

const plot = (name: string) => ({ type: 'tab', component: 'newPlot', config: { xChannel: { name, label: 'x' } } });
const model = (...children: object[]) =>
  ({ global: {}, layout: { type: 'row', children: [{ type: 'tabset', children }] } }) as unknown as IJsonModel;

test('a plot deep inside gets the axis of its page for its own, and the others stay as they are', () => {
  const inner = { type: 'tab', component: 'subLayout', config: { model: model(plot('global')) } };
  const layout = model(plot('tDay'), inner, { type: 'tab', component: 'grid' });
  expect(hasGlobalAxis(layout)).toBe(true);
  const local = withLocalAxes(layout, { name: 'NLapRun', gain: 2, offset: 1, type: 'DATA' });
  expect(hasGlobalAxis(local)).toBe(false);
  // Compared as text, so the order of the keys counts: gain and offset follow the label.
  expect(JSON.stringify(local)).toContain(
    '{"xChannel":{"name":"NLapRun","label":"x","gain":2,"offset":1},"xAxisType":"DATA"}',
  );
  // With no global channel left, a second conversion changes nothing, even with another axis.
  expect(withLocalAxes(local, { name: 'x', gain: 1, offset: 0, type: 'TIME' })).toEqual(local);
});
