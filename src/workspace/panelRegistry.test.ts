/*
 * Checks that the tables of the workspace agree with each other, and that copying layouts and
 * moving tabs through files keep what they should. The real registry, menus and example layouts
 * serve as data, so a new kind or example is covered without changes to the loops here.
 */
import { expect, test } from 'vitest';
import { exampleLayouts } from './examples/exampleLayouts.ts';
import { type PanelKind, panelKindSchema } from './panel-kinds.ts';
import { panelMenusByIntention } from './panel-menus.ts';
import { hasControlledConfigEditor, panelRegistry } from './panelRegistry.tsx';
import { renewConfigListIds } from './renewConfigListIds.ts';
import { renewLayoutNodeIds } from './renewLayoutNodeIds.ts';
import { readTabFile, tabFileName, tabNameFromFile } from './tab-file.ts';

test('every kind has its panel, and some edit their settings in a form of their own', () => {
  // Fails in both directions, for a kind without a panel and for a panel without a kind; sorting
  // makes the order irrelevant.
  expect(Object.keys(panelRegistry).sort()).toEqual([...panelKindSchema.options].sort());
  const own = 'bopPlotly bopBoostPlotly bopTrackerTable bopBoostTable newPlot simulationPlotLegend weatherPlot';
  // Collects the kinds that fail, so the message names them instead of showing a bare `false`.
  expect([...own.split(' '), 'table_SETUPOVERVIEW'].filter((kind) => !hasControlledConfigEditor(kind))).toEqual([]);
  expect(['runPlanner', 'table_KPI', 'group:KPI', ' newPlot', undefined].some(hasControlledConfigEditor)).toBe(false);
  // Flattens the menus to their kinds: a group yields the values of its children, a plain entry
  // its own.
  const offered = Object.values(panelMenusByIntention).flatMap((menu) =>
    menu.flatMap((entry): PanelKind[] =>
      'children' in entry ? entry.children.map(({ value }) => value) : [entry.value],
    ),
  );
  for (const kind of ['default', 'grid', 'table_SIMULATION'] as const) expect(offered).not.toContain(kind);
});

/** Ids of the nodes, at every depth: the rows of a plot's settings have some, too. */
const idsOf = (nodes: unknown) =>
  [...JSON.stringify(nodes, (key, value) => (key === 'yChannel' ? undefined : value)).matchAll(/"id":"([^"]*)"/g)].map(
    ([, id]) => id,
  );

test('a copy of a layout has ids of its own at every depth, but for its borders', () => {
  for (const { model, ...config } of Object.values(exampleLayouts)) {
    // The clone protects the shared examples, should the renewal write into what it is given.
    const copy = renewLayoutNodeIds(structuredClone({ ...config, model })).model;
    // With 3 ids in the original, the union must have 6. One id that is kept, or given twice,
    // makes it smaller.
    expect(new Set([...idsOf(model.layout), ...idsOf(copy.layout)]).size).toBe(2 * idsOf(model.layout).length);
    expect(copy.borders).toEqual(model.borders);
  }
});

test('rows of settings get ids of their own, and texts stay as they are', () => {
  // Both rows below start with the id 'old', so the test also covers duplicates.
  const row = { id: 'old', rows: [{ id: 'inner' }] };
  const config = renewConfigListIds({ yChannel: [row, { id: 'old' }], names: ['a', null], fields: [], title: 'x' });
  // 'old' and two new ids make 3; if both rows got the same new id, it would be 2.
  expect(new Set(['old', ...config.yChannel.map(({ id }) => id)]).size).toBe(3);
  // Ids of rows nested within a row stay: 'inner' is unchanged.
  expect(config).toMatchObject({ yChannel: [{ rows: [{ id: 'inner' }] }, {}], names: ['a', null], fields: [] });
});

test('a tab goes into a file and comes back', () => {
  expect(tabFileName('Lap times')).toBe('Config Lap times .json');
  // The name ends at the first dot, and 'imported' stands in where nothing precedes it.
  expect(['brake.temps.json', '.json'].map(tabNameFromFile)).toEqual(['brake', 'imported']);
  expect(readTabFile('{"component":"newPlot","config":{"a":1}}')).toEqual({ component: 'newPlot', config: { a: 1 } });
  // Empty text, a JSON `null` and an object without `component` all give undefined rather than an
  // exception.
  expect(['', 'null', '{"config":{}}'].map(readTabFile)).toEqual([undefined, undefined, undefined]);
});
