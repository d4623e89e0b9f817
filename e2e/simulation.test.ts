/*
 * Tests the simulation page in real browser windows against one running world, whose server and
 * store are shared by the tests. People act through the page, while the store is read directly to
 * see what arrived, and changed directly to play what somebody else does. Setups and results stay
 * from test to test, so counts are compared with what was there before and not with fixed numbers.
 * The tests mostly begin by opening the page in the published layout and ticking the same run.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { DemoPerson } from '../server/demo/persons.ts';
import type { Stored } from '../server/store.ts';
import { remove, update } from '../server/write.ts';
import { dragByKeys } from './dragByKeys.ts';
import { keepShown } from './keepShown.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

/**
 * Looked up at each call and not kept, since the server is stopped and started again during the
 * tests.
 */
const store = () => world.server.store;
/** What somebody else does meanwhile. */
const write = (work: (context: Parameters<typeof update>[0]) => void) =>
  store().transaction(() => work({ ...world.server, claims: null, address: '' }));

/** The second run of the first car in the practice of the running event */
function run(): Stored {
  // Read anew at each call, so a setup given to the run meanwhile is seen. The cast hides the case
  // that no such run exists, which would show as an error at its first use.
  const [session] = store().where('Session', 'shortName', 'FP1');
  return store()
    .where('RunSheet', 'sessionID', session._id)
    .find(({ NRunTiming }) => NRunTiming === 2) as Stored;
}
/**
 * Results belong to a setup and not to a run. A run that gets another setup therefore shows other
 * results.
 */
const resultsOf = (setupID: string) => store().where('SimResult', 'carSetupID', setupID);

/** The simulation page of a person, in the published layout */
async function openSimulation(person: DemoPerson) {
  const page = await world.open();
  const [layout] = store().where('FlexLayoutConfig', 'intendedFor', 'SIMULATION');
  // Stored before the sign-in leads to the simulation page, so the layout is there when that page
  // looks for it.
  await page.evaluate((config) => localStorage.setItem('SIMULATION-layoutConfig', JSON.stringify(config)), layout);
  await world.signIn(page, person, '/simulation/');
  return page;
}

async function tickRun(page: Page) {
  // From the run to its session and from there to its event, because the page asks for the event
  // by name.
  const { eventID } = store().get('Session', run().sessionID) as Stored;
  const { name } = store().get('Event', eventID) as Stored;
  await page.getByRole('group', { name: 'Events' }).getByRole('textbox').fill(name);
  await page.getByRole('treeitem', { name }).first().getByTestId('selection-mark').click();
  await page.keyboard.press('Escape');
  // The pattern would also match a run 20, which is why the first match is taken below.
  const runs = page.getByRole('tree', { name: 'Runs' }).getByRole('treeitem', { name: /^Run 2/ });
  await runs.first().getByTestId('selection-mark').click();
}

/**
 * The page has two such regions, one for runs and one for setups; the default is the one for runs.
 */
const slots = (page: Page, name = 'Run-Based Sims') => page.getByRole('region', { name });

/** Each curve of a plot by its name in the legend, without the air behind it, with its last value */
const curves = (page: Page, axis = 'Front ride height') =>
  page.evaluate((axis) => {
    // The figure element carries its curves in a property that the DOM types don't know.
    type Plot = { data?: { name: string; y: ArrayLike<number> }[] };
    const plot = document.querySelector(`figure[aria-label^="${axis}"]`) as unknown as Plot | null;
    // The name is cut at its first comma, and the last value stands for the whole curve. Without a
    // plot the result is an empty object, so callers can poll until it appears. Two curves with
    // the same short name would become one, the later.
    return Object.fromEntries((plot?.data ?? []).map(({ name, y }) => [name.split(', ')[0], y[y.length - 1]]));
  }, axis);

