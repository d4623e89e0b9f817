import type { Page } from 'playwright-core';

/**
 * Has the machine keep what the page shows, as when another window comes to the front. On a busy machine a reload without
 * the server may else come before that.
 */
export const keepShown = (page: Page) =>
  page.evaluate(async () => {
    const result = <Value>(request: IDBRequest<Value>) =>
      new Promise<Value>((resolve) => request.addEventListener('success', () => resolve(request.result)));
    const begin = Date.now();
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
    Reflect.deleteProperty(document, 'visibilityState');
    const database = await result(indexedDB.open('velmora-cache'));
    const keptAt = async () => {
      const text = await result(database.transaction('texts').objectStore('texts').get('queries'));
      return JSON.parse(text ?? '{}').timestamp ?? 0;
    };
    while ((await keptAt()) < begin) await new Promise((resolve) => setTimeout(resolve, 20));
    database.close();
  });
