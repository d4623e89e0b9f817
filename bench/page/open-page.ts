import { chromium, type Page } from 'playwright-core';
import { build } from 'vite';

/** Builds a script as the program is built, and opens it in a page of its own. */
export async function openPage(input: string): Promise<Page> {
  const output = await build({
    logLevel: 'warn',
    build: { write: false, rolldownOptions: { input, output: { codeSplitting: false } } },
  });
  const browser = await chromium.launch({
    executablePath: process.env.VELMORA_BROWSER,
    ignoreDefaultArgs: ['--hide-scrollbars'],
  });
  const page = await browser.newPage({ viewport: { width: 1920, height: 1000 } });
  // An empty page without an address would have no local storage.
  const address = 'http://bench.invalid/';
  const body = '<!doctype html><html lang="en"><body></body></html>';
  await page.route(address, (route) => route.fulfill({ contentType: 'text/html', body }));
  await page.goto(address);
  for (const file of [output].flat().flatMap((part) => ('output' in part ? part.output : []))) {
    if (file.type === 'chunk') await page.addScriptTag({ content: file.code, type: 'module' });
    else if (file.fileName.endsWith('.css')) await page.addStyleTag({ content: String(file.source) });
  }
  return page;
}
