import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { isDeepStrictEqual } from 'node:util';
import Conf from 'conf';
import { settingsDeclaration } from '../src/frame/base/settings-declaration.ts';
import { deployment } from './deployment.ts';
import { valueAt, withValueAt } from './dotted.ts';
import type { Log } from './log.ts';
import type { Secrets } from './secrets.ts';

type Values = Record<string, unknown>;
export type Settings = ReturnType<typeof openSettings>;

const secretKeys = ['security.jwt', 'activeLogins'];

const address = { type: 'string', default: deployment.server } as const;
const schema = { ...settingsDeclaration, api: { type: 'object', default: {}, properties: { address } } } as const;

/** Also of a text that breaks off somewhere. */
const withoutTokens = (text: string) => text.replace(/("(?:jwt|token)"\s*:\s*")[^"]*|eyJ[\w.-]+/g, '$1');

/**
 * One JSON file, and its secret values elsewhere. Nothing but this process writes it. `warn` hears once of a disk that
 * takes nothing.
 */
export function openSettings(folder: string, secrets: Secrets, log: Log, warn: (text: string) => void) {
  const serialize = (values: Values) => {
    const secret = secretKeys.flatMap((key) => {
      const value = valueAt(values, key);
      return value === undefined ? [] : [[key, value]];
    });
    secrets.write(Object.fromEntries(secret));
    const open = secretKeys.reduce((rest, key) => {
      return valueAt(rest, key) === undefined ? rest : withValueAt(rest, key, undefined);
    }, values);
    return JSON.stringify(open, undefined, 2);
  };
  // A secret that the file still has, from before they were kept apart, is the latest.
  const deserialize = (text: string) => {
    const values: Values = JSON.parse(text);
    return Object.entries(secrets.read()).reduce<Values>((all, [key, value]) => {
      return valueAt(all, key) === undefined ? withValueAt(all, key, value) : all;
    }, values);
  };
  const open = () =>
    new Conf<Values>({ cwd: folder, configName: 'settings', schema, serialize, deserialize, configFileMode: 0o600 });

  function openDamaged(error: unknown) {
    const file = join(folder, 'settings.json');
    const kept = join(folder, `settings.damaged-${Date.now()}.json`);
    log.error(`The settings can't be read and begin anew; the old file is ${kept}.`, error);
    const text = readFileSync(file, 'utf8');
    writeFileSync(kept, withoutTokens(text), { mode: 0o600 });
    rmSync(file);
    const fresh = open();
    try {
      // One wrong value doesn't cost the others.
      for (const [name, value] of Object.entries(deserialize(text))) {
        try {
          fresh.set(name, value);
        } catch (error) {
          log.error(`"${name}" of the old settings is left out.`, error);
        }
      }
    } catch {
      // It wasn't even JSON.
    }
    return fresh;
  }

  let file: Conf<Values>;
  try {
    file = open();
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code) throw error;
    file = openDamaged(error);
  }
  let values = file.store;
  let isUnsaved = false;
  /** What the disk doesn't take stays here, and goes there with the next value that it takes. */
  function save(next: Values) {
    try {
      file.store = next;
      isUnsaved = false;
    } catch (error) {
      // A value of the wrong kind is the fault of whoever sets it.
      if (!(error as NodeJS.ErrnoException).code) throw error;
      if (!isUnsaved) {
        warn(`Your settings can't be stored and last until you close the window: ${(error as Error).message}`);
      }
      isUnsaved = true;
    }
    values = next;
  }
  // Also moves secrets of an older file to where they belong.
  save(values);
  const listeners = new Set<() => void>();

  return {
    all: () => values,
    get: (key: string) => valueAt(values, key),
    set(key: string, value: unknown) {
      if (value === undefined) throw new TypeError(`${key}: the absence of a value is no value.`);
      save(withValueAt(values, key, value));
      for (const listener of listeners) listener();
    },
    /** `listener` runs after each write that leaves another value at the key. */
    onDidChange(key: string, listener: () => void) {
      let before = valueAt(values, key);
      listeners.add(() => {
        const now = valueAt(values, key);
        const isSame = isDeepStrictEqual(now, before);
        before = now;
        if (!isSame) listener();
      });
    },
  };
}