test('an engineer copies the setup of a run, softens its springs, and sees the nose sink', async () => {
  const page = await openSimulation('tom');
  await tickRun(page);
  // What can't be read stays in sight, and plays no part.
  const temperature = page.getByLabel('Temperature:', { exact: true });
  await temperature.fill('15 F');
  await temperature.press('Tab');
  await expect.poll(() => temperature.getAttribute('aria-invalid')).toBe('true');
  expect(await temperature.inputValue()).toBe('15 F');
  await temperature.fill('');
  await temperature.press('Tab');
  await slots(page).getByRole('button', { name: 'Straight', exact: true }).click();
  await page.getByRole('tab', { name: 'Setup Input' }).click();
  await page.getByRole('button', { name: 'Show Setup 1' }).click();
  await page.getByRole('button', { name: 'Copy to setup 1' }).click();
  const copy = page.getByRole('region', { name: 'User Setups' });
  // A locator finds its button anew at each click, so this one serves before and after the setup
  // changes.
  const simulateCopy = slots(page, 'Setup-Based Sims').getByRole('button', { name: 'Straight', exact: true });
  await slots(page, 'Setup-Based Sims').getByText('User setup 1').waitFor();
  await simulateCopy.click();
  for (const name of ['User setup 1', 'Slot 1'])
    await expect.poll(() => curves(page)).toHaveProperty(`hRideF - ${name}`);
  // The same car in the same air
  const equal = await curves(page);
  // Compared exactly, without a tolerance: equal input has to give the very same number.
  expect(equal['hRideF - User setup 1']).toBe(equal['hRideF - Slot 1']);
  for (const side of ['left', 'right']) {
    const spring = copy.getByRole('combobox', { name: `Spring F front ${side}` });
    await spring.selectOption('Spring 180 N/mm');
  }
  // At once: what was just typed belongs to the simulated car.
  await simulateCopy.click();
  // The curve from before the change stays, marked as outdated, beside the new one. The order of
  // the names is part of the comparison.
  const names = ['hRideF - User setup 1 (outdated)', 'hRideF - User setup 1', 'hRideF - Slot 1'];
  await expect.poll(async () => Object.keys(await curves(page))).toEqual(names);
  const drawn = await curves(page);
  // The softer springs must lower the nose by more than 1, so a tiny numerical difference doesn't
  // pass.
  expect(drawn['hRideF - User setup 1']).toBeLessThan(drawn['hRideF - Slot 1'] - 1);

  // Another change, and the curve is no longer that of the setup. A lock changes nothing on a car.
  write((context) => update(context, 'CarSetup', run().setupID, { isLocked: true }));
  await copy.getByRole('textbox', { name: /Height F front left/ }).fill('50');
  await page.keyboard.press('Enter');
  // The new curve of the user setup is gone and the one already outdated remains. Slot 1 keeps its
  // plain name although its setup was just locked.
  await expect.poll(async () => Object.keys(await curves(page))).toEqual([names[0], names[2]]);
  write((context) => update(context, 'CarSetup', run().setupID, { isLocked: false }));

  // On another machine it stands in the first slot that is empty.
  const elsewhere = await openSimulation('tom');
  // This window has a browser context of its own, with no storage in common with the first, so the
  // setup can only have come from the server.
  await slots(elsewhere, 'Setup-Based Sims').getByText('User setup 1').waitFor();
  await elsewhere.context().close();

  // A copy that was changed, even a moment ago, is replaced only after a question, and gone with all that was tried on it.
  const ownSetups = () => store().where('Person', 'username', 'tom')[0].userSimulationSettings.userDefinedSetupIDs;
  // Remembered by its id, because the copy that replaces it has the same name on the page.
  const [first] = ownSetups();
  await page.getByRole('button', { name: 'Copy to setup 1' }).click();
  await page.getByRole('button', { name: 'Replace' }).click();
  await expect.poll(() => store().get('CarSetup', first)).toBeUndefined();
  // The new id is read only when the button can be used again, as a sign that the replacing is
  // done.
  await expect.poll(() => page.getByRole('button', { name: 'Copy to setup 1' }).isEnabled()).toBe(true);
  const [copied] = ownSetups();
  // Neither Enter nor Tab follows, so the change is still in the field when the button is clicked,
  // and the question has to come nevertheless.
  await copy.getByRole('textbox', { name: /Height F front left/ }).fill('49');
  await page.getByRole('button', { name: 'Copy to setup 1' }).click();
  await page.getByRole('button', { name: 'Replace' }).click();
  await expect.poll(() => store().get('CarSetup', copied)).toBeUndefined();
  await expect.poll(() => resultsOf(copied)).toEqual([]);
  // Exactly one is left: the new copy took the place of the old one and was not added to it.
  await expect.poll(ownSetups).toHaveLength(1);
  await page.context().close();
});

