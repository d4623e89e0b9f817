/*
 * Reads a file of the built page for the path of a request and names its content type by the
 * extension.
 */
import { readFile } from 'node:fs/promises';
import { extname, join, sep } from 'node:path';

const types: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
};

/** A file of the built page; nothing for a path that names none. */
export async function readPageFile(folder: string, pathname: string) {
  try {
    const path = join(folder, decodeURIComponent(pathname === '/' ? '/index.html' : pathname));
    // `join` has resolved any ".." by now. The separator keeps a neighbouring folder whose name
    // merely begins alike from matching.
    if (!path.startsWith(folder + sep)) return undefined;
    return { type: types[extname(path)] ?? 'application/octet-stream', content: await readFile(path) };
  } catch {
    // Badly encoded paths, missing files and folders end here.
    return undefined;
  }
}
