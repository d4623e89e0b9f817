import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Context } from '../context.ts';
import { breathe } from './breathe.ts';
import { hasBrowser, type Page, withPreparedPage } from './browser.ts';

/** Bytes. Photographs have more than paper can show, and a report is sent by mail. */
const LARGE = 500 * 1024;
/** px of the longer side: 250 an inch across a note */
const SIDE = 1800;
/** So many of them are kept for the next preview. */
const KEPT = 60;

/**
 * What stands for an uploaded picture until the page is put together. No text of a person can look like this. Any other
 * address than one of data React would also have the browser load beforehand.
 */
export const sourceOf = (fileID: string) => `data:picture,${fileID}`;
const sources = /src="data:picture,([\w-]+)"/g;

/** Runs in a page that holds nothing else. */
const shrink = `async (url) => {
  const image = new Image();
  image.src = url;
  await image.decode();
  const scale = Math.min(1, ${SIDE} / Math.max(image.width, image.height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(image.width * scale);
  canvas.height = Math.round(image.height * scale);
  const context = canvas.getContext('2d');
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(image, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg', 0.85);
}`;
const emptyPage = async (_: Page) => {};

async function smaller(url: string): Promise<string> {
  const expression = `(${shrink})(${JSON.stringify(url)})`;
  const { result, exceptionDetails } = await withPreparedPage(emptyPage, ({ send }) =>
    send('Runtime.evaluate', { expression, awaitPromise: true, returnByValue: true }),
  );
  // One that can't be decoded stays as it is.
  return !exceptionDetails && result.value.length < url.length ? result.value : url;
}

/** Uploaded files never change. */
const known = new Map<string, string>();

async function dataOf(fileID: string, { store, files = '' }: Context): Promise<string> {
  const content = await readFile(join(files, fileID));
  const mimeType = store.get('File', fileID)?.mimeType;
  const url = `data:${mimeType};base64,${content.toString('base64')}`;
  if (content.length < LARGE || mimeType === 'image/svg+xml' || !hasBrowser()) return url;
  const shown = known.get(fileID) ?? (await smaller(url));
  known.delete(fileID);
  known.set(fileID, shown);
  const [oldest] = known.keys();
  if (known.size > KEPT) known.delete(oldest);
  return shown;
}

/** The page with its pictures in it, no larger than paper needs them. */
export async function withPictures(page: string, context: Context): Promise<string> {
  const pictures = new Map<string, string>();
  for (const [, id] of page.matchAll(sources)) {
    if (!pictures.has(id)) pictures.set(id, await dataOf(id, context));
    await breathe();
  }
  return page.replace(sources, (_, id) => `src="${pictures.get(id)}"`);
}