/** The results in the first slot: what they are called, whether they show, and their colour */
const listed = (page: Page) =>
  slots(page)
    .getByRole('listitem')
    .first()
    .getByRole('listitem')
    .evaluateAll((lines) =>
      lines.map((line) => {
        // The label begins with a word like "Show" and a space, five characters. The next eight
        // are the kind of result: "Straight" fills them, while "Lateral" takes one more space with
        // it, hence the two spaces in the texts expected below.
        const eye = line.querySelector('[aria-pressed]');
        const color = line.querySelector<HTMLElement>('[style*="background-color"]')?.style.backgroundColor;
        return `${eye?.getAttribute('aria-label')?.slice(5, 13)} ${eye?.getAttribute('aria-pressed')} ${color}`;
      }),
    );
/**
 * Written as the browser reports it, spaces included, since it is compared as text.
 */
const green = 'rgb(102, 177, 0)';

test('two windows with the same run end with the results of the server, each with its own eyes and colours', async () => {
  const { setupID } = run();
  // Other tests may have left results on this setup, so the counts below start from here.
  const before = resultsOf(setupID).length;
  const [tom, marta] = await Promise.all([openSimulation('tom'), openSimulation('marta')]);
  for (const page of [tom, marta]) {
    await tickRun(page);
    await slots(page).getByRole('button', { name: 'Results of slot 1' }).click();
  }
  await expect.poll(async () => (await listed(marta)).length).toBe(before);

  await slots(tom).getByRole('button', { name: 'Straight', exact: true }).click();
  // One person asked for the result, but both windows must list it last, visible and in the same
  // colour.
  for (const page of [tom, marta])
    await expect.poll(async () => (await listed(page)).at(-1)).toBe(`Straight true ${green}`);
  await slots(marta)
    .getByRole('button', { name: /^Show Straight/ })
    .last()
    .click();
  const colour = slots(marta)
    .getByRole('button', { name: /Automatic color/ })
    .last();
  await colour.click();
  await marta
    .getByRole('dialog', { name: 'Select color' })
    .getByRole('group', { name: 'Colours' })
    .getByRole('button')
    .first()
    .click();
  await expect.poll(async () => (await listed(marta)).at(-1)).toMatch(/^Straight false/);
  await expect.poll(async () => (await listed(marta)).at(-1)).not.toContain(green);
  // Her line as it stands now, hidden and in the colour she chose, to be compared after the new
  // start.
  const own = (await listed(marta)).at(-1);

  // Her window is closed while a result comes, another one goes, and the server starts anew.
  const context = marta.context();
  // Only the page is closed. Its context lives on and keeps what the browser stored for her, so
  // the page opened later needs no new sign-in.
  await marta.close();
  await slots(tom).getByRole('button', { name: 'Lateral', exact: true }).click();
  await expect.poll(async () => (await listed(tom)).at(-1)).toBe(`Lateral  true ${green}`);
  // The first one is removed while her window is closed, so her next page has to learn of a loss
  // as well as of a new result.
  const [oldest] = resultsOf(setupID);
  await world.restartServer(500, true);
  write((context) => remove(context, 'SimResult', oldest._id));
  const again = await context.newPage();
  await again.goto(`${world.url}#/simulation/`);

  // What was shown or hidden, and in which colour, is each window's own.
  const straight = new Map([
    [tom, `Straight true ${green}`],
    [again, own],
  ]);
  for (const [page, line] of straight) {
    await expect.poll(async () => (await listed(page)).slice(-2)).toEqual([line, `Lateral  true ${green}`]);
    // Straight and Lateral came and the oldest went: before + 2 - 1.
    await expect.poll(async () => (await listed(page)).length).toBe(before + 1);
  }

  // The run gets another setup: its slot follows.
  const [other] = store()
    .all('CarSetup')
    .filter(({ _id }) => ![0, before + 1].includes(resultsOf(_id).length));
  // The other setup was chosen by its number of results. With before + 1 of them the next check
  // would pass without any change, and with none an empty list would be enough.
  write((context) => update(context, 'RunSheet', run()._id, { setupID: other._id }));
  for (const page of [tom, again])
    await expect.poll(async () => (await listed(page)).length).toBe(resultsOf(other._id).length);
  await Promise.all([tom.context().close(), context.close()]);
});

