/*
 * Drives the three agent screens through real pages and then looks into the server's own records,
 * so that a test passes only where screen and store agree. One world is opened for the whole file
 * and closed after it, and the tests change its records without putting them back. Each test signs
 * in on pages of its own and finds its way by labels, roles and visible texts. A save has to
 * travel from page to server, so a changed record is read after the page has shown a sign of it or
 * the answer has come, or it is polled.
 */
import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world.close());

/**
 * The name has to match exactly, so `CGT car data` does not find `CGT car data - imported`.
 * Without a match the result is undefined, which is why callers reach into it with `?.`.
 */
const stored = (kind: string, name: string) => world.server.store.all(kind).find((record) => record.name === name);

test('one starts the timing, everybody sees it, and a form that is saved meanwhile stops nothing', async () => {
  const marta = await world.open();
  await world.signIn(marta, 'marta', '/system/agents/timing-service');
  const tom = await world.open();
  await world.signIn(tom, 'tom', '/system/agents/timing-service');
  const isActive = (page: typeof marta) => page.getByRole('checkbox', { name: 'CGT timing is active' });
  // The second page opens its form and types before the timing starts, so that an unsaved draft is
  // there when the news of the start arrives.
  await tom.getByRole('button', { name: 'Edit CGT timing' }).click();
  await tom.getByLabel('Race series').fill('GT');

  await isActive(marta).click();
  await marta.getByRole('button', { name: 'Start timing service' }).click();
  await marta
    .getByRole('row', { name: /CGT timing/ })
    .getByText('Running')
    .waitFor();
  // Its session, as the stream declares it and as it was matched
  await expect.poll(() => marta.getByText('Free Practice 2').count()).toBe(2);
  // This notice proves that the news has reached the second page. Only after it does the check of
  // the field mean something: earlier, the draft could be whole merely because nothing had come in
  // yet.
  await tom.getByText('Chronalis is running!').waitFor();
  expect(await tom.getByLabel('Race series').inputValue()).toBe('GT');

  // While nobody is told of anything, somebody stops it.
  const start = await world.stopServer();
  const { store } = world.server;
  const config = stored('TimingServiceConfig', 'CGT timing');
  // The record is spread first and `active` comes last, so that false wins over the stored value
  // while the other fields stay.
  if (config) store.transaction(() => store.put('TimingServiceConfig', { ...config, active: false }));
  await start();
  await expect.poll(() => isActive(marta).isChecked()).toBe(false);
  await tom.getByTestId('save-button').click();
  await isActive(tom).waitFor();
  // Both changes have to be there: `GT` from the form that stood open all the while, and false
  // from the store during the stop. Neither may overwrite the other.
  expect(stored('TimingServiceConfig', 'CGT timing')).toMatchObject({ timingRaceSeries: 'GT', active: false });

  // Without an event there is nowhere to write to.
  await marta.getByRole('checkbox', { name: 'CGT test days is active' }).click();
  await marta.getByRole('button', { name: 'Start timing service' }).click();
  const failed = marta.getByRole('row', { name: /CGT test days/ }).getByText('Error');
  // The row itself shows just the state; the reason is looked for once the pointer rests on it.
  await failed.hover();
  await marta.getByText(/No event is chosen/).waitFor();
});

