/*
 * Follows weather readings from the store into the plots of open pages, and checks which pages ask
 * for weather at all. The demo stations are switched off first, so new readings come only from
 * `measure`, and the stored documents tell exactly what a plot must show. The tests share one
 * world and depend on their order: the first deletes the historical document and the last the one
 * of the weather station. Times in the plots are in the browser's zone and are turned into
 * instants before they are compared.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { readingAt } from '../server/operations/weather-reading.ts';
import type { Stored } from '../server/store.ts';
import { convertLocalTimeToUtc } from '../src/domain/zones.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
  // The stations of the demo data would measure by themselves, once a minute.
  store().transaction(() => {
    // An active station could add a reading between a look at the store and a look at the page,
    // and the two would differ by chance.
    for (const config of store().all('WeatherServiceConfig'))
      store().put('WeatherServiceConfig', { ...config, isActive: false });
  });
});
afterAll(() => world?.close());

/**
 * A function and not a constant, because `world` is empty until `beforeAll` has run.
 */
const store = () => world.server.store;
const minute = 60_000;
/** The clock of those who look on, which never changes and is never that of UTC */
const timezoneId = 'Asia/Kolkata';

/** The weather documents of the event that is going on, by their kind and source */
const documentOf = (source: string, type = 'MEASUREMENT') =>
  store()
    .all('Weather')
    .find((one) => one.source === source && one.type === type) as Stored;

/** What a station measures next, a minute after its last reading */
function measure(source: string) {
  // The document needs at least one reading, since the next one is dated from the last. After one
  // at 12:00 comes one at 12:01, whatever the real clock says.
  const before = documentOf(source);
  const last = Date.parse(before.data.at(-1).time);
  const data = [...before.data, readingAt(new Date(last + minute))];
  // Replaces the whole document by one with a longer list.
  store().transaction(() => store().put('Weather', { ...before, data }));
}

async function openWeather() {
  const page = await world.open({ viewport: { width: 1600, height: 900 }, timezoneId });
  await world.signIn(page, 'tom', '/weather');
  // Takes the event from a weather document, so that the one chosen on the page surely has
  // readings.
  const { eventIDs } = documentOf('MANUAL');
  const { name } = store().get('Event', eventIDs[0]) as Stored;
  await page.getByRole('group', { name: 'Events' }).getByRole('textbox').fill(name);
  await page.getByRole('treeitem', { name }).first().getByTestId('selection-mark').click();
  await page.keyboard.press('Escape');
  for (const kind of ['MEASUREMENT | WEATHER_LINK', 'MEASUREMENT | MANUAL', 'HISTORICAL | METEOMATICS'])
    await page.getByRole('checkbox', { name: kind }).check();
  return page;
}

/**
 * The little that is read here of what Plotly hangs on the element of a plot.
 */
type Plot = {
  data: { name: string; x: unknown[]; y: number[]; marker: { color: string } }[];
  layout: { xaxis: { range: string[] } };
};

/** The air temperatures of each trace in the upper plot, with its colour */
const airOf = (page: Page) =>
  page.evaluate(() => {
    const plot = document.querySelector('.js-plotly-plot') as unknown as Plot | null;
    // A missing plot gives no traces, and so an empty object. A poll can then go on until the plot
    // is drawn.
    const traces = plot?.data.filter(({ name }) => name.includes(' Air ')) ?? [];
    // Keyed by colour, so one comparison covers both the values and the colour they are drawn in.
    // NaN marks a gap and has no counterpart in the store.
    return Object.fromEntries(traces.map(({ marker, y }) => [marker.color, y.filter((value) => !Number.isNaN(value))]));
  });
/**
 * Converts as the plot does, to degrees with one decimal: 295.37 kelvins are 22.22 degrees and
 * become 22.2.
 */
const airStored = (...documents: Stored[]) =>
  documents.map(({ data }) => data.map(({ TAir }: { TAir: number }) => Math.round((TAir - 273.15) * 10) / 10));

/** The ends of each plot's axis as instants. It writes them in several forms, which don't compare as texts. */
async function rangesOf(page: Page) {
  // The ranges are only fetched in the page. They are converted out here, where the zone functions
  // are at hand.
  const ranges = await page.evaluate(() =>
    [...document.querySelectorAll('.js-plotly-plot')].map((plot) => (plot as unknown as Plot).layout.xaxis.range),
  );
  return ranges.map((range) => range.map((clock) => Date.parse(convertLocalTimeToUtc(clock, timezoneId))));
}

