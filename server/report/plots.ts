import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { uniqBy } from 'es-toolkit';
import type { PlotConfig } from '../../src/domain/plot/plot-config.ts';
import { drawableTraces } from '../../src/ui/domain/drawable-traces.ts';
import { tracePlotLayout } from '../../src/ui/domain/trace-plot-layout.ts';
import { type Page, withPreparedPage } from './browser.ts';
import { fontsFor } from './fonts.ts';
import { html } from './markup.ts';

/** As a screen draws it. */
export interface Plot {
  plotData: readonly object[];
  config: PlotConfig;
  annotations?: readonly object[];
  /** Names its traces above it. */
  hasLegend?: boolean;
  /** px, of 96 an inch */
  width?: number;
  height?: number;
}

/** px: the breadth of the text on paper */
const WIDTH = 1024;
const HEIGHT = 255;

interface Drawn {
  name?: string;
  marker?: { color?: string };
  line?: { dash?: string };
}

const lineOf = (dash: string | undefined) => (dash === 'dot' ? 'dotted' : dash ? 'dashed' : 'solid');

/** What the colours of a plot stand for. The plot library would write it over the traces. */
export const legend = (traces: readonly Drawn[]) =>
  html`<p class="legend">${uniqBy(traces, ({ name }) => name).map(
    ({ name, marker, line }) =>
      html`<span><i style="border-top:.6mm ${lineOf(line?.dash)} ${marker?.color}"></i>${name}</span>`,
  )}</p>`;

let library: string | undefined;
const plotLibrary = () => {
  library ??= readFileSync(createRequire(import.meta.url).resolve('plotly.js-basic-dist-min'), 'utf8');
  return library;
};

/** All letters that the labels of plots may have: their breadths decide about the margins. */
const LETTERS = 'Aa ĄąŁł ΑαΩω АаЯя';

/** The plot library in a page that holds nothing else. */
async function prepare({ send }: Page) {
  await send('Page.enable');
  const { frameTree } = await send('Page.getFrameTree');
  const page = `<!doctype html><style>${fontsFor(LETTERS)}</style>`;
  await send('Page.setDocumentContent', { frameId: frameTree.frame.id, html: page });
  await send('Runtime.evaluate', { expression: plotLibrary() });
  const load = `document.fonts.load('12px "IBM Plex Sans Variable"', ${JSON.stringify(LETTERS)})`;
  await send('Runtime.evaluate', { expression: load, awaitPromise: true });
}

/** The browser starts while the server is still reading what the plots will show. */
export const expectPlots = () => void withPreparedPage(prepare, async () => {}).catch(() => {});

/** Runs in that page. */
const draw = `async (plots) => {
  const pictures = [];
  for (const { data, layout, width, height } of plots)
    pictures.push(await Plotly.toImage({ data, layout, config: { staticPlot: true } }, { format: 'svg', width, height, imageDataOnly: true }));
  return pictures;
}`;

/** The same plot is the same text each time: the plot library makes up names for what it refers to. */
function withSteadyNames(svg: string, index: number) {
  const [, name] = /id="defs-(\w+)"/.exec(svg) ?? [];
  return svg.replace(new RegExp(`(defs-|clip)${name}`, 'g'), `$1plot${index}-`).replace(/ trace[\da-f]{6}"/g, '"');
}

/** The picture scales with the page, and its letters are those of the page. */
const asPart = (svg: string, { width = WIDTH, height = HEIGHT }: Plot) =>
  svg.replace(/<svg[^>]*>/, (tag) =>
    tag
      .replace(/\s(width|height|style|viewBox)="[^"]*"/g, '')
      .replace('<svg', `<svg class="plot" viewBox="0 0 ${width} ${height}"`),
  );

/**
 * Draws plots as pictures that stay sharp on paper. The page in which the plot library does so holds nothing but their
 * data.
 */
export async function drawPlots(plots: readonly Plot[]): Promise<string[]> {
  if (!plots.length) return [];
  const specs = plots.map(({ plotData, config, annotations, width = WIDTH, height = HEIGHT }) => ({
    data: drawableTraces(plotData, config.options),
    layout: {
      ...tracePlotLayout({ plotData, config, annotations, isDarkMode: false }),
      autosize: false,
      width,
      height,
    },
    width,
    height,
  }));
  return withPreparedPage(prepare, async ({ send }) => {
    const { result, exceptionDetails } = await send('Runtime.evaluate', {
      expression: `(${draw})(${JSON.stringify(specs)})`,
      awaitPromise: true,
      returnByValue: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return plots.map((plot, index) => withSteadyNames(asPart(result.value[index], plot), index));
  });
}