test('last year’s car data configuration works again: it is imported, edited on several tabs and activated', async () => {
  const page = await world.open();
  await world.signIn(page, 'marta', '/system/agents/car-data-service');
  // The wait is set up before the click, since a download that begins before anybody listens would
  // be missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download CGT car data' }).click();
  const file = await (await download).path();
  // The content goes back unchanged under another file name. The copy is later found as `CGT car
  // data - imported`, so its name follows the configuration and not the file.
  await page.getByLabel('Upload from File').setInputFiles({
    name: 'last year.json',
    mimeType: 'application/json',
    buffer: readFileSync(file),
  });
  await page.getByPlaceholder('Search...').fill('Electra');
  await page.getByRole('option', { name: 'Electra Formula Series' }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByRole('button', { name: 'Edit CGT car data - imported' }).click();

  await page.getByLabel('Output File Prefix').fill('Again');
  await page.getByRole('tab', { name: 'Processing Config' }).click();
  await page.getByLabel('Runsheet Matching').selectOption('');
  // This one would take for years. The page goes on.
  await page.getByLabel('regExpression').first().fill('^(?<NRun>(a+)+)$');
  // The nested plus can split 60 letters in 2^59 ways, and the `!` at the end lets none of them
  // match, so a backtracking search tries them all before it gives up.
  await page
    .getByLabel('Test text')
    .first()
    .fill(`${'a'.repeat(60)}!`);
  await page.getByText('This expression takes too long.').waitFor();
  // The same expression matches three letters at once. Its result shows that the page can still
  // evaluate after the one it broke off.
  await page.getByLabel('Test text').first().fill('aaa');
  await page.getByText('NRun: aaa').waitFor();
  await page.getByRole('tab', { name: 'KPI' }).click();
  await page.getByRole('group', { name: 'vCar Stint' }).getByLabel('Range').check();
  await page.getByTestId('save-button').click();
  await page.getByText('Car Data Service Config updated').waitFor();

  const imported = stored('CarDataServiceConfig', 'CGT car data - imported');
  const processing = imported?.PostProcessingConfig;
  const source = stored('CarDataServiceConfig', 'CGT car data')?.PostProcessingConfig;
  expect(processing.EventConfiguration.EventDescription).toBe('Again');
  expect(processing.ApplicationSettingsConfiguration.RunsheetMatching).toBeUndefined();
  // Compared in depth with the record the file was downloaded from: neither the way through the
  // file nor the edits on the tabs may alter this section.
  expect(processing.ProcessingEnginesConfiguration).toEqual(source.ProcessingEnginesConfiguration);
  // The entry is put together from the group `vCar Stint` and the box `Range`, joined by dots.
  expect(imported?.Kpi.KpiParameters).toContain('vCar.Stint.Range');

  await page.getByRole('button', { name: 'Go Back' }).click();
  await page.getByRole('button', { name: /^Activate CGT car data - imported/ }).click();
  // The button's name begins alike before and after the click; only the words `it is active` tell
  // that the activation is done.
  await page.getByRole('button', { name: /^Activate CGT car data - imported: it is active/ }).waitFor();
  // The copy was given to the Electra series when it was imported, and this configuration may not
  // stay active beside it.
  expect(stored('CarDataServiceConfig', 'EFS car data')?.active).toBe(false);
});

test('a weather station that can not start says why, and nobody reads its key again', async () => {
  const page = await world.open();
  // Gathers what the server answers, not what the page sends, as the page has to send the key once
  // to save it. Listening begins before the sign-in so that the search at the end covers the whole
  // visit. A body that can't be read counts as empty text.
  const requests: string[] = [];
  page.on('response', async (response) => {
    if (response.url().endsWith('/graphql')) requests.push(await response.text().catch(() => ''));
  });
  await world.signIn(page, 'marta', '/system/agents/weather-station');
  await page.getByRole('button', { name: 'New Config' }).click();
  const isActive = page.getByRole('checkbox', { name: 'New Config is active' });
  await isActive.click();
  await page.getByText('Choose an event for it first').waitFor();
  await expect.poll(() => isActive.isChecked()).toBe(false);

  // Another source asks for something else.
  await page.getByRole('button', { name: 'Edit New Config' }).click();
  const choose = async (source: string) => {
    await page.getByLabel('Source').click();
    await page.getByRole('option', { name: source }).click();
  };
  await choose('Open Weather Map');
  // Polling waits until the form has followed the new source; after that one look at the other
  // field is enough.
  await expect.poll(() => page.getByLabel('Longitude').isEnabled()).toBe(true);
  expect(await page.getByLabel('WeatherStationID').isEnabled()).toBe(false);
  await choose('Weather Underground');
  await expect.poll(() => page.getByLabel('Longitude').isEnabled()).toBe(false);
  await page.getByLabel('API Key').fill('topsecret');
  await page.getByLabel('WeatherStationID').fill('IKARLS1');
  await page.getByLabel('Select Events').click();
  await page.getByPlaceholder('Search...').fill('Karlsholm');
  await page.getByRole('treeitem', { name: 'Karlsholm Ring' }).first().click();
  await page.keyboard.press('Escape');
  await page.getByTestId('save-button').click();
  await page.getByText('Weather service config updated successfully').waitFor();
  await isActive.click();
  await expect.poll(() => isActive.isChecked()).toBe(true);

  // One press on the wrong button loses no weather.
  const isStored = () => stored('WeatherServiceConfig', 'New Config')?.isActive;
  // Without `exact` the name would also match `Stop all configs` in the dialog, since names are
  // otherwise compared as parts and regardless of case.
  await page.getByRole('button', { name: 'Stop All', exact: true }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click();
  expect(isStored()).toBe(true);
  await page.getByRole('button', { name: 'Stop All', exact: true }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Stop all configs' }).click();
  await expect.poll(isStored).toBe(false);

  // Whoever may not see its event leaves that where it is.
  const { store } = world.server;
  const [marta] = store.where('Person', 'username', 'marta');
  const eventIDs: string[] = store.all('WeatherServiceConfig').find(({ name }) => name === 'New Config')?.eventIDs;
  // Any event that the configuration doesn't use will do: the user still sees one, but not the
  // chosen one.
  const other = store.all('Event').find(({ _id }) => !eventIDs.includes(_id))?._id;
  store.transaction(() => store.put('Person', { ...marta, visibleEventIDs: [other] }));
  await page.reload();
  await page.getByRole('button', { name: 'Edit New Config' }).click();
  await page.getByLabel('API Key').waitFor();
  // Nothing has been touched yet. A form that dropped the event it can't show would already differ
  // from the record and say so here.
  expect(await page.getByText('Unsaved changes').count()).toBe(0);
  await page.getByLabel('API Key').fill('topsecret');
  await page.getByLabel('WeatherStationID').fill('IKARLS2');
  // The new station number picks out the one request that saves, and the wait has to stand before
  // the click.
  const answered = page.waitForResponse((response) => !!response.request().postData()?.includes('IKARLS2'));
  await page.getByTestId('save-button').click();
  expect((await answered).request().postData()).not.toContain('eventIDs":[]');
  expect(stored('WeatherServiceConfig', 'New Config')?.weatherStationID).toBe('IKARLS2');
  expect(stored('WeatherServiceConfig', 'New Config')?.eventIDs).toEqual(eventIDs);

  const kept = await page.evaluate(() => JSON.stringify({ ...localStorage, ...sessionStorage }));
  // Comparing with an empty list instead of a count makes a failure print the very answer that
  // holds the key.
  expect([...requests, kept].filter((text) => text.includes('topsecret'))).toEqual([]);
});
