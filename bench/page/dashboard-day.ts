import type { Page } from 'playwright-core';
import type { World } from '../../e2e/world.ts';
import { timeString } from '../../src/domain/time.ts';

const ROWS = 60;
const corners = ['frontLeft', 'frontRight', 'rearLeft', 'rearRight'];
const channel = (name: string) => ({ id: name, name, gain: 1, offset: 0, decimals: 3, mode: 'lines+markers' });
const plot = (name: string) => ({
  timeBase: 'Lap',
  xChannel: { name: 'NLapRun', label: 'Lap' },
  xAxisType: 'DATA',
  yChannel: [channel(name)],
  xScale: { method: 'FULL' },
  yScale: { method: 'FULL' },
});
const comparison = {
  groupBy: '',
  fontSize: 'text-sm',
  horizontal: false,
  fields: Array.from({ length: ROWS }, (_, row) => ({
    label: `Row ${row + 1}`,
    textAlign: 'text-left',
    elements: [
      {
        field: `setup.${corners[row % 4]}.${row % 2 ? 'aCamber' : 'aToe'}`,
        unitType: { type: 'ANGLE', unit: 'DEGREES' },
        gain: 1,
        offset: 0,
        decimals: 2,
      },
    ],
  })),
};

const tab = (name: string, component: string, config: object) => ({ type: 'tab', name, component, config });
const tabs = (child: object) => ({ type: 'tabset', children: [child] });

/** A run sheet, two plots and a long table beside each other. */
function layoutOf({ server }: World) {
  const [style] = server.store.where('RunSheetStyle', 'name', 'Dashboard');
  const runSheet = { scope: 'primary', runSheetLayoutID: style._id };
  const beside = [
    tab('Lap time', 'newPlot', plot('tLapMax')),
    tab('Top speed', 'newPlot', plot('lapKPI.vCar.Lap.Max')),
    tab('Setup comparison', 'table_SETUPOVERVIEW', comparison),
  ];
  const layout = {
    type: 'row',
    children: [tabs(tab('Run Sheet', 'runSheetWrapper', runSheet)), { type: 'row', children: beside.map(tabs) }],
  };
  return { _id: '', name: 'Measured', intendedFor: 'RUNSHEET', model: { global: {}, borders: [], layout } };
}

/** Milliseconds from the click on a run in the strip until it can be read and filled in. */
export async function showRun(page: Page, runSheetID: string, laps: number) {
  // The hand takes about so long from the edge of a tab to the click.
  await page.locator(`[data-run-tab="${runSheetID}"]`).hover();
  await new Promise((resolve) => setTimeout(resolve, 100));
  return page.evaluate(
    async ([id, laps]) => {
      const start = performance.now();
      document.querySelector<HTMLElement>(`[data-run-tab="${id}"] [data-testid]`)?.click();
      const sheet = () => document.querySelector(`[data-run="${id}"]`);
      const isThere = () =>
        sheet()?.querySelector('[role=group]:not([inert] *) [data-testid="runsheetfield-info"]') &&
        sheet()?.textContent?.includes(id) &&
        (sheet()?.querySelectorAll('tr').length ?? 0) > laps;
      while (!isThere()) await new Promise(requestAnimationFrame);
      // The next frame comes when this one is painted.
      await new Promise(requestAnimationFrame);
      return performance.now() - start;
    },
    [runSheetID, laps] as const,
  );
}

/** The dashboard of a day, with everything loaded. */
export async function openProtocolDashboard(world: World, runSheetID: string, laps: number): Promise<Page> {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  await page.evaluate(
    (config) => localStorage.setItem('RUNSHEET-layoutConfig', JSON.stringify(config)),
    layoutOf(world),
  );
  await world.signIn(page, 'tom', `/protocol/dashboard?run=${runSheetID}`);
  await showRun(page, runSheetID, laps);
  // Runs that aren't loaded are pale.
  await page.waitForFunction(() => !document.querySelector('[data-run-tab] .opacity-60'));
  return page;
}

/** When the strip and the run sheet show the lap time, on the clock of this machine. */
export const waitForBestLap = (page: Page, runSheetID: string, tLapMax: number) =>
  page.evaluate(
    async ([id, text]) => {
      const places = [`[data-run-tab="${id}"]`, `[data-run="${id}"] table`];
      const isThere = () => places.every((place) => document.querySelector(place)?.textContent?.includes(text));
      while (!isThere()) await new Promise((resolve) => setTimeout(resolve));
      return performance.timeOrigin + performance.now();
    },
    [runSheetID, timeString(tLapMax)] as const,
  );