test('slots are moved by keyboard', async () => {
  const page = await openSimulation('tom');
  await tickRun(page);
  // Texts in the order of the page, counted from 0: place 1 is the first entry, and place 3 is
  // found at index 2.
  const places = () => slots(page).getByRole('listitem').allInnerTexts();
  await expect.poll(async () => (await places())[0]).toContain('Run: #2');
  await page.getByRole('button', { name: 'Move slot 1' }).focus();
  // Each key is paired with the sentence that belongs to it. Space picks the slot up and puts it
  // down, and two steps lead from place 1 to place 3.
  await dragByKeys(page, [
    ['Space', 'slot 1 is in place 1 of 6.'],
    ['ArrowDown', 'slot 1 is in place 2 of 6.'],
    ['ArrowDown', 'slot 1 is in place 3 of 6.'],
    ['Space', 'Put slot 1 in place 3 of 6.'],
  ]);
  await expect.poll(async () => (await places())[2]).toContain('Run: #2');
  await page.context().close();
});

test('without a connection the last curves stay, and what was asked for several times comes once', async () => {
  const page = await openSimulation('tom');
  await tickRun(page);
  const straight = slots(page).getByRole('button', { name: 'Straight', exact: true });
  await straight.click();
  await expect.poll(() => curves(page)).toHaveProperty('hRideF - Slot 1');
  const ofRuns = page.getByRole('region', { name: 'Run Setups' });
  const height = ofRuns.getByRole('textbox', { name: /Height F front left/ });
  const showSetup = ofRuns.getByRole('button', { name: 'Show Setup 1' });
  await page.getByRole('tab', { name: 'Setup Input' }).click();
  await showSetup.click();
  await height.waitFor();
  await keepShown(page);
  // Stopping gives back the function that starts the server again, which is called further down.
  const start = await world.stopServer();
  await page.reload();
  // After a reload without a server, the curve can only come from what the browser has kept.
  await expect.poll(() => curves(page)).toHaveProperty('hRideF - Slot 1');

  const before = resultsOf(run().setupID).length;
  await showSetup.click();
  await height.fill('51');
  await page.keyboard.press('Enter');
  // Forced, because the button need not be ready for a click after the first press, and Playwright
  // would otherwise wait for it.
  for (let press = 0; press < 3; press++) await straight.click({ force: true });
  await start();
  // The curve kept from before belongs to the old height, so it becomes outdated once the height
  // typed offline has arrived.
  await expect.poll(() => curves(page)).toHaveProperty('hRideF - Slot 1 (outdated)');
  await expect.poll(() => resultsOf(run().setupID)).toHaveLength(before + 1);
  await expect.poll(() => straight.isEnabled()).toBe(true);
  // Counted once more after the button is free again, since a second result could have come after
  // the first count was right.
  expect(resultsOf(run().setupID)).toHaveLength(before + 1);
  await page.context().close();
});