test('readings show as they come, and change neither a colour nor a zoom', async () => {
  // Two windows of the same user look at the same data. One keeps following the newest reading,
  // the other stays at its zoom.
  const following = await openWeather();
  const zoomed = await openWeather();
  const colors = ['#0077ff', '#f39900', '#66ff33'];
  const documents = () => [documentOf('WEATHER_LINK'), documentOf('MANUAL'), documentOf('METEOMATICS', 'HISTORICAL')];
  // The first colour belongs to the first document and so on, on both pages. The comparison is
  // exact, so a trace too many fails as well as a missing one.
  const expectAsStored = async (shown: string[], ...stored: Stored[]) => {
    const expected = Object.fromEntries(airStored(...stored).map((values, index) => [shown[index], values]));
    for (const page of [following, zoomed]) await expect.poll(() => airOf(page)).toEqual(expected);
  };
  await expectAsStored(colors, ...documents());

  // While it is on, a new reading would move the axis and undo the zoom.
  await zoomed.getByLabel('Auto Follow').uncheck();
  const area = await zoomed.locator('.nsewdrag').first().boundingBox();
  if (!area) throw new Error('There is no plot');
  const [whole] = await rangesOf(zoomed);
  // An almost level drag over 300 pixels picks a span of time. The steps in between give the plot
  // the mouse moves it needs to see a drag.
  await zoomed.mouse.move(area.x + 200, area.y + 150);
  await zoomed.mouse.down();
  await zoomed.mouse.move(area.x + 500, area.y + 155, { steps: 5 });
  await zoomed.mouse.up();
  // The other plots follow.
  await expect.poll(async () => (await rangesOf(zoomed)).filter(([start]) => start > whole[0])).toHaveLength(3);
  const zoom = await rangesOf(zoomed);
  // Each range becomes one text of two instants, so a set of size one means that all plots show
  // the same span.
  expect(new Set(zoom.map(String)).size).toBe(1);

  // The station gets two readings and the manual document one, while the historical one stays as
  // it is and must keep its colour too.
  for (const source of ['WEATHER_LINK', 'MANUAL', 'WEATHER_LINK']) measure(source);
  await expectAsStored(colors, ...documents());
  expect(await rangesOf(zoomed)).toEqual(zoom);

  // What is deleted goes from the plots of everybody, and what is measured while the server is away isn't missed.
  await following.getByRole('listitem').filter({ hasText: 'METEOMATICS' }).getByRole('button').click();
  await following.getByTestId('confirmation-modal').getByRole('button', { name: 'Delete' }).click();
  // The two remaining documents keep their first two colours though the third is gone.
  await expectAsStored(colors, documentOf('WEATHER_LINK'), documentOf('MANUAL'));
  await world.restartServer(500, true);
  measure('WEATHER_LINK');
  await expectAsStored(colors, documentOf('WEATHER_LINK'), documentOf('MANUAL'));
  expect(await rangesOf(zoomed)).toEqual(zoom);
  // The axis of the following page has to end exactly at the newest reading and start somewhere
  // before it.
  const newest = Date.parse(documentOf('WEATHER_LINK').data.at(-1).time);
  await expect
    .poll(async () => (await rangesOf(following))[0])
    .toEqual([expect.toSatisfy((start) => start < newest), newest]);
}, 240_000);

test('a dashboard without a weather tab asks for no weather', async () => {
  const page = await world.open();
  const asked: string[] = [];
  // Takes the name of the GraphQL query from the body, so `query GetRuns(` would give GetRuns.
  // Requests without a query count as an empty name. Listening starts before signing in, so that
  // the first requests are caught.
  page.on('request', (request) => asked.push(/query (\w+)/.exec(request.postData() ?? '')?.[1] ?? ''));
  await world.signIn(page, 'tom', '/protocol/dashboard/');
  await page.locator('[data-run-tab]').first().waitFor();
  await page.waitForLoadState('networkidle');
  // Without this, a page that asked for nothing at all would pass the next check.
  expect(asked.length).toBeGreaterThan(0);
  expect(asked.filter((name) => /^GetWeather/.test(name))).toEqual([]);
});

test('the dashboard reads weather for an open plot alone, and keeps what is ticked and not yet applied', async () => {
  // The readings that people add lack the wind.
  measure('MANUAL');
  const tab = (name: string, component: string, config = {}) => ({ type: 'tab', name, component, config });
  // The tab with the selection comes first, and the plot lies behind it until it is clicked.
  const children = [tab('Data', 'weatherDataSelector'), tab('Wind', 'weatherPlot', { channel: 'WIND' })];
  const model = { global: {}, borders: [], layout: { type: 'row', children: [{ type: 'tabset', children }] } };
  const page = await world.open({ viewport: { width: 1600, height: 900 } });
  // The layout has to be in the storage before signing in, as the dashboard is to open with it.
  await page.evaluate((config) => localStorage.setItem('RUNSHEET-layoutConfig', JSON.stringify(config)), {
    _id: '',
    name: 'Weather',
    intendedFor: 'RUNSHEET',
    model,
  });
  let reads = 0;
  page.on('request', (request) => {
    if (request.postData()?.includes('GetWeatherForPlotPage')) reads++;
  });
  await world.signIn(page, 'tom', '/protocol/dashboard/');

  const choose = async (name: string) => {
    await page.getByRole('combobox', { name: 'Datasets' }).click();
    await page.getByRole('option', { name }).click();
    await page.keyboard.press('Escape');
  };
  // A ticked dataset has a button to remove it, which serves here as the sign that it is still
  // chosen.
  const chosen = (name: string) => page.getByRole('button', { name: `Remove ${name}` });
  await choose('WEATHER_LINK');
  await page.getByRole('button', { name: 'Apply' }).click();
  await page.getByText('Weather data selection updated').waitFor();
  // Ticked but not applied, so at this moment it exists only in the page.
  await choose('MANUAL');
  // A colleague deletes a document that is chosen here.
  store().transaction(() => store().remove('Weather', documentOf('WEATHER_LINK')._id));
  await chosen('MEASUREMENT · WEATHER_LINK').waitFor({ state: 'detached' });
  // The deletion may take its own document out of the choice, but not the one that still waits to
  // be applied.
  expect(await chosen('MEASUREMENT · MANUAL').count()).toBe(1);
  await page.getByRole('button', { name: 'Apply' }).click();
  // Applying twice has read nothing, because the plot hasn't been opened.
  expect(reads).toBe(0);

  await page.getByRole('tab', { name: 'Wind' }).click();
  await page.getByRole('button', { name: 'Meas. Wind Speed' }).waitFor();
  expect(reads).toBe(1);
});
