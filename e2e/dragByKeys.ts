import type { Page } from 'playwright-core';

/** Presses each key once the list has said what the one before has done, as those hear it who don't see it. */
export async function dragByKeys(page: Page, steps: readonly (readonly [key: string, heard: string])[]) {
  for (const [key, heard] of steps) {
    await page.keyboard.press(key);
    await page.getByText(heard).waitFor({ state: 'attached' });
    // The list takes the next key a turn after it has spoken.
    await page.evaluate(() => new Promise((resolve) => setTimeout(resolve)));
  }
}
