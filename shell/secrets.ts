import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { isDeepStrictEqual } from 'node:util';
import { AsyncEntry } from '@napi-rs/keyring';
import type { Log } from './log.ts';
import { writeWhole } from './writeWhole.ts';

export type Secrets = Awaited<ReturnType<typeof openSecrets>>;

/** The key in the system's keyring, made at the first start. Nothing where there is no keyring. */
async function askKeyring(log: Log): Promise<Buffer | undefined> {
  try {
    // Without the named store a Linux without a keyring would take one that a restart of the machine empties.
    const entry = new AsyncEntry('Velmora', 'key of the secrets', { linux: { store: 'secret-service' } });
    if (!(await entry.getPassword())) await entry.setPassword(randomBytes(32).toString('base64'));
    const key = Buffer.from((await entry.getPassword()) ?? '', 'base64');
    return key.length === 32 ? key : undefined;
  } catch (error) {
    log.warn('The system has no keyring that answers:', (error as Error).message);
    return undefined;
  }
}

function encrypt(key: Buffer, text: string) {
  const start = randomBytes(12);
  const cipher = createCipheriv('aes-256-gcm', key, start);
  return Buffer.concat([start, cipher.update(text, 'utf8'), cipher.final(), cipher.getAuthTag()]);
}

/** Nothing for data that another key has made. */
function decrypt(key: Buffer, data: Buffer) {
  try {
    const decipher = createDecipheriv('aes-256-gcm', key, data.subarray(0, 12), { authTagLength: 16 });
    decipher.setAuthTag(data.subarray(-16));
    return Buffer.concat([decipher.update(data.subarray(12, -16)), decipher.final()]).toString();
  } catch {
    return undefined;
  }
}

/**
 * A few values in one encrypted file. Its key lies in the system's keyring; where there is none, in a file that only
 * this user can read.
 */
export async function openSecrets(folder: string, log: Log) {
  const file = join(folder, 'secrets.bin');
  const keyFile = join(folder, 'secrets.key');
  const fromKeyring = await askKeyring(log);
  const stored = existsSync(keyFile) ? readFileSync(keyFile) : undefined;
  // A damaged one is no key, and would keep all settings from being stored.
  const fromFile = stored?.length === 32 ? stored : undefined;
  const key = fromKeyring ?? fromFile ?? randomBytes(32);
  if (!fromKeyring) {
    log.warn(`The key of the stored sign-ins lies in ${keyFile}, which only this user can read.`);
    if (!fromFile) writeWhole(keyFile, key);
  }

  let values: Record<string, unknown> = {};
  function save(next: typeof values) {
    writeWhole(file, encrypt(key, JSON.stringify(next)));
    values = next;
  }

  if (existsSync(file)) {
    const data = readFileSync(file);
    const text = decrypt(key, data) ?? (fromFile && decrypt(fromFile, data));
    if (text) values = JSON.parse(text);
    else log.warn('The stored sign-ins belong to a key that is gone: please sign in again.');
  }
  if (fromKeyring && fromFile) {
    save(values);
    rmSync(keyFile);
  }

  return {
    read: () => values,
    write(next: typeof values) {
      if (!isDeepStrictEqual(next, values)) save(next);
    },
  };
}
