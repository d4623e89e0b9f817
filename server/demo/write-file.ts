import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Demo } from './add.ts';

/** An uploaded file. The page reads its address from whichever server it is connected to. */
export function writeFile({ add }: Demo, folder: string | undefined, name: string, mimeType: string, content: string) {
  const id = add('File', { name, mimeType });
  // A server that keeps its records nowhere has no folder either.
  if (folder && !folder.startsWith(':')) {
    mkdirSync(folder, { recursive: true });
    writeFileSync(join(folder, id), content);
  }
  return { id, address: `http://localhost:8347/upload/file/download/${id}` };
}
