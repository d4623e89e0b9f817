/*
 * Drives a browser through two situations in which a notification appears, and checks that it
 * covers no control, can be closed by the keyboard and keeps its place while the page scrolls. The
 * tests share a world that is opened once, so the first one puts the viewport width into its tag
 * name to keep its two runs apart. Each test provokes its message by a real action, waits for the
 * text, and then measures boxes in the page.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
// If opening the world fails, the variable is still undefined, and the question mark keeps a
// second error from hiding the first.
afterAll(() => world?.close());

const message = (page: Page, text: string) => page.getByRole('alert').filter({ hasText: text });

/** The buttons and fields that lie under a message. */
const covered = (page: Page) =>
  page.evaluate(() => {
    const messages = [...document.querySelectorAll('[aria-label^=Notifications] [role=alert]')];
    const boxes = messages.map((one) => one.getBoundingClientRect());
    return [...document.querySelectorAll('button, input, select')]
      .filter((control) => {
        const { left, right, top, bottom, width } = control.getBoundingClientRect();
        // The comparisons are strict, so touching is allowed: a button that ends at 500 is clear
        // of a message that begins at 500.
        const isUnder = (box: DOMRect) =>
          left < box.right && right > box.left && top < box.bottom && bottom > box.top && width > 0;
        return control.checkVisibility() && !control.closest('[role=alert]') && boxes.some(isUnder);
      })
      .map((control) => control.outerHTML.slice(0, 200));
  });

test.each([
  { width: 800, height: 600 },
  { width: 1280, height: 800 },
])('messages keep clear of what one needs next, and close by the keyboard: $width px', async (viewport) => {
  const page = await world.open({ viewport });
  await world.signIn(page, 'admin', '/admin/tags');
  const name = `Brakes ${viewport.width}`;
  await page.getByRole('button', { name: 'Add new Tag' }).click();
  await page.getByLabel('Tag name').fill(name);
  const isAdding = (url: URL) => url.pathname.endsWith('/graphql');
  // Just this mutation gets the invented error; other requests to the same path reach the server.
  await page.route(isAdding, (route) =>
    route.request().postData()?.includes('mutation AddTag(')
      ? route.fulfill({ json: { errors: [{ message: 'The disk is full' }] } })
      : route.continue(),
  );
  await page.getByLabel('Tag name').press('Enter');
  await message(page, 'Unable to create tag').waitFor();
  await expect.poll(() => covered(page)).toEqual([]);

  // The Escape key is for the message, and not for the dialog below it.
  await page.keyboard.press('Alt+t');
  // Both locators must match the same element, so the count is 1 when the message itself has the
  // focus.
  await expect.poll(() => message(page, 'Unable to create tag').and(page.locator(':focus')).count()).toBe(1);
  await page.keyboard.press('Escape');
  await message(page, 'Unable to create tag').waitFor({ state: 'detached' });
  await expect.poll(() => page.getByLabel('Tag name').and(page.locator(':focus')).inputValue()).toBe(name);

  // The route is found again by the same function object, hence the shared constant.
  await page.unroute(isAdding);
  await page.getByLabel('Tag name').press('Enter');
  await message(page, 'New tag created').waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await expect.poll(() => covered(page)).toEqual([]);
});

test('a message stays where it can be read while one scrolls below it', async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/protocol/runsheets');
  // It stays for as long as this takes on a busy machine.
  await page.addStyleTag({ content: '.Toastify__progress-bar { animation-play-state: paused !important }' });
  await page.getByRole('button', { name: 'Copy TAir value from previous run sheet' }).first().click();
  await message(page, 'No previous run sheet to take values from').waitFor();
  const places = await page.evaluate(async () => {
    const nextFrame = () => new Promise(requestAnimationFrame);
    const seen = new Set<string>();
    const messages = document.querySelector('.Toastify__toast-container') as HTMLElement;
    const runSheets = [...document.querySelectorAll('main *')].find(
      (one) => one.scrollHeight > one.clientHeight + 1000,
    );
    for (let scrolled = 0; scrolled < 1500; scrolled += 5) {
      runSheets?.scrollTo(0, scrolled);
      await nextFrame();
      const { left, top } = messages.getBoundingClientRect();
      // A container taken out of the document would measure as 0, 0 and count as a second place.
      if (scrolled > 50 && messages.isConnected) seen.add(`${left}, ${top}`);
    }
    return [...seen];
  });
  expect(places).toHaveLength(1);
});
