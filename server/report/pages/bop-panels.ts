/*
 * Makes the panels about what cars are allowed in each session. A panel gets its sessions through
 * read and lets the functions of the tracker prepare rows or traces from them. Tables then go
 * through gridTable and plots through drawn, and both fall back to the shared empty content when
 * there is nothing to show.
 */
import { bopBoostTableColumns, bopBoostTableRows } from '../../../src/bop/tracker/boost-table.ts';
import { bopPlotTraces, buildBopBoostPlotData } from '../../../src/bop/tracker/bop-plot.ts';
import { generateBopTrackerCols, generateBopTrackerRows, headingOf } from '../../../src/domain/bop-tracker.ts';
import type { GridStyledTable } from '../../../src/domain/grid-styled-table.ts';
import type { PlotConfig } from '../../../src/domain/plot/plot-config.ts';
import type { Fields } from '../../store.ts';
import { ask } from '../ask.ts';
import { type Content, html } from '../markup.ts';
import type { Report } from '../report.ts';
import { empty } from '../table.ts';

type Row = GridStyledTable['rows'][number];

/**
 * Values end up in a style attribute, so anything but a # with 3 to 8 hex digits, a name such as
 * "red" included, becomes undefined.
 */
const colour = (value: string | undefined) => (value && /^#[\da-f]{3,8}$/i.test(value) ? value : undefined);

function rowOf(cells: Row) {
  const [{ value, colSpan }] = cells;
  // A lone cell is the heading of a group and spans as many columns as it says itself.
  if (cells.length === 1) return html`<tr class="group"><th colspan="${colSpan}">${value}</th></tr>`;
  const shown = cells.map(({ value, backgroundColor, textColor }) => {
    // The letter colour counts only together with a valid ground, and is black where it is missing
    // or invalid. A cell with a letter colour alone keeps the look of the page.
    const ground = colour(backgroundColor);
    return html`<td style="${ground ? `background:${ground};color:${colour(textColor) ?? '#000'}` : ''}">${value}</td>`;
  });
  return html`<tr>${shown}</tr>`;
}

/** A prepared table of the screen. It leaves a line free before each of its blocks, which stay whole on paper. */
function gridTable({ cols, rows }: GridStyledTable): Content {
  const blocks: Row[][] = [];
  for (const row of rows) {
    // A lone empty cell opens a block and is not shown itself: blank, a, b, blank, c becomes the
    // blocks [a, b] and [c]. Rows ahead of the first blank one have no block to join, so the
    // prepared rows must begin with a blank one.
    if (row.length === 1 && row[0].value === '') blocks.push([]);
    else blocks.at(-1)?.push(row);
  }
  if (!blocks.length) return empty;
  const heads = cols.map(({ label }) => html`<th>${label}</th>`);
  const bodies = blocks.map((rows) => html`<tbody>${rows.map(rowOf)}</tbody>`);
  return html`<table class="data bop"><thead><tr>${heads}</tr></thead>${bodies}</table>`;
}

type Sessions = { items: Fields[] };
type Panel = (report: Report, config: Fields) => Promise<Content>;

/** Sessions without any limits would be empty columns. */
async function read({ context, bopSessionIDs }: Report, question: 'GetBopForTrackerTable' | 'GetBopForBoostTable') {
  const { sessions } = await ask(context, question, { sessionIds: bopSessionIDs });
  // An answer without sessions counts as an empty list, so the panels need no check of their own.
  const items = (sessions?.items ?? []).filter((session: Fields) => session?.bop);
  return { items } as Sessions & Parameters<typeof generateBopTrackerCols>[0];
}

const drawn = ({ plot }: Report, plotData: readonly object[], config: PlotConfig) =>
  plotData.length ? plot({ plotData, config, hasLegend: true }) : empty;

/** What each kind of car may do, session by session, as the panels of the tracker show it. */
export const bopPanels: Partial<Record<string, Panel>> = {
  // bopPage and kpiPage look panels up by the component of a tab, so these keys must match the
  // names in the saved layouts. A tab whose key is not found here is not drawn as a panel.
  async bopTrackerTable(report, { selectedBopFields }) {
    const sessions = await read(report, 'GetBopForTrackerTable');
    const rows = generateBopTrackerRows(sessions, [{ fields: selectedBopFields ?? [] }]);
    // The sessions decide whether there is a table, whatever rows the chosen fields give.
    return sessions.items.length ? gridTable({ cols: generateBopTrackerCols(sessions), rows }) : empty;
  },
  // The default applies to an undefined field only; null would be passed on as it is.
  async bopPlotly(report, { selectedBopField = 'mCarWeightEmptyMin' }) {
    const traces = bopPlotTraces(await read(report, 'GetBopForTrackerTable'), selectedBopField);
    const yAxis = { label: headingOf(selectedBopField) };
    return drawn(report, traces, { xAxis: { label: 'Session', type: 'category' }, yAxis } as PlotConfig);
  },
  async bopBoostTable(report, { selectedManufacturers }) {
    const sessions = await read(report, 'GetBopForBoostTable');
    return gridTable({
      cols: bopBoostTableColumns(sessions),
      rows: bopBoostTableRows(sessions, selectedManufacturers ?? []),
    });
  },
  async bopBoostPlotly(report, { selectedManufacturer }) {
    const traces = buildBopBoostPlotData({ selectedManufacturer }, await read(report, 'GetBopForBoostTable'));
    return drawn(report, traces, {
      xAxis: { label: 'RPM', tickformat: 'd' },
      yAxis: { label: 'Boost pressure' },
    } as PlotConfig);
  },
};
