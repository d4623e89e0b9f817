/*
 * Collects garbage before it reads the heap, so that objects which nothing refers to any more
 * don't count.
 */
import type { Page } from 'playwright-core';

/** Megabytes that the page's scripts hold. */
export async function heap(page: Page) {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  const { usedSize } = await session.send('Runtime.getHeapUsage');
  await session.detach();
  return usedSize / 1e6;
}
