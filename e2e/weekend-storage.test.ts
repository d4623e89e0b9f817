/*
 * Damages all that the app keeps in the browser and checks that it still opens to something a
 * person can use. It signs in once, copies the intact storage, and then for each random case
 * writes a damaged copy of it back, along with spoilt cache texts, before loading the app again.
 * Every case starts from the same intact copy, so damage doesn't pile up from one to the next.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Chance, hostile, tryCases } from '../tools/random.ts';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
});
afterAll(() => world?.close());

type Storage = Record<'localStorage' | 'sessionStorage', Record<string, string>>;

/**
 * Spreading turns the storage areas into plain objects, which can be passed out of the page.
 */
const readStorage = (page: Page): Promise<Storage> =>
  page.evaluate(() => ({ localStorage: { ...localStorage }, sessionStorage: { ...sessionStorage } }));

/** Some values cut short, of another kind, or something else entirely. */
function damage(values: Record<string, string>, { pick, json, random, below }: Chance): Record<string, string> {
  const entries = Object.entries(values).map(([key, text]) => {
    // A draw above 0.4 leaves the value whole, so sound and damaged values stand side by side.
    if (random() > 0.4) return [key, text];
    // `JSON.stringify` returns no text for undefined, so null takes its place.
    return [key, pick([text.slice(0, below(text.length)), JSON.stringify(json() ?? null), pick(hostile)])];
  });
  return Object.fromEntries(entries);
}

test('VELMORA opens whatever its storage has come to', { timeout: 600_000 }, async () => {
  const page = await world.open();
  await world.signIn(page, 'tom', '/protocol/runsheets');
  await page.getByTestId('add-run-button').first().waitFor();
  // Must come before the copy is taken, so that this entry is among those that get damaged.
  await page.evaluate(() => {
    localStorage.setItem('mutations.1', '[{}]');
  });
  const whole = await readStorage(page);
  // Losing the session is acceptable, so the sign-in form counts as well as the signed-in page.
  const usable = page.getByRole('link', { name: 'Home' }).or(page.getByLabel('Username')).first();
  await tryCases(5, async (chance) => {
    const damaged = {
      localStorage: damage(whole.localStorage, chance),
      sessionStorage: damage(whole.sessionStorage, chance),
    };
    const cache = chance.pick([
      '{',
      'null',
      `{"queryKey":[],"state":{"dataUpdatedAt":${Date.now()}}}`,
      JSON.stringify(chance.json() ?? null),
    ]);
    // From a picture beside the page, where no script of ours writes.
    await page.goto(`${world.url}assets/TARNHOLM_ICON_RGB.png`);
    await page.evaluate(
      async ([areas, text]) => {
        for (const [name, values] of Object.entries(areas)) {
          const area = window[name as 'localStorage'];
          area.clear();
          for (const [key, value] of Object.entries(values)) area.setItem(key, value);
        }
        // Without a version this opens the database as the app left it. The app must have made it
        // on the first visit, or there would be no `texts` to write to.
        const opening = indexedDB.open('velmora-cache');
        await new Promise((resolve) => {
          opening.onsuccess = resolve;
        });
        const writing = opening.result.transaction('texts', 'readwrite');
        const texts = writing.objectStore('texts');
        // The texts are put within this callback, while the transaction is still active. Every key
        // gets the same spoilt text.
        texts.getAllKeys().onsuccess = ({ target }) => {
          for (const key of (target as IDBRequest<IDBValidKey[]>).result) texts.put(text, key);
        };
        // Leaving the page before the transaction is complete could lose the writes.
        await new Promise((resolve) => {
          writing.oncomplete = resolve;
        });
        opening.result.close();
      },
      [damaged, cache] as const,
    );
    await page.goto(`${world.url}#/protocol/runsheets`);
    const text = () => page.locator('body').innerText();
    // A visible link isn't enough, since an error message may stand beside it.
    const isUsable = async () => (await usable.isVisible()) && !/went wrong|unexpected error/i.test(await text());
    await expect.poll(isUsable, { message: JSON.stringify({ damaged, cache }) }).toBe(true);
  });
});
