import type { Page } from 'playwright-core';

/** The window was out of sight for two minutes. */
export const comeBack = (page: Page) =>
  page.evaluate(() => {
    const { now } = Date;
    Date.now = () => now.call(Date) + 120_000;
    dispatchEvent(new Event('visibilitychange'));
  });

/** What it shows then, for polls: a read that has begun before a change is not begun anew. */
export const afterComingBack = (page: Page, read: () => Promise<string | null>) => async () => {
  await comeBack(page);
  return read();
};
