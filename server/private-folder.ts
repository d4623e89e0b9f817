import { chmodSync, mkdirSync, readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';

/**
 * Makes the server's folder, or closes it to other users of this machine: it holds the key that signs tokens. Whatever
 * this process writes from then on is private by itself.
 */
export function makePrivate(folder: string) {
  process.umask(0o077);
  try {
    mkdirSync(folder, { recursive: true });
    // Where everybody may write, as in /tmp, the folder is not ours to close.
    if (!(statSync(folder).mode & 0o002)) close(folder);
    for (const name of readdirSync(folder)) {
      if (name.startsWith('records.db')) close(join(folder, name));
      if (name !== 'files') continue;
      close(join(folder, name));
      for (const file of readdirSync(join(folder, name))) close(join(folder, name, file));
    }
  } catch (error) {
    const { code, message } = error as NodeJS.ErrnoException;
    const reason = /^(EACCES|EPERM)$/.test(code ?? '') ? 'Does it belong to another user?' : message;
    throw new Error(`The server can't keep its records in ${folder}. ${reason}`, { cause: error });
  }
}

function close(path: string) {
  const { mode } = statSync(path);
  if (mode & 0o077) chmodSync(path, mode & 0o700);
}
