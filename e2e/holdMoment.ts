import type { Page } from 'playwright-core';

/**
 * What counts as "at once" in this window takes as long as the test needs on a busy machine: until the function that this
 * gives is called, its clock stands still.
 */
export async function holdMoment(page: Page) {
  await page.evaluate(() => {
    const now = performance.now();
    performance.now = () => now;
  });
  return () => page.evaluate(() => void Reflect.deleteProperty(performance, 'now'));
}
